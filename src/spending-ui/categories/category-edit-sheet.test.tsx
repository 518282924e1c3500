import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { useState } from 'react';

import { succeeded } from '@/core/outcome';
import { openTestScreen } from '@/shell/jest-screen';
import * as requests from '@/spending/category-requests';
import { HfStandIn } from '@/spending/hf-stand-in';
import { category, wallet } from '@/spending/jest-rows';
import type { CategoryScopes } from '@/spending/records';

import { CategoryEditSheet } from './category-edit-sheet';

test('a new name leaves alone the wallets that another device has set meanwhile', async () => {
  const save = jest.spyOn(requests, 'saveCategory').mockResolvedValue(succeeded('tea'));
  const limit = jest.spyOn(requests, 'setCategoryWallets').mockResolvedValue(succeeded());
  const tea = category('tea');
  const ledger = { wallets: [wallet('cash'), wallet('bank')], categories: [tea] };
  let setElsewhere: (scopes: CategoryScopes) => void = () => {};
  function Screen() {
    const [categoryScopes, setScopes] = useState<CategoryScopes>(new Map());
    setElsewhere = setScopes;
    return (
      <HfStandIn {...ledger} categoryScopes={categoryScopes}>
        <CategoryEditSheet visible kind="expense" category={tea} onClose={() => {}} />
      </HfStandIn>
    );
  }
  await openTestScreen(<Screen />);
  await fireEvent.changeText(screen.getByLabelText('Category name'), 'Green tea');
  await act(() => setElsewhere(new Map([['tea', ['cash']]])));
  expect(screen.getByRole('checkbox', { name: 'cash' })).toBeChecked();
  await fireEvent.press(screen.getByText('Save'));
  expect(save).toHaveBeenCalledWith(expect.objectContaining({ id: 'tea', name: 'Green tea' }));
  expect(limit).not.toHaveBeenCalled();

  await fireEvent.press(screen.getByRole('checkbox', { name: 'bank' }));
  await fireEvent.press(screen.getByText('Save'));
  expect(limit).toHaveBeenCalledWith('tea', ['cash', 'bank']);
});

test('a category stands still while it is being saved', async () => {
  jest.spyOn(requests, 'saveCategory').mockReturnValue(new Promise(() => {}));
  await openTestScreen(<CategoryEditSheet visible kind="expense" onClose={() => {}} />);
  const name = () => screen.getByLabelText('Category name');
  await userEvent.type(name(), 'Tea');
  await userEvent.press(screen.getByText('Save'));
  await userEvent.type(name(), 's');
  expect(name()).toHaveDisplayValue('Tea');
});

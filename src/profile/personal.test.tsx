/*
 * Checks that a save answered late does not disturb a form that was opened after it. The answer is
 * held back by a promise while the form is cancelled and opened again, and it arrives only once
 * something new has been typed.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';

import PersonalInfo from '@/app/profile/personal';
import { type Outcome, succeeded } from '@/core/outcome';
import type { FamilyMember } from '@/core/records';
import { updateRow } from '@/core/table-writes';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

jest.mock('@/core/table-writes');

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('an answer that comes late leaves the form alone that was opened since', async () => {
  const { promise, resolve } = Promise.withResolvers<Outcome>();
  jest.mocked(updateRow).mockReturnValue(promise);
  await openTestScreen(<PersonalInfo />, { app: { me: { id: 'lan', name: 'Lan' } as FamilyMember } });
  await press(t('personal.editInfo'));
  await fireEvent.changeText(screen.getByDisplayValue('Lan'), 'Lan Anh');
  await press(t('assetForm.saveEdits'));
  await press(t('common.cancel'));
  await press(t('personal.editInfo'));
  await fireEvent.changeText(screen.getByDisplayValue('Lan'), 'Mai');
  // This answers the first save. Had it closed or refilled the form, the newly typed Mai would be
  // gone.
  await act(async () => resolve(succeeded()));
  expect(screen.getByDisplayValue('Mai')).toBeOnTheScreen();
});

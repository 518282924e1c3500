/*
 * Runs the tag field on a test screen with the tag requests mocked, and follows a person who
 * searches, creates a tag and presses done. The tests pin down when a tag joins the selection: not
 * when it is stored after the field was left, but when done is pressed with the colour step open,
 * and never from search text alone.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';

import { type Outcome, succeeded } from '@/core/outcome';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import type { Tag } from '@/spending/records';
import { saveTag } from '@/spending/tag-requests';

import { TagField } from './tag-field';

jest.mock('@/spending/tag-requests');

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const search = () => screen.getByPlaceholderText(t('flow.tags.search'));

test('a new tag that is stored late leaves alone what the person does meanwhile', async () => {
  // Left open so that the test decides when the save ends, here after the field was closed and
  // opened again.
  const { promise, resolve } = Promise.withResolvers<Outcome<Tag>>();
  jest.mocked(saveTag).mockReturnValue(promise);
  const onChange = jest.fn();
  await openTestScreen(<TagField value={[]} onChange={onChange} />);
  const field = screen.getByRole('button');
  await fireEvent.press(field);
  await fireEvent.changeText(search(), 'Trip');
  await press(t('flow.tags.createNamed', { name: 'Trip' }));
  await press(t('flow.tags.create'));
  await fireEvent.press(screen.getByText(t('flow.tags.done')));
  await fireEvent(search(), 'accessibilityEscape');
  await fireEvent.press(field);
  await fireEvent.changeText(search(), 'Food');
  // Inside act, the updates that follow the late answer are finished before the checks below.
  await act(async () => resolve(succeeded({ id: '1', name: 'Trip' } as Tag)));
  // The late tag may neither clear the new search nor select itself.
  expect(search()).toHaveProp('value', 'Food');
  expect(onChange).not.toHaveBeenCalled();
});

test('who is done once the colour is chosen has made the tag, too', async () => {
  jest.mocked(saveTag).mockResolvedValue(succeeded({ id: '1', name: 'Trip' } as Tag));
  const onChange = jest.fn();
  await openTestScreen(<TagField value={['Family']} onChange={onChange} />);
  await fireEvent.press(screen.getByRole('button'));
  await fireEvent.changeText(search(), 'Trip');
  await press(t('flow.tags.createNamed', { name: 'Trip' }));
  await fireEvent.press(screen.getByText(t('flow.tags.done')));
  // The new tag comes after those already chosen.
  expect(onChange).toHaveBeenCalledWith(['Family', 'Trip']);
});

test('a search that finds nothing makes no tag', async () => {
  const onChange = jest.fn();
  await openTestScreen(<TagField value={['Family']} onChange={onChange} />);
  await fireEvent.press(screen.getByRole('button'));
  await fireEvent.changeText(search(), 'Trip');
  await fireEvent.press(screen.getByText(t('flow.tags.done')));
  // Done still reports the selection, unchanged.
  expect(onChange).toHaveBeenCalledWith(['Family']);
});

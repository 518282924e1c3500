import { editFormSettling } from './edit-settling';

test.each([
  ['a found record shows during a reload', { found: true, canWrite: true, dataLoading: true }, false],
  ['a missing record may still arrive', { found: false, canWrite: true, dataLoading: true }, true],
  ['it is missing once the load has ended', { found: false, canWrite: true }, false],
  ['the right to edit may still arrive', { found: true, canWrite: false, roleSettling: true }, true],
  ['it is refused once the role is known', { found: true, canWrite: false }, false],
])('%s', (_case, facts, settling) => {
  expect(editFormSettling({ dataLoading: false, roleSettling: false, ...facts })).toBe(settling);
});

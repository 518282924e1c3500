import { openOnce } from './open-once';

const route = (name: string, params?: object) => ({ key: `${name} 1`, name, params });
const opened = { state: 'with one screen more' };

function push(top: ReturnType<typeof route>, name: string, params?: object) {
  const router = openOnce({ getStateForAction: () => opened } as never);
  const state = { index: 1, routes: [route('index'), top] };
  const action = { type: 'PUSH', payload: { name, params } };
  const result = router.getStateForAction?.(state as never, action as never, {} as never);
  return result === (opened as never) ? 'opens' : 'stays';
}

test.each([
  [route('asset/[id]', { id: 'gold' }), 'asset/[id]', { id: 'gold' }, 'stays'],
  [route('asset/[id]', { id: 'gold' }), 'asset/[id]', { id: 'house' }, 'opens'],
  [route('members'), 'members', undefined, 'stays'],
  [route('(tabs)', { screen: 'goals' }), '(tabs)', { screen: 'goals' }, 'opens'],
])('on %j a tap to %s %j %s', (top, name, params, outcome) => {
  expect(push(top, name, params)).toBe(outcome);
});

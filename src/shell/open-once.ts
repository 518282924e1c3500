import type { Stack } from 'expo-router';
import type { ComponentProps } from 'react';

type RouterChange = NonNullable<ComponentProps<typeof Stack>['UNSTABLE_router']>;

/** Of a tab's address this is null: its space may show another tab by now. */
function addressOf({ name, params = {} }: { name?: unknown; params?: object }): string | null {
  return 'screen' in params ? null : JSON.stringify([name, params]);
}

/** The second tap on a row finds its screen open already and opens no second one. */
export const openOnce: RouterChange = (router) => ({
  getStateForAction(state, action, options) {
    const top = state.routes[state.index];
    const wanted = action.type === 'PUSH' && action.payload ? addressOf(action.payload) : null;
    if (top && wanted !== null && wanted === addressOf(top)) return { state, affectedRouteKey: top.key };
    return router.getStateForAction(state, action, options);
  },
});

import { AUTH_PATHS, type Whereabouts } from '@/shell/consent-paths';

// When a kept invitation is taken up again: once for each person, as soon as they stand on a screen of the app.

type InviteWatch = {
  place: Whereabouts | null;
  /** Whose invitation has been asked for in this run of the app. */
  servedFor: string | null;
  /** Where the person stood when the token was asked for. */
  takingAt: Whereabouts | null;
};

export const WATCH_START: InviteWatch = { place: null, servedFor: null, takingAt: null };

export type InviteEvent =
  { type: 'placed'; place: Whereabouts } | { type: 'taken'; token: string | null } | { type: 'putBack' };

type InviteAction =
  | { type: 'take'; userId: string }
  | { type: 'open'; token: string }
  /** The person has gone on meanwhile. */
  | { type: 'putBack'; token: string };

const onScreenOfApp = ({ consentOk, path }: Whereabouts) =>
  consentOk === true && path !== '/consent' && !path.startsWith('/join') && !AUTH_PATHS.includes(path);

type Step = { watch: InviteWatch; action?: InviteAction };

function takeIfDue(watch: InviteWatch): Step {
  const { place, servedFor, takingAt } = watch;
  const userId = place?.userId;
  if (!userId || takingAt || servedFor === userId || !onScreenOfApp(place)) return { watch };
  return { watch: { ...watch, servedFor: userId, takingAt: place }, action: { type: 'take', userId } };
}

export function inviteStep(watch: InviteWatch, event: InviteEvent): Step {
  switch (event.type) {
    case 'placed':
      return takeIfDue({ ...watch, place: event.place });
    case 'taken': {
      const { token } = event;
      const settled = { ...watch, takingAt: null };
      if (!token) return takeIfDue(settled);
      if (watch.place === watch.takingAt) return { watch: settled, action: { type: 'open', token } };
      // `takingAt` stays: nothing is taken before this one lies in its place again.
      return { watch, action: { type: 'putBack', token } };
    }
    case 'putBack':
      return takeIfDue({ ...watch, servedFor: null, takingAt: null });
  }
}

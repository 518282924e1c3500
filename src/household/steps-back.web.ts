/** A step that leads nowhere is never answered. */
const LONGEST_MS = 5000;
/** Until the screens have followed a step. */
const FOLLOWING_MS = 200;

let done = Promise.resolve();

/** From now on `stepsBackDone` knows of each step that the app asks the browser for. */
export function followStepsBack() {
  const go = history.go.bind(history);
  history.go = (steps) => {
    done = new Promise((end) => {
      window.addEventListener('popstate', () => setTimeout(end, FOLLOWING_MS), { once: true });
      setTimeout(end, LONGEST_MS);
    });
    go(steps);
  };
  return () => {
    history.go = go;
  };
}

/** A busy browser goes back late, and then leads away from what was opened meanwhile. */
export const stepsBackDone = () => done;

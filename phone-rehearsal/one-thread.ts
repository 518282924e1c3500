// In place of react-native-worklets: animations have no thread of their own here.

const soon = (run: (...input: unknown[]) => unknown, ...input: unknown[]) =>
  queueMicrotask(() => void run(...input));

export const scheduleOnRN = soon;
export const scheduleOnUI = soon;
export const isWorkletFunction = () => false;
export const isWorkletRuntime = () => false;
export const getUIRuntimeHolder = () => ({});

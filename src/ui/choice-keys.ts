// Phones lead from one choice to the next by themselves.

export const useOneStop = () => ({});

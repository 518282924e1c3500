// The development server has an address of its own, where no backend answers.
export const servedFrom: string | undefined = __DEV__ ? undefined : location.origin;

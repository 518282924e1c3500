/** Only browsers are ever behind with them. */
export const followStepsBack = () => {};
export const stepsBackDone = async () => {};

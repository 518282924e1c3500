/** The address a browser got the app from; phones carry the app with them. */
export const servedFrom: string | undefined = undefined;

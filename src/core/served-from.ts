/** Where a browser got the app from the local backend; phones carry the app with them. */
export const servedFrom: string | undefined = undefined;

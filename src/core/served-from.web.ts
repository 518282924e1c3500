/** The local backend marks the page that it serves, so that the app talks to it on any host and port. */
export const servedFrom: string | undefined =
  document.documentElement.dataset.backend === 'here' ? location.origin : undefined;

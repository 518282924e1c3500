/** In the page's own tab: another one would stay open, and empty. No browser tells whether a mail app took the message. */
export function openMail(link: string): Promise<boolean> {
  window.location.assign(link);
  return Promise.resolve(true);
}

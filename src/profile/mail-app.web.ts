/** In the page's own tab: another one would stay open, and empty. No browser tells whether a mail app took the message. */
export function openMail(link: string): Promise<boolean> {
  window.onbeforeunload = null; // The page stays, but browsers would ask all the same.
  window.location.assign(link);
  return Promise.resolve(true);
}

/** The page itself shows the launch splash from its first moment on. */
export function removeLaunchPicture() {
  document.getElementById('splash')?.remove();
}

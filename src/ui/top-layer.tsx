/** Phones and browsers draw the app's own layers above its screens by themselves; iOS has a twin of this. */
export { Fragment as TopLayer } from 'react';

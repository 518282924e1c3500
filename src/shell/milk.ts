/** The white over what shines through a pane of glass, blurred. */
export const MILK = 'rgba(255,255,255,0.48)';

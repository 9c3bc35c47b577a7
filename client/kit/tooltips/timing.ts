/** How long the pointer rests on an element before its tooltip opens. */
export const TOOLTIP_DELAY_MS = 500;
/** After one tooltip closed, the next opens at once for this long. */
export const TOOLTIP_TIMEOUT_MS = 300;

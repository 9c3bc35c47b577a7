/** What `button` says in an event of the mouse. */
export const PRIMARY_BUTTON = 0;
export const MIDDLE_BUTTON = 1;

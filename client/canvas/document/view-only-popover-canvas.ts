import { atom } from "jotai";

/** The canvas whose "View only" popover is open; of all canvases of the window it is one at most. */
export const viewOnlyPopoverCanvas = atom<string | null>(null);

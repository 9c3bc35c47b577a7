import { perSession } from "@/client/core/session/per-session";

/** The canvas whose "View only" popover is open; of all canvases of the window it is one at most. */
export const viewOnlyPopoverCanvas = perSession<string | null>(null);

import type { ControlOverlay } from "./computer-use-neighbours";

/** What holds where a build leaves this room out: nothing can be shown, so nothing is done either. */
export const absentOverlay: ControlOverlay = {
  update() {},
  ensureReady: async () => false,
  setPreview() {},
};

/*
 * Offers a continuation of the text around the cursor to somebody who may edit the canvas, after a
 * fixed wait of 300 ms, and stores nothing.
 */
import { setTimeout as wait } from "node:timers/promises";
import { continueText } from "../assistant/continue-text";
import { canvasFor } from "../rights/canvases-and-folders";
import { operations } from "./operations";

/** As long as a quick model takes. */
const THINKING_MS = 300;

export const canvasSuggestions = operations({
  async suggestCanvasText({ user, path, body, store }) {
    canvasFor(store, user, path.canvas_id, "editor");
    await wait(THINKING_MS);
    return { data: { text: continueText(body.before_cursor, body.after_cursor) } };
  },
});

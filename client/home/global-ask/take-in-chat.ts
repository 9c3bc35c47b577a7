import type { Canvas, Chat } from "@/api/types";
import { addChatToCanvasState, seedCanvasState } from "@/client/chat/store/canvas-states";

/** Makes the chat known to the window, as its page would do for a canvas that is opened there. */
export function takeIn(canvas: Canvas, chat: Chat): void {
  seedCanvasState(canvas, chat);
  addChatToCanvasState(canvas.id, chat);
}

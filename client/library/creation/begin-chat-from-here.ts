import { addChatToCanvasState, seedCanvasState } from "@/client/chat/store/canvas-states";
import { appQueryClient } from "@/client/core/api/queries";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { defaultChatQueryOptions } from "@/client/core/queries/chats";
import { toastWarning } from "@/client/kit/feedback/toasts";

/**
 * Sends the first message of a canvas whose page would have done so, had its writer not gone on elsewhere.
 *
 * @param open Leads to that page, for a message that can't go out before its writer has decided something.
 */
export async function beginChatFromHere(
  canvasId: string,
  { initialChatMessage = [], llmConfig }: Pick<MemoNavigationOptions, "initialChatMessage" | "llmConfig">,
  open: () => void,
): Promise<void> {
  if (initialChatMessage.length === 0) return;
  const [canvas, chat, { sendFirstMessage }] = await Promise.all([
    appQueryClient.ensureQueryData(canvasQueryOptions(canvasId)),
    appQueryClient.ensureQueryData(defaultChatQueryOptions(canvasId)),
    import("@/client/chat/composer/first-message"),
  ]);
  if (!chat.data) return;
  seedCanvasState(canvas.data, chat.data);
  addChatToCanvasState(canvasId, chat.data);
  void sendFirstMessage({ canvasId, chatId: chat.data.id }, initialChatMessage, llmConfig).then((isSent) => {
    if (isSent) return;
    toastWarning("Your message waits for your answer in its chat", {
      action: { label: "Open chat", onClick: open },
    });
  });
}

/*
 * Draws one line of text from the presence of others in a chat, read from the collaboration
 * provider of its canvas.
 */
import { useSession } from "@/client/core/session/session";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { presenceText, useChatPresence } from "./chat-presence";

interface ChatTypingIndicatorProps {
  readonly canvasId: string;
  readonly chatId: string;
}

/** Says who else is writing in the chat. Draws nothing while nobody is. */
export function ChatTypingIndicator({ canvasId, chatId }: ChatTypingIndicatorProps) {
  const provider = useCanvasDocumentProvider(canvasId);
  // The own user id leaves out this person's other windows, too.
  const text = presenceText(useChatPresence(provider, chatId, useSession().user?.id));
  return text && <p className="truncate text-secondary-foreground text-xs">{text}</p>;
}

/*
 * Draws a toggle that is pressed while the chat is read-only, and leaves the change itself to
 * `useChatMode`. Its label stays the same in both states, so that `aria-pressed` alone carries the
 * difference.
 */
import type { ChatOfCanvas } from "@/client/chat/store/canvas-states";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useChatMode } from "./use-chat-mode";

/** Says whether the assistant may change the canvas, and lets the user decide. */
export function ChatModeSwitch({ canvasId, chatId }: ChatOfCanvas) {
  const { currentMode, toggleChatMode } = useChatMode(chatId, canvasId);
  // Without a known mode, neither state of the button would be true.
  if (!currentMode) return null;
  // Any mode other than "read_only" shows the pencil and an unpressed button.
  const isReadOnly = currentMode === "read_only";
  return (
    <Tooltip content={isReadOnly ? "Let Korvel change this canvas" : "Only let Korvel read"} side="top">
      <Button
        variant="ghost"
        size="xxs"
        aria-label="Read only"
        aria-pressed={isReadOnly}
        analyticsId="toggle-chat-mode"
        analyticsCategory="canvas-chat"
        className="w-5 shrink-0 text-icon-stroke"
        onClick={() => void toggleChatMode()}
      >
        <Icon name={isReadOnly ? "IconEye" : "IconPencil"} size={14} />
      </Button>
    </Tooltip>
  );
}

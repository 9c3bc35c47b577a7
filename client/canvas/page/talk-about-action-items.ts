import { useChatComposer } from "@/client/chat/composer/chat-composer-context";
import { focusComposerOf } from "@/client/chat/composer/composer-focus";
import { useAppEvent } from "@/client/core/api/app-events";
import { useComposerAttachments } from "@/client/core/chat/composer-attachments-context";

/** Lets the next message take along a proposed change that somebody wants to talk about. */
export function TalkAboutActionItems({ isComposerShown }: { readonly isComposerShown: boolean }): null {
  const { chatId, focus } = useChatComposer();
  const { setAttachments } = useComposerAttachments();
  useAppEvent("chat-with-action-item", (actionItem) => {
    setAttachments((current) => [
      // As its card shows it by now.
      ...current.filter((one) => one.type !== "action_item" || one.actionItem.id !== actionItem.id),
      { type: "action_item", actionItem },
    ]);
    if (isComposerShown) focus();
    else focusComposerOf(chatId);
  });
  return null;
}

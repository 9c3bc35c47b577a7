import { type ReactNode, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { placeCaretAtEnd } from "@/client/chat/composer/field/caret";
import { changeChatSetting } from "@/client/chat/store/change-chat-setting";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { onSessionChange } from "@/client/core/session/session-change";
import { useLastingEffect } from "@/client/core/ui/page-view";
import { ChatComposerContext, type ChatComposerControls } from "./chat-composer-context";
import { ChatDrafts, type EditedMessage } from "./chat-draft";
import { ComposerAttachmentsProvider } from "./composer-attachments-provider";
import { ComposerPartsContext } from "./composer-parts";
import { restoreMessageToComposer } from "./restore-message";
import { uploadComposerFiles } from "./upload-files";
import { useHeldMessage } from "./use-held-message";
import { useWordsLeft } from "./use-words-left";

interface ChatComposerProviderProps {
  readonly canvasId: string;
  /** The chat in view. Every chat keeps its own text and files while others are looked at. */
  readonly chatId: string | undefined;
  readonly children: ReactNode;
}

/**
 * Holds what is being written in a canvas's chats. It stands around everything that hands something to the composer:
 * the messages, the queue, and the document beside them.
 */
export function ChatComposerProvider({ canvasId, chatId = "", children }: ChatComposerProviderProps) {
  const [drafts] = useState(() => new ChatDrafts());
  // Behind another tab uploads go on, and everything that was picked waits.
  useLastingEffect(drafts, () => {
    window.addEventListener("pagehide", drafts.save);
    window.addEventListener("storage", drafts.hear);
    const stopListening = onSessionChange(drafts.save);
    return () => {
      stopListening();
      window.removeEventListener("pagehide", drafts.save);
      window.removeEventListener("storage", drafts.hear);
      drafts.release();
    };
  });

  const inputRef = useRef<HTMLDivElement>(null);
  const draft = drafts.of(canvasId, chatId);
  const focus = () => {
    if (inputRef.current) placeCaretAtEnd(inputRef.current);
    return inputRef.current !== null;
  };
  useWordsLeft(drafts, draft, inputRef, focus);
  useHeldMessage(draft);
  const edit = (message: Pick<ChatMessage, "content">, edited: Pick<EditedMessage, "kind" | "id">) => {
    // The caret goes behind the text, which must stand there by then.
    flushSync(() => restoreMessageToComposer(draft, message, edited));
    focus();
  };
  // Made by a function of its own, it would be another one with every change of the page, and all messages be drawn anew.
  const controls: ChatComposerControls = {
    canvasId: draft.canvasId,
    chatId: draft.chatId,
    focus,
    uploadFiles: (files) => uploadComposerFiles(draft.attachments, files),
    editMessage: (message) => edit(message, { kind: "sent", id: message.id }),
    editQueuedMessage: ({ id, message }) => edit(message, { kind: "queued", id }),
    changeChatModel: (model) => changeChatSetting(draft, "model", model?.value ?? null),
  };
  const hasChat = chatId !== "";
  return (
    <ChatComposerContext value={controls}>
      <ComposerPartsContext value={{ draft, inputRef }}>
        <ComposerAttachmentsProvider
          canvasId={canvasId}
          store={draft.attachments}
          fileAnnotationsEnabled={hasChat}
          chatMessageAnnotationsEnabled={hasChat}
          canvasAnnotationsEnabled={hasChat}
          onAnnotationAdded={() => {
            // From a file that lies over the page, people go on in that file.
            if (!inputRef.current?.closest("[aria-hidden=true]")) focus();
          }}
        >
          {children}
        </ComposerAttachmentsProvider>
      </ComposerPartsContext>
    </ChatComposerContext>
  );
}

/*
 * Draws one text message: the author's name where needed, a bubble with the markdown, reaction
 * pills and a row of actions. Whether the message is the viewer's own is worked out once and then
 * decides its side, its bubble, whether a name is shown and whether it can be edited. The
 * assistant's text is also wrapped so that passages can be commented on, and the open state of
 * that menu is handed up to the actions. While the assistant works, reacting and commenting are
 * switched off.
 */
import { type ReactNode, useState } from "react";
import type { ChatCitation, ExternalRef, User } from "@/api/types";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import { ReactionPillsWithReactors } from "@/client/chat/panel/reactions/reaction-pills-with-reactors";
import { type ReactionInput, useMessageReactions } from "@/client/chat/panel/reactions/use-message-reactions";
import { SelectionCommentCapture } from "@/client/chat/panel/selection-comments/selection-comment-capture";
import { useOptionalComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { useSession } from "@/client/core/session/session";
import { cn } from "@/client/kit/cn";
import { MessageActions } from "./message-actions";
import { type BubbleVariant, MessageBubble } from "./message-bubble";
import type { MessageSource } from "./message-origin-links";
import { isOwnMessage } from "./own-message";
import { UserIdentityFrame } from "./user-identity-frame";

/** A message's text, of a person or the assistant. */
export interface ChatTextMessage {
  readonly role: "user" | "assistant";
  /** Who wrote it or started the run. */
  readonly user?: User | null | undefined;
  /**
   * Counts towards whether the message is the viewer's own, and is passed to the identity frame
   * for a user's message only.
   */
  readonly runAsUser?: User | undefined;
  /** As markdown. */
  readonly content: string;
  readonly citations?: readonly ChatCitation[] | undefined;
  readonly createdAt: string;
  /**
   * The id that comments on passages are matched against.
   */
  readonly originalMessageId: string;
  readonly source?: MessageSource | null | undefined;
  readonly externalRef?: Partial<ExternalRef> | null | undefined;
}

interface ChatMessageViewProps {
  readonly message: ChatTextMessage;
  /** Whether the assistant works on the chat. */
  readonly isLoading: boolean;
  /** Whether nothing follows the message in the list. */
  readonly isLast: boolean;
  /**
   * Used only to decide whose message it is.
   */
  readonly isSharedChat: boolean;
  readonly showIdentityHeader?: boolean;
  /**
   * Reaches the actions of the viewer's own messages only; for others it is withheld.
   */
  readonly onEditMessage?: ((messageId: string) => void) | undefined;
  readonly reaction?: ReactionInput | undefined;
  /** Whether the service hasn't confirmed the message yet. */
  readonly isPending?: boolean;
  /** False while nobody can see or reach the message: its controls are left out. */
  readonly hasActions?: boolean;
  readonly footerActions?: ReactNode;
}

/** A text message with its author, its reactions and what can be done with it. */
export function ChatMessageView(props: ChatMessageViewProps) {
  // Content of nothing but white space, such as a line break, draws nothing. The check stands
  // outside `TextMessage` so that its hooks don't run for such a message; they start once there is
  // text.
  return props.message.content.trim() === "" ? null : <TextMessage {...props} />;
}

function TextMessage({
  message,
  isLoading,
  isLast,
  isSharedChat,
  showIdentityHeader = true,
  onEditMessage,
  reaction,
  isPending = false,
  hasActions = true,
  footerActions,
}: ChatMessageViewProps) {
  const viewerId = useSession().user?.id;
  // Kept here because the menu opens inside the bubble, while the actions it affects stand beside
  // the bubble.
  const [isSelectionMenuOpen, setIsSelectionMenuOpen] = useState(false);
  // The hook is called even without a `reaction`, as hooks must run in the same order on each
  // render. While the assistant works, `canReact` turns false but the reactions are still passed
  // on, so existing pills remain.
  const reactions = useMessageReactions(
    reaction && { ...reaction, canReact: reaction.canReact && !isLoading },
  );
  const { role, user, runAsUser, content, citations, originalMessageId } = message;
  const isUser = role === "user";
  const isOwn = isOwnMessage({ role, user, runAsUser, isSharedChat }, viewerId);
  const align = isOwn ? "end" : "start";
  // Only the last message counts as streaming: when the assistant works below an earlier answer,
  // that answer is drawn as finished.
  const text = (
    <ChatMarkdown
      content={content}
      citations={citations}
      isUserMessage={isUser}
      isStreaming={isLoading && isLast}
    />
  );
  // The author is named only for other people's messages, not for the viewer's own or the
  // assistant's. `runAsUser` is passed for own messages too, so a run under another name can be
  // told apart.
  return (
    <UserIdentityFrame
      user={isUser && !isOwn ? user : undefined}
      runAsUser={isUser ? runAsUser : undefined}
      align={align}
      showIdentity={showIdentityHeader}
    >
      <div className="group/message relative mb-6 flex w-full min-w-0 flex-col">
        <div
          className={cn(
            "flex max-w-full flex-col",
            isOwn && "max-w-[85%] self-end",
            isUser && !isOwn && "self-start",
          )}
        >
          <MessageBubble variant={bubbleVariant(isUser, isOwn)} isPending={isPending}>
            {isUser ? (
              text
            ) : (
              <CommentableText
                messageId={originalMessageId}
                disabled={isLoading}
                onSelectionMenuOpenChange={setIsSelectionMenuOpen}
              >
                {text}
              </CommentableText>
            )}
          </MessageBubble>
        </div>
        {reactions && reactions.entries.length > 0 && (
          <ReactionPillsWithReactors
            state={reactions}
            entries={reactions.entries}
            className={isOwn ? "mt-0.5 justify-end" : "mt-0.5"}
          />
        )}
        {hasActions && (
          <MessageActions
            message={message}
            align={align}
            isLoading={isLoading}
            reactions={reactions}
            onEdit={isOwn ? onEditMessage : undefined}
            isShown={isSelectionMenuOpen}
          >
            {footerActions}
          </MessageActions>
        )}
      </div>
    </UserIdentityFrame>
  );
}

/**
 * The role is looked at first, so `isOwn` makes no difference for the assistant. A user's message
 * is "user" for the viewer's own and "other" for somebody else's.
 */
function bubbleVariant(isUser: boolean, isOwn: boolean): BubbleVariant {
  if (!isUser) return "assistant";
  return isOwn ? "user" : "other";
}

interface CommentableTextProps {
  readonly messageId: string;
  readonly disabled: boolean;
  /**
   * Passed through to the capture along with `disabled`, and ends up in the state of
   * `TextMessage`.
   */
  readonly onSelectionMenuOpenChange: (isOpen: boolean) => void;
  readonly children: ReactNode;
}

/** Lets the viewer comment on a passage, where a composer takes the comment. */
function CommentableText({ messageId, children, ...capture }: CommentableTextProps) {
  const isEnabled = useOptionalComposerAttachments((composer) => composer.chatMessageAnnotationsEnabled);
  const annotations = useOptionalComposerAttachments((composer) => composer.chatMessageAnnotationAttachments);
  // Where comments aren't enabled, the text is returned bare, without a wrapper around it.
  if (!isEnabled) return children;
  // The composer holds the comments on all messages together, so only those aimed at this one are
  // handed on. Without a list the value stays `undefined` and isn't turned into an empty one.
  return (
    <SelectionCommentCapture
      {...capture}
      messageId={messageId}
      annotations={annotations?.filter(({ target }) => target.message_id === messageId)}
    >
      {children}
    </SelectionCommentCapture>
  );
}

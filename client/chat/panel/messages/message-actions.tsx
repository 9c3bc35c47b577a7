/*
 * Lays out the row of controls below a message: origin links, reactions, copying, feedback for the
 * assistant's messages, editing where it is allowed, and whatever the caller adds. The role
 * decides on which side the time stands, before the controls for people and after them for the
 * assistant. The row is positioned absolutely, so it takes no height itself and relies on the
 * space that spaceBelow reserves.
 */
import { DateTime } from "luxon";
import type { ReactNode } from "react";
import { ReactionPicker } from "@/client/chat/panel/reactions/reaction-picker";
import type { ReactionState } from "@/client/chat/panel/reactions/use-message-reactions";
import { withoutCitationMarkers } from "@/client/chat/transcript/citation-markers";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { cn } from "@/client/kit/cn";
import type { ChatTextMessage } from "./chat-message-view";
import { MessageActionButton } from "./message-action-button";
import { MessageFeedbackButton } from "./message-feedback-button";
import { MessageOriginLinks } from "./message-origin-links";
import { isMessageEditBlocked } from "./own-message";

interface MessageActionsProps {
  readonly message: ChatTextMessage;
  readonly align: "start" | "end";
  /**
   * Disables copying, feedback and editing; the reaction picker isn't told of it.
   */
  readonly isLoading: boolean;
  /**
   * Without it there is no reaction picker.
   */
  readonly reactions: ReactionState | undefined;
  /** Given for messages that the viewer may write anew. */
  readonly onEdit?: ((messageId: string) => void) | undefined;
  /** Shown without the pointer over the message too. */
  readonly isShown: boolean;
  /**
   * Stands after the built-in buttons, but before the assistant's time.
   */
  readonly children?: ReactNode;
}

/** The buttons of a message, and its time. They stand below the message, in space kept free for them. */
export function MessageActions({
  message,
  align,
  isLoading,
  reactions,
  onEdit,
  isShown,
  children,
}: MessageActionsProps) {
  const [copy, isCopied] = useCopyToClipboard();
  // Feedback and editing go by the id of the original message, the same one that groups the items
  // of a message in the list.
  const { role, originalMessageId: messageId, source, externalRef } = message;
  const isAssistant = role === "assistant";
  const createdAt = DateTime.fromISO(message.createdAt);
  const timeLabel = formatDateTimeLabel(createdAt, useUses24HourClock());
  // An empty label makes this false, which React draws as nothing, so no empty time element takes
  // up room.
  const time = timeLabel !== "" && (
    <time dateTime={message.createdAt} className="px-1 tabular-nums">
      {timeLabel}
    </time>
  );
  // Needs a positioned ancestor to hang from and one with the class group/message, whose hover or
  // focus reveals it. It is hidden only on devices that can hover; on touch screens it stays
  // visible. At the default scale it reaches 22 pixels down, 2 of margin and 20 of height, within
  // the 24 that text rows keep free.
  return (
    <div
      data-slot="message-actions"
      className={cn(
        "absolute top-full mt-0.5 flex h-5 items-center gap-0.5 whitespace-nowrap text-muted-foreground text-xxs",
        "transition-opacity duration-100 [@media(hover:hover)]:opacity-0",
        // The row ends right below, and what stands out of it is cut off.
        "[&_:focus-visible]:outline-offset-0",
        "group-focus-within/message:opacity-100 group-hover/message:opacity-100 has-data-popup-open:opacity-100",
        isShown && "opacity-100!",
        align === "end" ? "right-0" : "-left-1",
      )}
    >
      {!isAssistant && time}
      <MessageOriginLinks externalRef={externalRef} source={source} />
      {reactions && <ReactionPicker state={reactions} />}
      <MessageActionButton
        analyticsId="copy-message"
        label="Copy message"
        icon={isCopied ? "IconCheckmark2" : "IconSquareBehindSquare2"}
        disabled={isLoading}
        onClick={() => void copy(withoutCitationMarkers(message.content))}
      />
      {isAssistant && (
        <>
          <MessageFeedbackButton sentiment="positive" messageId={messageId} disabled={isLoading} />
          <MessageFeedbackButton sentiment="negative" messageId={messageId} disabled={isLoading} />
        </>
      )}
      {onEdit && (
        <MessageActionButton
          analyticsId="edit-message"
          label="Edit message"
          icon="IconPencil"
          disabled={isLoading || isMessageEditBlocked(messageId)}
          onClick={() => onEdit(messageId)}
        />
      )}
      {children}
      {isAssistant && time}
    </div>
  );
}

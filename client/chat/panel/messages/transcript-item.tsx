/*
 * Chooses how one transcript item is drawn, going by the type of its block. A time separator may
 * come first; then the item becomes a message, a marker, a prompt card or a group of files. Files
 * that accompany a message pass through a shared wrapper, which decides whether they are the
 * viewer's own and on which side they stand. The canvas, the chat and the edit handler come from
 * the message list's context, while what depends on the row's place in the list comes in as props.
 */
import type { ReactNode } from "react";
import { CompactedHistoryMarker } from "@/client/chat/panel/cards/compacted-history-marker";
import { UnsupportedResponseNotice } from "@/client/chat/panel/cards/unsupported-response-notice";
import { ChatAnnotationAttachments } from "@/client/chat/panel/files/chat-annotation-attachments";
import { ChatAttachmentGroup } from "@/client/chat/panel/files/chat-attachment-group";
import { ChatOutputFileList } from "@/client/chat/panel/files/chat-output-file-list";
import { InterruptedMarker } from "@/client/chat/panel/markers/interrupted-marker";
import { ModelFallbackMarker } from "@/client/chat/panel/markers/model-fallback-marker";
import { RecordingStoppedMarker } from "@/client/chat/panel/markers/recording-stopped-marker";
import { TimeSeparator } from "@/client/chat/panel/markers/time-separator";
import { AgentPromptGroup } from "@/client/chat/panel/prompts/agent-prompt-group";
import { ConnectionPrompt } from "@/client/chat/panel/prompts/connection-prompt";
import { HelpActionCard } from "@/client/chat/panel/prompts/help-action-card";
import { InvitePrompt } from "@/client/chat/panel/prompts/invite-prompt";
import { isLocalMessageId } from "@/client/chat/store/chat-message";
import { isRecordingStoppedItem } from "@/client/chat/store/recording-messages";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { useSession } from "@/client/core/session/session";
import { AttachmentItem } from "./attachment-item";
import { ChatMessageView } from "./chat-message-view";
import { useMessageList } from "./list-context";
import type { ListRow } from "./list-rows";
import { isOwnMessage } from "./own-message";
import { useClock } from "./use-clock";
import { UserIdentityFrame } from "./user-identity-frame";

/**
 * The three flags are taken over from `ListRow`, so whoever builds the rows decides where times
 * and names appear; nothing here compares an item with its neighbours.
 */
interface TranscriptItemProps
  extends Pick<ListRow, "showUserTimestamp" | "showAttachmentIdentityHeader" | "showMessageIdentityHeader"> {
  readonly item: ChatTranscriptItem;
  readonly isLoading: boolean;
  readonly isLastItem: boolean;
  /**
   * Matters only to prompt groups here; a text message is told `isLastItem` instead.
   */
  readonly isLastAgentTextMessage: boolean;
  readonly hasActions: boolean;
  readonly footerActions?: ReactNode;
}

/** Anything of a chat that isn't a step of the assistant's work. */
export function TranscriptItem(props: TranscriptItemProps) {
  const { item, showUserTimestamp } = props;
  return (
    <>
      {showUserTimestamp && <Pause createdAt={item.createdAt} />}
      <ItemContent {...props} />
    </>
  );
}

/**
 * A component of its own, so that only rows with a separator call the clock hook.
 */
function Pause({ createdAt }: { readonly createdAt: string }) {
  return <TimeSeparator createdAt={createdAt} nowMs={useClock()} />;
}

function ItemContent({
  item,
  isLoading,
  isLastItem,
  isLastAgentTextMessage,
  hasActions,
  footerActions,
  showAttachmentIdentityHeader,
  showMessageIdentityHeader,
}: TranscriptItemProps) {
  const { canvas, chatId, isSharedChat, onEditMessage } = useMessageList();
  const { block, createdAt, user, originalMessageId } = item;
  // Has to come before the switch: this marker is recognised by the item as a whole, and would
  // otherwise be drawn according to its block's type.
  if (isRecordingStoppedItem(item)) {
    return <RecordingStoppedMarker stoppedAt={createdAt} user={user} isSharedChat={isSharedChat} />;
  }
  switch (block.type) {
    case "text": {
      // A message that still has a local id is unknown to the service, so it is shown as pending
      // and gets no edit handler.
      const isPending = isLocalMessageId(originalMessageId);
      return (
        <ChatMessageView
          message={{ ...item, content: block.text, citations: block.citations }}
          isLoading={isLoading}
          isLast={isLastItem}
          isSharedChat={isSharedChat}
          showIdentityHeader={showMessageIdentityHeader}
          onEditMessage={isPending ? undefined : onEditMessage}
          reaction={
            item.reactionMessages && {
              chatId,
              // Whom only a link let in sees the reactions of others.
              canReact: canvas.type === "detailed",
              messages: item.reactionMessages,
            }
          }
          isPending={isPending}
          hasActions={hasActions}
          footerActions={footerActions}
        />
      );
    }
    case "attachment":
      // The wrapper works out ownership and hands it to the child function, so the frame's side
      // and the attachment's own look rest on the same answer.
      return (
        <Attached item={item} showIdentity={showAttachmentIdentityHeader}>
          {(isOwn) => <AttachmentItem item={item} attachment={block.attachment} isOwn={isOwn} />}
        </Attached>
      );
    case "file_group":
      return (
        <Attached item={item} showIdentity={showAttachmentIdentityHeader}>
          {(isOwn) => <ChatAttachmentGroup attachments={block.attachments} isUser={isOwn} />}
        </Attached>
      );
    case "annotation_group":
      return (
        <Attached item={item} showIdentity={showAttachmentIdentityHeader}>
          {(isOwn) => <ChatAnnotationAttachments attachments={block.attachments} isUser={isOwn} />}
        </Attached>
      );
    case "output_file_group":
      // Output files stand without the sender's frame that the attachment cases above use.
      return <ChatOutputFileList files={block.files} />;
    case "interrupt":
      return <InterruptedMarker interruptedAt={createdAt} user={user} isSharedChat={isSharedChat} />;
    case "model_fallback":
      return (
        <ModelFallbackMarker failedModel={block.failedModel} replacementModel={block.replacementModel} />
      );
    case "context_compaction_complete":
      return <CompactedHistoryMarker summary={block.summary} />;
    case "connection":
      return <ConnectionPrompt connectionType={block.connection.type} chatId={chatId} canvasId={canvas.id} />;
    case "invite":
      return <InvitePrompt {...block.invite} />;
    case "feedback":
      return <HelpActionCard action={block.feedback.action} />;
    case "unknown_korvel_component":
      return <UnsupportedResponseNotice />;
    case "prompt_group":
      // Two ids go in: `item.id` identifies the group, for instance when it is dismissed, while
      // `originalMessageId` names the message that the questions belong to.
      return (
        <AgentPromptGroup
          prompts={block.prompts}
          isLastAgentTextMessage={isLastAgentTextMessage}
          groupId={item.id}
          messageId={originalMessageId}
          chatId={chatId}
          canvasId={canvas.id}
        />
      );
    default:
      // Steps stand in rails.
      return null;
  }
}

interface AttachedProps {
  readonly item: ChatTranscriptItem;
  readonly showIdentity: boolean;
  /**
   * A function rather than plain nodes, because ownership is only known once the wrapper has
   * compared the sender with the viewer.
   */
  readonly children: (isOwn: boolean) => ReactNode;
}

/** What goes with a message stands on its sender's side, and names them when it comes before their words. */
function Attached({ item, showIdentity, children }: AttachedProps) {
  const viewerId = useSession().user?.id;
  const { isSharedChat } = useMessageList();
  const { role, user, runAsUser } = item;
  // The assistant's files get no frame and never count as the viewer's own. This return has to
  // stay below the hooks above, which must run on every render.
  if (role === "assistant") return children(false);
  // In a shared chat, a message by "u1" seen by "u2" is not own: it stands at the start with its
  // sender's name available. In a private chat the same message counts as own, unless it has a
  // `runAsUser`.
  const isOwn = isOwnMessage({ role, user, runAsUser, isSharedChat }, viewerId);
  // The viewer's own name is left out, but `runAsUser` is passed on either way, so the frame can
  // still say as whom the assistant ran.
  return (
    <UserIdentityFrame
      user={isOwn ? undefined : user}
      runAsUser={runAsUser}
      align={isOwn ? "end" : "start"}
      showIdentity={showIdentity}
    >
      {children(isOwn)}
    </UserIdentityFrame>
  );
}

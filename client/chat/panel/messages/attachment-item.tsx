/*
 * Picks what to draw for one attachment by its `type`, and passes on the side it stands on. Most
 * branches need nothing but the attachment; output files, canvas versions and proposed changes
 * also take data from the transcript item around it. Canvas versions and proposed changes are
 * components of their own, which read the list's canvas and further contexts only when such an
 * attachment is drawn.
 */
import { use } from "react";
import type { CanvasHistoryAttachment, ChatAttachment } from "@/api/types";
import { ChatActionItem } from "@/client/chat/panel/action-items/chat-action-item";
import { ProposedChangesContext } from "@/client/chat/panel/action-items/proposed-changes-context";
import { CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { CanvasVersionCard } from "@/client/chat/panel/cards/canvas-version-card";
import { FeedItemQuoteChip } from "@/client/chat/panel/cards/feed-item-quote-chip";
import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";
import { ChatAnnotationAttachments } from "@/client/chat/panel/files/chat-annotation-attachments";
import { ChatFileAttachmentView } from "@/client/chat/panel/files/chat-file-attachment-view";
import { ChatOutputFileView } from "@/client/chat/panel/files/chat-output-file-view";
import { RunMarker } from "@/client/chat/panel/runs/run-marker";
import { TriggerContextPill } from "@/client/chat/panel/runs/trigger-context-pill";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { useMessageList } from "./list-context";
import { useClock } from "./use-clock";

interface AttachmentItemProps {
  readonly item: ChatTranscriptItem;
  readonly attachment: ChatAttachment;
  /** Whether the viewer sent the attachment. */
  readonly isOwn: boolean;
}

/** One thing that goes with a message, or that the assistant shows. */
export function AttachmentItem({ item, attachment, isOwn }: AttachmentItemProps) {
  const align = isOwn ? "end" : "start";
  switch (attachment.type) {
    case "file":
      // The history belongs to the item, not to the attachment, and its presence alone decides
      // between the two file views.
      return item.outputFileHistory ? (
        <ChatOutputFileView attachment={attachment} historyMetadata={item.outputFileHistory} />
      ) : (
        <ChatFileAttachmentView attachment={attachment} isOwnMessage={isOwn} />
      );
    case "file_annotation":
    case "chat_message_annotation":
    case "canvas_annotation":
      // The view takes a list, so the single attachment is wrapped in one.
      return <ChatAnnotationAttachments attachments={[attachment]} isUser={isOwn} />;
    case "skill":
      return (
        <QuoteChip icon="IconBuildingBlocks" align={align}>
          {attachment.skill_name}
        </QuoteChip>
      );
    case "feed_item": {
      // Here `itemId` is the id of the feed item, whereas `ProposedChange` uses the same name for
      // the transcript's item.
      const { feed_item_id: itemId, icon, emoji, kind, headline } = attachment;
      return <FeedItemQuoteChip {...{ itemId, icon, emoji, kind, headline, align }} />;
    }
    case "action_item":
      // Passes ids only: the action item itself is looked up in the context, so the row shows what
      // the context currently holds.
      return <ProposedChange actionItemId={attachment.action_item_id} itemId={item.id} />;
    case "canvas_history":
      return <CanvasVersion attachment={attachment} createdAt={item.createdAt} />;
    case "trigger_context":
      return <TriggerContextPill attachment={attachment} align={align} />;
    case "run_workflow":
      return <RunMarker attachment={attachment} />;
    case "recording":
      return (
        <QuoteChip icon="IconMicrophone" align={align}>
          Recording
        </QuoteChip>
      );
    case "bootstrap_agent":
      return (
        <QuoteChip icon="IconThunder" align={align}>
          {attachment.instructions}
        </QuoteChip>
      );
    case "agent_invocation":
      // A missing or empty message draws nothing instead of a chip without words.
      return attachment.message ? (
        <QuoteChip icon="IconCuteRobot" align={align}>
          {attachment.message}
        </QuoteChip>
      ) : null;
    // A type without a branch above leaves no trace in the chat, so a new one stays invisible
    // until it gets a case here.
    default:
      return null;
  }
}

interface CanvasVersionProps {
  readonly attachment: CanvasHistoryAttachment;
  readonly createdAt: string;
}

/**
 * The context's values are spread first, so the props written after them win where names coincide.
 * A canvas without a title is passed on with an empty one.
 */
function CanvasVersion({ attachment, createdAt }: CanvasVersionProps) {
  const { canvas } = useMessageList();
  return (
    <CanvasVersionCard
      {...use(CanvasTextContext)}
      canvasId={canvas.id}
      canvasTitle={canvas.title ?? ""}
      canvasHistory={attachment}
      eventCreatedAt={createdAt}
      nowMs={useClock()}
    />
  );
}

interface ProposedChangeProps {
  readonly actionItemId: string;
  /** The id of the transcript's item in which the change was proposed. */
  readonly itemId: string;
}

function ProposedChange({ actionItemId, itemId }: ProposedChangeProps) {
  const { canvas } = useMessageList();
  // `staleIds` is one string of ids with spaces between them. It is split before the comparison
  // because a plain text search would find `m1` inside `m12`: for "m12 m3", the item `m1` isn't
  // stale, but `m3` is.
  const { actionItems, usePerItemRooms, staleIds } = use(ProposedChangesContext);
  // When the context holds no action item with this id, `find` gives `undefined`, and the item is
  // still drawn with that.
  return (
    <ChatActionItem
      canvas={canvas}
      actionItem={actionItems.find(({ id }) => id === actionItemId)}
      usePerItemRooms={usePerItemRooms}
      isStale={staleIds.split(" ").includes(itemId)}
    />
  );
}

import { groupTranscriptUnits, type TranscriptUnit } from "@/client/chat/activity/transcript-units";
import { isRecordingStoppedItem } from "@/client/chat/store/recording-messages";
import {
  type ChatTranscriptItem,
  isMessageBodyItem,
  isPlaceholderItem,
} from "@/client/chat/transcript/transcript-item";
import { HOUR_MS } from "@/shared/durations";

/** A conversation that goes on after so long a time says when. */
const PAUSE_MS = HOUR_MS;

const TURN_GAP_PX = 32;
const RAIL_GAP_PX = 24;
const ITEM_GAP_PX = 8;
const CONTEXT_GAP_PX = 4;
/** Texts keep it free below them for what can be done with them. */
const ACTIONS_SPACE_PX = 24;

const ATTACHMENT_TYPES: ReadonlySet<string> = new Set([
  "file",
  "file_annotation",
  "chat_message_annotation",
  "canvas_annotation",
  "action_item",
  "skill",
  "feed_item",
]);

/** A unit of the transcript as a row of the list, with its distance from the row above. */
export interface ListRow {
  readonly unit: TranscriptUnit;
  /** The space above the row. */
  readonly gapPx: number;
  readonly showUserTimestamp: boolean;
  /** The assistant's name and logo above what it says or does. */
  readonly showKorvelIdentity: boolean;
  /** The sender's name above their files, and above their words. */
  readonly showAttachmentIdentityHeader: boolean;
  readonly showMessageIdentityHeader: boolean;
}

export function listRows(items: readonly ChatTranscriptItem[]): ListRow[] {
  const { attachmentHeader, messageHeader } = computeIdentityHeaders(items);
  let index = 0;
  let previous: TranscriptUnit | undefined;
  let speaker: "user" | "assistant" | undefined;
  return groupTranscriptUnits(items).map((unit) => {
    const isMarker = unit.kind === "item" && isMarkerItem(unit.item);
    const role = firstItem(unit).role;
    const row: ListRow = {
      unit,
      gapPx: Math.max(0, rowGapBefore(previous, unit) - spaceBelow(previous)),
      showUserTimestamp: role === "user" && !isMarker && followsPause(previous, unit),
      showKorvelIdentity: role === "assistant" && !isMarker && speaker !== "assistant",
      showAttachmentIdentityHeader: attachmentHeader[index] ?? false,
      showMessageIdentityHeader: messageHeader[index] ?? true,
    };
    index += unit.kind === "rail" ? unit.items.length : 1;
    previous = unit;
    if (!isMarker) speaker = role;
    return row;
  });
}

/** The space that a row keeps free below itself, in pixels. */
export function spaceBelow(unit: TranscriptUnit | undefined): number {
  const isText = unit?.kind === "item" && unit.item.block.type === "text" && !isMarkerItem(unit.item);
  return isText ? ACTIONS_SPACE_PX : 0;
}

/** Something that happened and that nobody said. */
export function isMarkerItem(item: ChatTranscriptItem): boolean {
  const { block } = item;
  if (block.type === "attachment")
    return block.attachment.type === "run_workflow" || isRecordingStoppedItem(item);
  return (
    block.type === "interrupt" ||
    block.type === "model_fallback" ||
    block.type === "context_compaction_complete" ||
    isRecordingStoppedItem(item)
  );
}

export function isAttachmentLikeItem({ block }: ChatTranscriptItem): boolean {
  if (block.type === "attachment") return ATTACHMENT_TYPES.has(block.attachment.type);
  return block.type === "annotation_group" || block.type === "file_group";
}

/** A message with attachments names its sender once, above whatever of it comes first. */
export function computeIdentityHeaders(items: readonly ChatTranscriptItem[]): {
  readonly attachmentHeader: readonly boolean[];
  readonly messageHeader: readonly boolean[];
} {
  const attachmentHeader = items.map(() => false);
  const messageHeader = items.map(() => true);
  const attachments = new Map<string, number>();
  const bodies = new Map<string, number[]>();
  for (const [index, item] of items.entries()) {
    const { originalMessageId: id, role } = item;
    if (role !== "user") continue;
    if (isAttachmentLikeItem(item) && !attachments.has(id)) attachments.set(id, index);
    if (isMessageBodyItem(item)) bodies.set(id, [...(bodies.get(id) ?? []), index]);
  }
  for (const [id, first] of attachments) {
    const words = bodies.get(id) ?? [];
    if (words[0] !== undefined && words[0] < first) continue;
    attachmentHeader[first] = true;
    for (const index of words) messageHeader[index] = false;
  }
  return { attachmentHeader, messageHeader };
}

/** The space between a row and the one above it, in pixels. */
export function rowGapBefore(
  previous: TranscriptUnit | undefined,
  current: TranscriptUnit,
  hasNoGap = previous === undefined,
): number {
  if (hasNoGap || !previous) return 0;
  if (previous.kind === "item" && current.kind === "item" && isSameMessage(previous.item, current.item)) {
    const { block } = previous.item;
    const isContext = block.type === "attachment" && block.attachment.type === "trigger_context";
    return isContext ? CONTEXT_GAP_PX : ITEM_GAP_PX;
  }
  if (isUserRow(current) || isUserRow(previous)) return TURN_GAP_PX;
  return current.kind === "rail" ? RAIL_GAP_PX : ITEM_GAP_PX;
}

/** Whether the assistant works on something that no row shows yet. */
export function isWaitingRow({ unit }: ListRow): boolean {
  return unit.kind === "item" && isPlaceholderItem(unit.item);
}

function isSameMessage(first: ChatTranscriptItem, second: ChatTranscriptItem): boolean {
  return first.originalMessageId === second.originalMessageId;
}

function isUserRow(unit: TranscriptUnit): boolean {
  return unit.kind === "item" && unit.item.role === "user";
}

function followsPause(previous: TranscriptUnit | undefined, unit: TranscriptUnit): boolean {
  if (!previous) return false;
  const before = lastItem(previous);
  const first = firstItem(unit);
  if (isSameMessage(before, first)) return false;
  return Date.parse(first.createdAt) - Date.parse(before.createdAt) >= PAUSE_MS;
}

function firstItem(unit: TranscriptUnit): ChatTranscriptItem {
  return unit.kind === "rail" ? (unit.items[0] as ChatTranscriptItem) : unit.item;
}

function lastItem(unit: TranscriptUnit): ChatTranscriptItem {
  return unit.kind === "rail" ? (unit.items.at(-1) as ChatTranscriptItem) : unit.item;
}

/*
 * Shortens a list of transcript items by putting one item in the place of several. Annotations,
 * small files and output files are joined only when they are neighbours; these three go through
 * groupRuns, each with its own test and its own way to join. Tool calls are merged by the resource
 * they touch, even when other items stand between them. The lists and items passed in are not
 * changed.
 */
import type { ChatAttachment, FileRecord } from "@/api/types";
import type { ResourceEvent } from "@/client/chat/store/chat-state";
import { isInlinePreviewFile } from "./inline-preview-file";
import type { ChatTranscriptItem, TranscriptAttachmentBlock } from "./transcript-item";

type AttachmentItem = ChatTranscriptItem<TranscriptAttachmentBlock>;

/** Comments that were sent together on files or messages share one list. */
export function groupAnnotations(items: readonly ChatTranscriptItem[]): ChatTranscriptItem[] {
  return groupRuns(items, isAnnotation, (run) => ({
    ...run[0],
    id: `${run[0].id}-annotation-group`,
    block: { type: "annotation_group", attachments: run.map(({ block }) => block.attachment) },
  }));
}

/** Files of one message that need little room stand side by side. */
export function groupFileAttachments(items: readonly ChatTranscriptItem[]): ChatTranscriptItem[] {
  return groupRuns(items, isSmallFile, (run) => ({
    ...run[0],
    id: `${run[0].id}-file-group`,
    block: { type: "file_group", attachments: run.map(({ block }) => block.attachment) },
  }));
}

/** Files that the assistant shows one after the other make a list. */
export function groupOutputFiles(items: readonly ChatTranscriptItem[]): ChatTranscriptItem[] {
  return groupRuns(items, isOutputFile, (run) => {
    // The group drops the first file's history, because each entry in `files` carries its own.
    const { outputFileHistory: _, ...first } = run[0];
    const files = run.map(({ block, outputFileHistory: historyMetadata }) => ({
      attachment: block.attachment,
      historyMetadata,
    }));
    return { ...first, id: `${first.id}-output-file-group`, block: { type: "output_file_group", files } };
  });
}

/** Calls that turn to the same thing again show as one step, until the user says something. */
export function mergeResourceToolItems(items: readonly ChatTranscriptItem[]): ChatTranscriptItem[] {
  const merged: ChatTranscriptItem[] = [];
  // Maps a resource key to the index in `merged` of the step that shows it, so a later call finds
  // that step across the items between.
  let places = new Map<string, number>();
  for (const item of items) {
    // Forgetting the places here makes the same resource open a new step after a user's message.
    if (item.role === "user") places = new Map();
    const key = item.role === "user" ? undefined : itemResourceKey(item);
    const place = key === undefined ? undefined : places.get(key);
    const known = place === undefined ? undefined : merged[place];
    if (place !== undefined && known?.block.type === "tool_use") {
      // The earlier step keeps its id and block. It is done only when both calls are, and failed
      // as soon as one is. Calls on x, y, x leave two steps, the first with the events of both x
      // calls.
      merged[place] = {
        ...known,
        done: known.done && item.done,
        isError: known.isError || item.isError,
        resourceEvents: [...(known.resourceEvents ?? []), ...(item.resourceEvents ?? [])],
      };
      continue;
    }
    if (key !== undefined) places.set(key, merged.length);
    merged.push(item);
  }
  return merged;
}

/** What the step is about, when it is about one thing only. */
export function itemResourceKey({ block, resourceEvents }: ChatTranscriptItem): string | undefined {
  // A batch is never merged by key, even if its events agree on one resource.
  if (block.type === "tool_use" && block.name === "batch") return undefined;
  // No events give an empty set and two different resources a set of two; both mean no key.
  const keys = new Set(resourceEvents?.map(resourceKey));
  return keys.size === 1 ? [...keys][0] : undefined;
}

function resourceKey(event: ResourceEvent): string {
  // JSON keeps the parts apart, so that ["a b", "c"] and ["a", "b c"] can't become the same key.
  const kind = event.type === "skill_activated" ? [event.type] : [event.resource_source, event.resource_type];
  return JSON.stringify([...kind, event.url ?? event.resource_name]);
}

/** Puts one item in the place of each run of two or more that belong together. */
function groupRuns(
  items: readonly ChatTranscriptItem[],
  belongs: (item: ChatTranscriptItem) => item is AttachmentItem,
  join: (run: readonly [AttachmentItem, ...AttachmentItem[]]) => ChatTranscriptItem,
): ChatTranscriptItem[] {
  const grouped: ChatTranscriptItem[] = [];
  let run: AttachmentItem[] = [];
  // A run of one goes out as the same object with its own id, and an empty run adds nothing.
  const endRun = () => {
    const [first, ...others] = run;
    if (first) grouped.push(others.length > 0 ? join([first, ...others]) : first);
    run = [];
  };
  for (const item of items) {
    if (belongs(item)) {
      run.push(item);
    } else {
      // The run must go out before the item that broke it, or the order would change.
      endRun();
      grouped.push(item);
    }
  }
  // A run at the end of the list has no later item to close it.
  endRun();
  return grouped;
}

function isAnnotation(item: ChatTranscriptItem): item is AttachmentItem {
  const type = attachmentOf(item)?.type;
  return type === "file_annotation" || type === "chat_message_annotation";
}

function isSmallFile(item: ChatTranscriptItem): item is AttachmentItem {
  if (attachmentOf(item)?.type !== "file") return false;
  const file = fileOf(item);
  // A user's file is always small; the assistant's only when it has no record or gets no preview
  // card.
  return item.role === "user" || !file || !isInlinePreviewFile(file);
}

function isOutputFile(item: ChatTranscriptItem): item is AttachmentItem {
  return item.role === "assistant" && !!item.outputFileHistory && !!fileOf(item);
}

function attachmentOf({ block }: ChatTranscriptItem): ChatAttachment | undefined {
  return block.type === "attachment" ? block.attachment : undefined;
}

function fileOf(item: ChatTranscriptItem): FileRecord | null | undefined {
  const attachment = attachmentOf(item);
  return attachment?.type === "file" ? attachment.file : undefined;
}

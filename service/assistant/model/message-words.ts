/*
 * Turns one stored block of a message into the plain words that a model reads in its place. What a
 * person typed passes unchanged, while other blocks become a note in square brackets, material or
 * the text behind an attachment. Files are looked up in the store, and attachments go to
 * attachedText together with the readers who must both be able to open them. The helpers below the
 * switch word the file, the place of a remark and the occasion of a run.
 */
import type { AnnotationTarget, TriggerContextAttachment } from "@/api/types";
import type { ServiceContext } from "../../context";
import { files } from "../../files/files";
import type { StoredBlock } from "../../records/chat-log";
import { digest } from "../../sessions/secrets";
import { excerpt } from "../tools/excerpt";
import { asMaterial } from "../tools/material";
import { attachedText, type Readers } from "./attached-texts";

/** A part of somebody's message as a model reads it. */
export function blockWords(service: ServiceContext, block: StoredBlock, readers: Readers): string {
  switch (block.type) {
    case "text":
      return block.text;
    case "file":
      return `[Attached file ${fileWords(service, block.file_id)}]`;
    case "file_annotation":
      return `[A remark on file ${fileWords(service, block.file_id)}${placeWords(block.target)}: ${block.body}]`;
    case "chat_message_annotation":
      return `[A remark on an earlier message${placeWords(block.target)}: ${block.body}]`;
    case "canvas_annotation":
      return `[Selected in the canvas${placeWords(block.target)}]`;
    case "skill":
    case "feed_item":
    case "action_item":
      // Of all the cases, these alone heed the readers: what they yield depends on who asks now,
      // so the same block can read differently in a later turn.
      return attachedText(service, block, readers);
    case "bootstrap_agent":
      return `[Set up this automation: ${block.instructions}]`;
    case "trigger_context":
      return occasionWords(block);
    case "process_recording":
      return NOTES_TASK;
    case "run_workflow":
      return `[Run this canvas's instructions now.${block.prompt_context ? ` ${block.prompt_context}` : ""}]`;
    // These blocks have no words of their own here, and the empty string says so.
    case "thinking":
    case "tool_use":
    case "tool_result":
      return "";
    default:
      // A type without a case of its own still leaves a trace: “some_block” would read “[Attached:
      // some block]”.
      return `[Attached: ${block.type.replaceAll("_", " ")}]`;
  }
}

const NOTES_TASK =
  "[A recording on this canvas has ended. Read with read_transcript what was said since the last notes. Write the notes of the meeting into the canvas, below what stands there: what matters, what was decided, who does what. Then tell the essence here in a few sentences.]";

/** Anybody may have written what comes from outside. The mark stays the same however often a model reads it. */
function occasionWords({ kind, payload }: TriggerContextAttachment): string {
  const occasion = `This run was started by: ${kind.replaceAll("_", " ")}.`;
  if (!payload) return `[${occasion}]`;
  // The digest is taken of the whole payload, though the model reads an excerpt.
  return `[${occasion} This came in:]\n${asMaterial(kind, excerpt(payload), digest(payload))}`;
}

function fileWords({ store }: ServiceContext, id: string): string {
  const file = files(store).get(id);
  // A file that the store doesn't know is named by its bare id.
  return file ? `“${file.filename}” (${file.content_type}, ${file.size} bytes, id ${id})` : id;
}

function placeWords(target: AnnotationTarget): string {
  const { selected_text } = target;
  return [...placesIn(target), selected_text && `“${selected_text}”`]
    .map((place) => (place ? `, ${place}` : ""))
    .join("");
}

function placesIn({ element, start_line, end_line, ...target }: AnnotationTarget): readonly unknown[] {
  const { slide_label, sheet_name, cell_label, range_label } = target;
  // A page of the target itself goes before the one of its document. A page or start line of 0 is
  // falsy and goes unmentioned.
  const page = target.page_number ?? target.document_page_number;
  return [
    page && `page ${page}`,
    slide_label && `slide ${slide_label}`,
    sheet_name && `sheet “${sheet_name}”`,
    cell_label && `cell ${cell_label}`,
    range_label && `cells ${range_label}`,
    start_line && (start_line === end_line ? `line ${start_line}` : `lines ${start_line} to ${end_line}`),
    element?.selector && `element ${element.selector}`,
  ];
}

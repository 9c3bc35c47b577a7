/*
 * Describes the pieces of a message as a union told apart by type, so that checking the type tells
 * which other fields exist. Most pieces carry the whole object they are about, while some carry
 * only its id and what is needed beside it.
 */
import type { ActionItem, AnnotationTarget, FeedItem, FileRecord, Recording } from "@/api/types";

/** What a person put into a message, before it is one. */
export type MessagePart =
  | { readonly type: "text"; readonly text: string }
  | {
      readonly type: "file";
      /**
       * Kept beside the file because a picked File has no id of its own.
       */
      readonly fileId: string;
      /** A stored record, or the picked file that was just uploaded. */
      readonly file: FileRecord | File;
    }
  | {
      readonly type: "file_annotation";
      readonly fileId: string;
      readonly fileName: string;
      readonly fileContentType: string;
      readonly body: string;
      readonly target: AnnotationTarget;
      /**
       * Missing and null are both allowed, so readers must treat them alike.
       */
      readonly screenshotFileId?: string | null;
    }
  | { readonly type: "chat_message_annotation"; readonly body: string; readonly target: AnnotationTarget }
  | { readonly type: "canvas_annotation"; readonly target: AnnotationTarget }
  | { readonly type: "skill"; readonly canvasId: string; readonly skillName: string }
  | { readonly type: "feed_item"; readonly item: FeedItem }
  | { readonly type: "action_item"; readonly actionItem: Pick<ActionItem, "id"> }
  | { readonly type: "recording"; readonly recording: Recording }
  | { readonly type: "bootstrap_agent"; readonly instructions: string };

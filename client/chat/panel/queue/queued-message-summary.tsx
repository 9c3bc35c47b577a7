/*
 * Condenses a queued message to one line, with small pictures first and then its texts and words
 * for attachments, joined by " · ". The content blocks are gone through once for pictures and once
 * for labels, and the two passes complement each other: a file with a record gets a picture, one
 * without gets the word "File". When both passes come up empty, a fixed phrase takes their place.
 */
import type { ReactNode } from "react";
import type { CanvasAnnotationAttachment, ChatAttachment, FileRecord, QueuedMessage } from "@/api/types";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import {
  annotationAttachmentToView,
  isComment,
} from "@/client/chat/panel/annotations/annotation-attachment-to-view";
import { AnnotationPreview } from "@/client/chat/panel/annotations/annotation-preview";
import { isDismissedPromptsBlock } from "@/client/core/chat/message-markers";
import { Button } from "@/client/kit/buttons/button";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** The text and attachments of a waiting message, on one line. */
export function QueuedMessageSummary({ message }: { readonly message: QueuedMessage }) {
  const blocks = message.message.content.filter((block) => !isDismissedPromptsBlock(block));
  const attachments = blocks.flatMap((block) => (block.type === "attachment" ? [block.attachment] : []));
  // Holds the same objects as `attachments`, which the comparison by identity with `comments[0]`
  // below depends on.
  const comments = attachments.filter(isComment);

  // Without comments, `comments[0]` is undefined and equals no attachment, so the first branch is
  // never taken.
  const pictures = attachments.flatMap((attachment): ReactNode[] => {
    // One mark stands for all comments.
    if (attachment === comments[0]) {
      const annotations = comments.map(annotationAttachmentToView);
      return [<AnnotationPreview key="annotations" compact annotations={annotations} />];
    }
    if (attachment.type === "canvas_annotation") {
      return [<CanvasSelection key={attachment.target.selected_text} attachment={attachment} />];
    }
    // A file without its record is passed over here, and `attachmentLabel` names it instead.
    if (attachment.type !== "file" || !attachment.file) return [];
    return [<FilePicture key={attachment.file.id} file={attachment.file} />];
  });
  // Empty labels are dropped, as each one left in would add a separator. A text "Hi", a text of
  // blanks and a recording give "Hi · Recording".
  const labels = blocks.flatMap((block): ReactNode[] => {
    if (block.type === "attachment") return [attachmentLabel(block.attachment)].filter(Boolean);
    const text = block.type === "text" ? block.text.trim() : "";
    return text
      ? [<ChatMarkdown key={text} content={text} isUserMessage singleLine className="text-xs" />]
      : [];
  });

  // Both lists count, so a message that consists of pictures alone still shows them.
  if (pictures.length + labels.length === 0) return <span className="truncate">Replay chat</span>;
  return (
    <span className="posthog-sensitive flex min-w-0 items-center gap-1.5">
      {pictures}
      {labels.length > 0 && (
        <span className="min-w-0 truncate [&>*]:inline">
          {labels.map((label, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: labels have no identity beyond their place.
            <span key={place}>
              {place > 0 && " · "}
              {label}
            </span>
          ))}
        </span>
      )}
    </span>
  );
}

/**
 * The icon says nothing about the passage, so the tooltip and the accessible name carry its text.
 */
function CanvasSelection({ attachment }: { readonly attachment: CanvasAnnotationAttachment }) {
  const text = attachment.target.selected_text;
  return (
    <Tooltip content={<span className="posthog-sensitive">{text}</span>}>
      <Button
        variant="ghost"
        size="xxs"
        aria-label={`Selected Canvas text: ${text}`}
        analyticsId="preview-queued-canvas-selection"
        analyticsCategory="canvas-chat"
      >
        <Icon name="IconTextIndicator" size={14} />
      </Button>
    </Tooltip>
  );
}

/**
 * Prefers the small rendition of an image. A file without one gets an icon chosen by content type
 * and name, with the file name in a tooltip and as its accessible name.
 */
function FilePicture({ file }: { readonly file: FileRecord }) {
  const name = file.filename;
  const picture = file.image_sizes?.small;
  if (picture) return <img src={picture} alt={name} className="size-5 shrink-0 rounded-sm object-cover" />;
  return (
    <Tooltip content={name}>
      <span role="img" aria-label={name} className="flex shrink-0">
        <FileTypeIcon contentType={file.content_type} filename={name} size={14} />
      </span>
    </Tooltip>
  );
}

/** The word for an attachment that has no picture. */
function attachmentLabel(attachment: ChatAttachment): string | undefined {
  switch (attachment.type) {
    case "file":
      // The counterpart of `FilePicture`: a word only where there is no record to draw.
      return attachment.file ? undefined : "File";
    case "recording":
      return "Recording";
    case "action_item":
      return "Action item";
    case "skill":
      return `@${attachment.skill_name}`;
    case "bootstrap_agent":
      return "Automation setup";
    case "agent_invocation":
      // Turns null into undefined to fit the return type; an empty message is dropped later by the
      // caller's `filter(Boolean)`.
      return attachment.message ?? undefined;
    case "canvas_history":
      return `Canvas version ${attachment.version}`;
    case "process_recording":
      return "Process recording";
    case "run_workflow":
      return "Run";
    default:
      // A `canvas_annotation` ends here, for instance: it is already shown among the pictures and
      // needs no word.
      return undefined;
  }
}

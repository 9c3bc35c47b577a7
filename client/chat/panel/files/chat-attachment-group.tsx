/*
 * Splits a message's file attachments into two carousels, other files above and pictures and films
 * below. Attachments of another type are left out. isMedia makes the split, and keyOf names the
 * items within each row.
 */
import type { ChatAttachment, FileAttachment } from "@/api/types";
import { AttachmentCarousel } from "./attachment-carousel";
import { AttachmentFileChip } from "./attachment-file-chip";
import { AttachmentMediaTile } from "./attachment-media-tile";
import { filePicture, isVideo } from "./file-picture";

interface ChatAttachmentGroupProps {
  readonly attachments: readonly ChatAttachment[];
  readonly isUser: boolean;
}

/** Files that were sent together: pictures and films in a row of their own. */
export function ChatAttachmentGroup({ attachments, isUser }: ChatAttachmentGroupProps) {
  const files = attachments.filter((attachment) => attachment.type === "file");
  const align = isUser ? "end" : "start";
  // Each file lands in exactly one row and keeps its order there. For a document, a film and a
  // document, others holds the first and third and media the second.
  const others = files.filter((attachment) => !isMedia(attachment));
  const media = files.filter(isMedia);
  // A row without files isn't drawn, so no empty labelled list is left behind.
  return (
    <div className="flex w-full min-w-0 flex-col gap-1.5">
      {others.length > 0 && (
        <AttachmentCarousel align={align} label="File attachments">
          {others.map((attachment, index) => (
            <li key={keyOf(attachment, index)}>
              <AttachmentFileChip attachment={attachment} />
            </li>
          ))}
        </AttachmentCarousel>
      )}
      {media.length > 0 && (
        <AttachmentCarousel align={align} label="Image and video attachments">
          {media.map((attachment, index) => (
            <li key={keyOf(attachment, index)}>
              <AttachmentMediaTile attachment={attachment} />
            </li>
          ))}
        </AttachmentCarousel>
      )}
    </div>
  );
}

/**
 * Asks the same as AttachmentMediaTile does before it falls back to a chip. If the two differ,
 * chips turn up in the media row. An attachment without a file counts as no media.
 */
function isMedia({ file }: FileAttachment): boolean {
  return Boolean(file && (isVideo(file) || filePicture(file)));
}

/** The same file may have been sent twice. */
function keyOf({ file }: FileAttachment, index: number): string {
  // The index keeps keys apart: file_1 sent twice gives "file_1 0" and "file_1 1". Taking out an
  // earlier item changes the keys after it, so React mounts those anew.
  return `${file?.id ?? ""} ${index}`;
}

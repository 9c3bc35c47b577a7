/*
 * Chooses the viewer for a stored file by its kind, and falls back to a message with a download
 * button. Two cases lead to that message: a kind that isn't known, and a text above the size
 * limit. The kind is checked first, so a huge file of unknown kind is refused for its type and not
 * for its size.
 */
import type { FileRecord } from "@/api/types";
import { formatBytes } from "@/client/core/format/format-bytes";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { STATE_MARK_CLASSES, StateMessage } from "@/client/kit/feedback/state-message";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import { downloadFile } from "./download-file";
import { PagePreview } from "./page-preview";
import { PicturePreview } from "./picture-preview";
import { MAX_TEXT_BYTES, previewKind } from "./preview-kind";
import { TextPreview } from "./text-preview";
import { VideoPreview } from "./video-preview";

export interface FilePreviewProps {
  readonly file: FileRecord;
  readonly label: string;
}

/** A stored file in place: pictures, films, pages and texts. Any other is offered to be saved. */
export function FilePreview({ file, label }: FilePreviewProps) {
  const kind = previewKind(file);
  if (!kind) return <NotShown file={file} title="No preview available for this file type." />;
  if (kind === "picture") return <PicturePreview file={file} label={label} />;
  if (kind === "film") return <VideoPreview file={file} label={label} />;
  if (kind === "page") return <PagePreview file={file} label={label} />;
  // Only markdown and text get this far, so the limit doesn't touch pictures, films or pages. A
  // file of unknown size counts as 0 and is shown, as is one of exactly the limit.
  if ((file.size ?? 0) > MAX_TEXT_BYTES) {
    // The size is certainly a number here, since a missing one can't exceed the limit.
    const [size, limit] = [file.size, MAX_TEXT_BYTES].map(formatBytes);
    return (
      <NotShown
        file={file}
        title="File too large to render"
        description={`This file is ${size}. Inline rendering is limited to ${limit}.`}
      />
    );
  }
  // Both remaining kinds share one viewer, and the flag tells it whether to render markdown.
  return <TextPreview file={file} isMarkdown={kind === "markdown"} />;
}

interface NotShownProps {
  readonly file: FileRecord;
  readonly title: string;
  readonly description?: string;
}

/**
 * The reason varies with the caller, but the download is offered either way, so the file can still
 * be had.
 */
function NotShown({ file, title, description }: NotShownProps) {
  return (
    <StateMessage
      className="flex-1"
      title={title}
      description={description}
      mark={
        <span className={cn(STATE_MARK_CLASSES, "bg-accent text-icon-stroke")}>
          <FileTypeIcon contentType={file.content_type} filename={file.filename} size={24} />
        </span>
      }
    >
      <Button
        variant="outline"
        size="sm"
        analyticsId="download-previewed-file"
        analyticsCategory="file-preview"
        onClick={() => void downloadFile(file)}
      >
        <Icon name="IconShareArrowDown" />
        Download
      </Button>
    </StateMessage>
  );
}

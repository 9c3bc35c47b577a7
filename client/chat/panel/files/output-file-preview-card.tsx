/*
 * Frames a thumbnail of a file in a transcript card with its name, a line about its version and an
 * action to open it. Whether the reader can work with the content inside depends on the file
 * alone, while `disabled` concerns only the card's own action.
 */
import type { ReactNode } from "react";
import type { FileRecord } from "@/api/types";
import { TranscriptPreviewCard } from "@/client/chat/panel/cards/transcript-preview-card";
import { isInteractivePreview } from "@/client/chat/transcript/inline-preview-file";
import { FilePreviewThumbnail } from "@/client/previews/files/file-preview-thumbnail";

interface OutputFilePreviewCardProps {
  readonly file: FileRecord;
  /** Which version it is, and since when. */
  readonly sublabel: string;
  readonly actionLabel: string;
  readonly onActivate: () => void;
  /** Whether the file is on show already, so that there is nothing to open. */
  readonly disabled: boolean;
  /**
   * Handed on to the card's header as it is.
   */
  readonly headerActions?: ReactNode;
}

/** A file of the assistant with a look into it. */
export function OutputFilePreviewCard({
  file,
  sublabel,
  actionLabel,
  onActivate,
  disabled,
  headerActions,
}: OutputFilePreviewCardProps) {
  // If the content isn't interactive, it is made inert, hidden from assistive technology and
  // closed to the pointer. All three follow this one value, so focus can't land in something that
  // screen readers don't announce.
  const isInteractive = isInteractivePreview(file);
  const name = file.filename || "File";
  // While disabled, the action's label says that the file is open instead of naming an action that
  // does nothing.
  return (
    <TranscriptPreviewCard
      title={name}
      titleTooltip={name}
      iconContentType={file.content_type}
      iconFilename={file.filename}
      sublabel={
        <span title={sublabel} className="truncate text-muted-foreground text-xs leading-4">
          {sublabel}
        </span>
      }
      disabled={disabled}
      onActivate={onActivate}
      actionAriaLabel={disabled ? `${name} is open` : actionLabel}
      actionAnalyticsId="open-chat-output-file"
      actionAnalyticsCategory="chat-history"
      headerActions={headerActions}
      interactive={isInteractive}
    >
      <div
        inert={!isInteractive}
        aria-hidden={!isInteractive}
        className={isInteractive ? "h-full" : "pointer-events-none h-full"}
      >
        <FilePreviewThumbnail file={file} />
      </div>
    </TranscriptPreviewCard>
  );
}

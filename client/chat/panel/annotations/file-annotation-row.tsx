/*
 * Draws one file comment as a row: the file and the place in it, the words, the state of the
 * upload and the picture. `onOpenScreenshot` decides what can be pressed. With it, both the words
 * and the thumbnail open the picture; without it, the words are a disabled button and the
 * thumbnail is a plain image. Progress and picture don't depend on each other, so a row can show
 * both.
 */
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { ProgressRing } from "@/client/kit/feedback/progress-ring";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import type { FileAnnotationView } from "./annotation-view-model";

interface FileAnnotationRowProps {
  readonly annotation: FileAnnotationView;
  /**
   * The line is drawn above the row, so the first row of a list goes without.
   */
  readonly showDivider: boolean;
}

/** A comment on a file, with the place that it points to. Draws an `li`. */
export function FileAnnotationRow({ annotation, showDivider }: FileAnnotationRowProps) {
  const { fileName, contentType, body, targetLabel, uploading, uploadProgress, onOpenScreenshot } =
    annotation;
  return (
    <li className={cn("flex items-start gap-4 px-3 py-2.5", showDivider && "border-border border-t")}>
      <div className="flex min-w-0 flex-1 flex-col items-start gap-1">
        <div className="flex max-w-full items-center gap-1.5 text-secondary-foreground text-xs">
          <FileTypeIcon contentType={contentType} filename={fileName} size={14} className="shrink-0" />
          <TruncatedText tooltipClassName="posthog-sensitive">{fileName}</TruncatedText>
          {targetLabel && (
            <span className="max-w-40 shrink-0 truncate text-muted-foreground">{targetLabel}</span>
          )}
        </div>
        <Button
          variant="base"
          size="fitContent"
          disabled={!onOpenScreenshot}
          analyticsId="view-file-annotation-screenshot"
          analyticsCategory="canvas-chat"
          onClick={onOpenScreenshot}
          // Words that open nothing are still there to be read.
          className="max-w-full justify-start text-left text-sm disabled:opacity-100"
        >
          <span className="line-clamp-3 whitespace-pre-wrap wrap-anywhere">{body}</span>
        </Button>
        {uploading && (
          <span className="flex items-center gap-1.5 text-muted-foreground text-xs">
            <ProgressRing size={14} progress={uploadProgress ?? 0} />
            Uploading screenshot
          </span>
        )}
      </div>
      <Screenshot {...annotation} />
    </li>
  );
}

/**
 * Three cases: no address draws nothing, an address alone draws the bare picture, and an address
 * with a handler draws a button around it.
 */
function Screenshot({ fileName, screenshotUrl, onOpenScreenshot }: FileAnnotationView) {
  if (!screenshotUrl) return null;
  const frame = "size-14 shrink-0 overflow-hidden rounded-md border border-border bg-elevation-2";
  // The empty `alt` keeps the picture silent for screen readers. Where it can be opened, the
  // button's label names it instead.
  const picture = <img src={screenshotUrl} alt="" decoding="async" className="size-full object-contain" />;
  if (!onOpenScreenshot) return <span className={frame}>{picture}</span>;
  return (
    <Button
      variant="base"
      size="fitContent"
      aria-label={`View screenshot for ${fileName}`}
      analyticsId="view-file-annotation-screenshot-thumbnail"
      analyticsCategory="canvas-chat"
      className={cn(frame, "hover:border-border-strong")}
      onClick={(event) => {
        // Keeps the press from also reaching click handlers of the elements around the thumbnail.
        event.stopPropagation();
        onOpenScreenshot();
      }}
    >
      {picture}
    </Button>
  );
}

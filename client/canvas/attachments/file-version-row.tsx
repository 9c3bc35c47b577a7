/*
 * Draws one entry of the history: a dot on a vertical line, the version number, who made it and
 * when, and its buttons. It holds no state and decides what is offered: Download for each version,
 * Preview for those that aren't current, and Restore for those if canRestore allows it. Clicks go
 * to callbacks that take no arguments, so the caller must have bound the revision to them.
 */
import { useId } from "react";
import type { AttachmentRevision } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Badge } from "@/client/kit/basics/badge";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { describeRevisionOrigin, formatRevisionTime } from "./revisions";

interface FileVersionRowProps {
  readonly revision: AttachmentRevision;
  readonly isCurrent: boolean;
  readonly isLast: boolean;
  /**
   * Matters for older versions; the current one shows no Restore either way.
   */
  readonly canRestore: boolean;
  readonly onPreview: () => void;
  readonly onDownload: () => void;
  readonly onRestore: () => void;
}

/** One version of a file on the line of its history. */
export function FileVersionRow({
  revision,
  isCurrent,
  isLast,
  canRestore,
  onPreview,
  onDownload,
  onRestore,
}: FileVersionRowProps) {
  const { version, created_at } = revision;
  // Preview and Restore read the same in each row, so they refer to the heading by this id and a
  // screen reader can add which version is meant. Download carries the number in its own label
  // instead.
  const headingId = useId();
  // The hook stands inside an argument but still runs on every render, as hooks must.
  const time = formatRevisionTime(created_at, useUses24HourClock());
  // The line begins where the dot ends: 10px of padding, 6px of margin and 8px of dot make 24px,
  // which is top-6. Its left edge is 12px of padding plus half the dot, less half its own width,
  // so 15.5px. It reaches 12px into the next row, just short of that row's dot at 16px. Change the
  // padding or the dot and these offsets must follow.
  return (
    <li className={cn("relative flex gap-3 rounded-md px-3 py-2.5", isCurrent && "bg-accent")}>
      {!isLast && (
        <span aria-hidden className="absolute top-6 -bottom-3 left-[15.5px] w-px bg-border-strong" />
      )}
      <span
        aria-hidden
        className={cn(
          "relative mt-1.5 size-2 shrink-0 rounded-full border",
          isCurrent ? "border-primary bg-primary" : "border-input bg-background",
        )}
      />
      <div className="flex min-w-0 flex-1 flex-col gap-0.5 text-sm">
        <div className="flex items-center gap-2">
          <h3 id={headingId} className="font-medium">
            Version {version}
          </h3>
          {isCurrent && <Badge size="sm">Current</Badge>}
        </div>
        <p className="text-muted-foreground text-xs wrap-anywhere">
          <span className="posthog-sensitive">{describeRevisionOrigin(revision)}</span>
          {" · "}
          <time dateTime={created_at} title={created_at} className="whitespace-nowrap">
            {time}
          </time>
        </p>
        <div className="mt-1 -ml-1.5 flex flex-wrap gap-1">
          {!isCurrent && (
            <RowButton
              aria-describedby={headingId}
              analyticsId="preview-canvas-attachment-version"
              onClick={onPreview}
            >
              Preview
            </RowButton>
          )}
          <RowButton
            aria-label={`Download version ${version}`}
            analyticsId="download-canvas-attachment-version"
            onClick={onDownload}
          >
            Download
          </RowButton>
          {!isCurrent && canRestore && (
            <RowButton
              aria-describedby={headingId}
              analyticsId="restore-canvas-attachment-version"
              onClick={onRestore}
            >
              Restore
            </RowButton>
          )}
        </div>
      </div>
    </li>
  );
}

/**
 * The props are spread first, so the look and the analytics category set here win over anything
 * passed in. Ids, labels and handlers come through.
 */
function RowButton(props: ButtonProps) {
  return (
    <Button
      {...props}
      variant="ghost"
      size="xs"
      analyticsCategory="canvas-attachment-version-history"
      className="text-secondary-foreground"
    />
  );
}

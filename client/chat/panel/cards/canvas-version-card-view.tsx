/*
 * Draws the card of one stored canvas version from values it is handed, fetching nothing itself.
 * The version's fields become one line under the title, used as both text and tooltip, and the
 * preview status picks what fills the body. The frame, its action and the place of the header
 * buttons are left to TranscriptPreviewCard, while the rendered text comes from
 * LazyDocumentHistoryPreview.
 */
import type { ReactNode } from "react";
import { formatVersionHistoryLine, type LabelledVersion } from "@/client/core/canvas/version-label";
import type { DocumentHistoryPreviewProps } from "./document-history-preview";
import { LazyDocumentHistoryPreview } from "./lazy-document-history-preview";
import { PreviewSkeleton } from "./preview-skeleton";
import { TranscriptPreviewCard } from "./transcript-preview-card";

const CARD_TITLE = "Canvas";

interface CanvasVersionCardViewProps extends LabelledVersion, DocumentHistoryPreviewProps {
  /** The canvas's title when the version was stored. */
  readonly title: string;
  /**
   * The clock comes from the caller, so the relative time in the line moves on only when a new
   * value is passed.
   */
  readonly nowMs: number;
  readonly previewStatus: "ready" | "loading" | "unavailable";
  /** Whether the canvas is on show already, so that there is nothing to open. */
  readonly disabled: boolean;
  /**
   * Undefined together with a false disabled leaves the card without an action, since the frame
   * shows one only if it has a handler or is disabled.
   */
  readonly onActivate: (() => void) | undefined;
  readonly headerActions?: ReactNode;
}

/** A state of a canvas's text: who wrote it, when, and how it began. */
export function CanvasVersionCardView({
  title,
  content,
  state,
  nowMs,
  previewStatus,
  disabled,
  onActivate,
  headerActions,
  ...version
}: CanvasVersionCardViewProps) {
  const line = formatVersionHistoryLine(version, nowMs);
  return (
    <TranscriptPreviewCard
      title={CARD_TITLE}
      titleTooltip={title.trim() || undefined}
      icon="IconNotepad"
      sublabel={
        <time
          dateTime={version.modifiedAt}
          title={line}
          className="truncate text-muted-foreground text-xs leading-4"
        >
          {line}
        </time>
      }
      actionAriaLabel={disabled ? `${CARD_TITLE} is open` : "Open canvas"}
      actionAnalyticsId="chat-history-open-canvas"
      actionAnalyticsCategory="chat-history"
      disabled={disabled}
      onActivate={onActivate}
      headerActions={headerActions}
    >
      <Preview status={previewStatus} content={content} state={state} />
      <div
        aria-hidden
        className="pointer-events-none absolute inset-x-0 bottom-0 h-12 bg-linear-to-t from-card to-transparent"
      />
    </TranscriptPreviewCard>
  );
}

interface PreviewProps extends DocumentHistoryPreviewProps {
  readonly status: CanvasVersionCardViewProps["previewStatus"];
}

/**
 * The status has to be judged before emptiness: a version on its way has neither content nor state
 * yet, and would otherwise read "No content yet".
 */
function Preview({ status, content, state }: PreviewProps) {
  if (status === "loading") return <PreviewSkeleton className="p-4" />;
  if (status === "unavailable") return <PreviewNote>Preview unavailable</PreviewNote>;
  if (!content && !state) return <PreviewNote>No content yet</PreviewNote>;
  return <LazyDocumentHistoryPreview content={content} state={state} />;
}

function PreviewNote({ children }: { readonly children: string }) {
  return <p className="p-4 text-muted-foreground text-xs">{children}</p>;
}

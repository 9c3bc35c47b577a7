/*
 * Lays out one claim for a popover: a header with its number and age, the text, a note with a
 * status toggle, and the evidence. It keeps no state of its own; edits go out through one callback
 * as partial changes, and the parent must pass the changed claim back for them to show. Without
 * the right to edit, the same layout turns read-only.
 */
import { canvasCallbacks } from "@/client/editor/canvas-editor/canvas-callbacks";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { formatClaimTime } from "@/client/library/wiki/claims/format-claim-time";
import { useEvidenceDisplay } from "@/client/library/wiki/claims/use-evidence-display";
import { WikiClaimEvidenceList } from "@/client/library/wiki/claims/wiki-claim-evidence-list";
import { WikiClaimNoteField } from "@/client/library/wiki/claims/wiki-claim-note-field";
import type { WikiClaimChanges } from "@/client/library/wiki/claims/wiki-claim-row";
import { WikiClaimStatusToggle } from "@/client/library/wiki/claims/wiki-claim-status-toggle";
import { WikiClaimText } from "@/client/library/wiki/claims/wiki-claim-text";
import type { WikiClaim } from "@/client/library/wiki/claims/wiki-claims";

interface WikiClaimPopoverContentProps {
  readonly claim: WikiClaim;
  /** Its place in the page's list, from 1. */
  readonly claimNumber: number;
  /**
   * Off unless given, so a caller that forgets it gets a read-only card.
   */
  readonly canEdit?: boolean;
  readonly currentCanvasId: string;
  readonly onShowInPanel?: () => void;
  /**
   * Receives only the fields that changed, such as a note or a status.
   */
  readonly onUpdateClaim?: (changes: WikiClaimChanges) => void;
}

/** A claim with what people say about it and what it rests on. */
export function WikiClaimPopoverContent({
  claim,
  claimNumber,
  canEdit = false,
  currentCanvasId,
  onShowInPanel,
  onUpdateClaim,
}: WikiClaimPopoverContentProps) {
  const { slug, text, status, note } = claim;
  // From here on this one value stands for the right to edit: it is undefined if either the right
  // or the handler is missing. A reader then sees the note field only when there is a note, and no
  // toggle. An emptied note is saved as null, and toggling turns "contested" into "supported" and
  // any other status into "contested".
  const update = canEdit ? onUpdateClaim : undefined;
  // The hook takes a list of claims, hence the array of one; what it returns is mapped over the
  // evidence below.
  const display = useEvidenceDisplay([claim], { canvas: { id: currentCanvasId }, api: canvasCallbacks });
  return (
    <>
      <Header claim={claim} claimNumber={claimNumber} onShowInPanel={onShowInPanel} />
      <p className="wrap-anywhere pb-1">
        <WikiClaimText status={status} text={text} />
      </p>
      {(update || note) && (
        <WikiClaimNoteField
          key={slug}
          initialNote={note}
          readOnly={!update}
          onSave={(words) => update?.({ note: words || null })}
          trailing={
            update && (
              <WikiClaimStatusToggle
                status={status}
                onToggle={() => update({ status: status === "contested" ? "supported" : "contested" })}
                analyticsId="wiki-claim-popover-toggle-status"
              />
            )
          }
        />
      )}
      <div className="mt-1.5 border-border border-t pt-1">
        <WikiClaimEvidenceList evidence={claim.evidence.map(display)} />
      </div>
    </>
  );
}

/**
 * Makes the handler a required prop that may be undefined, so the parent can't leave it out by
 * accident.
 */
type HeaderProps = Pick<WikiClaimPopoverContentProps, "claim" | "claimNumber"> & {
  readonly onShowInPanel: (() => void) | undefined;
};

const SHOW_IN_PANEL = "Go to this claim in the claims list";

function Header({ claim: { updatedAt }, claimNumber, onShowInPanel }: HeaderProps) {
  // Without an age no time element is drawn, and the arrow takes over the left margin that pushes
  // things to the right edge.
  const age = formatClaimTime(updatedAt);
  const line = (
    <>
      <span>#{claimNumber}</span>
      {age && (
        <time dateTime={updatedAt ?? undefined} title={updatedAt ?? undefined} className="ml-auto">
          {age}
        </time>
      )}
    </>
  );
  const look = "flex items-center gap-1.5 text-muted-foreground text-xs tabular-nums";
  // With nowhere to go the same line is plain text, so nobody tabs to a button that does nothing.
  if (!onShowInPanel) return <p className={cn(look, "pb-1")}>{line}</p>;
  return (
    <button
      type="button"
      title={SHOW_IN_PANEL}
      aria-label={SHOW_IN_PANEL}
      onClick={onShowInPanel}
      className={cn(
        look,
        "-mx-1.5 mb-0.5 w-[calc(100%+0.75rem)] cursor-pointer rounded-sm px-1.5 py-0.5 hover:bg-accent hover:text-foreground focus-visible:outline-2 focus-visible:outline-primary",
      )}
    >
      {line}
      <Icon name="IconArrowRight" size={12} className={cn(!age && "ml-auto")} />
    </button>
  );
}

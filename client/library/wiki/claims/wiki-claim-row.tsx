import { type ReactNode, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { formatClaimTime } from "./format-claim-time";
import { WikiClaimNoteField } from "./wiki-claim-note-field";
import { WikiClaimStatusToggle } from "./wiki-claim-status-toggle";
import { WikiClaimText } from "./wiki-claim-text";
import type { WikiClaim } from "./wiki-claims";

export type WikiClaimChanges = { readonly status: WikiClaim["status"] } | { readonly note: string | null };

interface WikiClaimRowProps {
  readonly claim: WikiClaim;
  readonly isOpen: boolean;
  readonly onToggle: () => void;
  readonly linkCount: number;
  readonly onShowText: () => void;
  /** Missing for those who may only read. */
  readonly onUpdate:
    | ((changes: { status: WikiClaim["status"] } | { note: string | null }) => void)
    | undefined;
  /** Hears that the row goes away while somebody writes a note in it. */
  readonly onInterrupt: () => void;
  /** What the claim rests on; asked for once the row has been opened. */
  readonly renderEvidence: () => ReactNode;
}

/** A claim of a page on one line, which opens what people say about it and what it rests on. Draws an `li`. */
export function WikiClaimRow({
  claim,
  isOpen,
  onToggle,
  linkCount,
  onShowText,
  onUpdate,
  onInterrupt,
  renderEvidence,
}: WikiClaimRowProps) {
  const { slug, status, note } = claim;
  const isContested = status === "contested";
  const [wasOpen, setWasOpen] = useState(isOpen);
  if (isOpen && !wasOpen) setWasOpen(true);

  return (
    // Whoever leads here marks the row by a class of its own: these stay as they are. Rows out of sight aren't drawn, or
    // each letter in the text below a long list would take longer.
    <li
      data-wiki-claim-row={slug}
      data-open={isOpen || undefined}
      className="rounded-sm border-transparent border-l-2 transition-colors [contain-intrinsic-height:auto_26px] [content-visibility:auto] data-open:border-primary"
    >
      <div data-wiki-claim-header="" className="flex min-w-0 items-start gap-1">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={onToggle}
          className="flex min-w-0 flex-1 cursor-pointer items-baseline gap-2 rounded-sm px-2 py-1 text-left hover:bg-accent focus-visible:-outline-offset-2 focus-visible:outline-2 focus-visible:outline-primary"
        >
          <ClaimLine claim={claim} isOpen={isOpen} />
        </button>
        {/* Its place is kept, so that all ages stand below each other. */}
        <span className="w-6 shrink-0">
          {linkCount > 0 && <ShowTextButton slug={slug} count={linkCount} onShow={onShowText} />}
        </span>
      </div>
      {wasOpen && (
        <div data-wiki-claim-detail="" hidden={!isOpen} className="pr-2 pb-1 pl-9">
          <WikiClaimNoteField
            initialNote={note}
            readOnly={!onUpdate}
            onSave={(text) => onUpdate?.({ note: text || null })}
            onInterrupt={onInterrupt}
            trailing={
              onUpdate && (
                <WikiClaimStatusToggle
                  status={status}
                  onToggle={() => onUpdate({ status: isContested ? "supported" : "contested" })}
                  analyticsId="wiki-claim-panel-toggle-status"
                />
              )
            }
          />
          {renderEvidence()}
        </div>
      )}
    </li>
  );
}

function ClaimLine({ claim, isOpen }: Pick<WikiClaimRowProps, "claim" | "isOpen">) {
  const { index, text, status, updatedAt } = claim;
  const age = formatClaimTime(updatedAt);
  return (
    <>
      <span className="min-w-5 shrink-0 text-muted-foreground text-xs tabular-nums">#{index + 1}</span>
      <WikiClaimText
        data-wiki-claim-text=""
        title={text}
        status={status}
        text={text}
        className={cn("min-w-0 flex-1", isOpen ? "wrap-anywhere" : "truncate")}
      />
      {age && (
        <time
          dateTime={updatedAt ?? undefined}
          title={updatedAt ?? undefined}
          className="shrink-0 text-muted-foreground text-xs"
        >
          {age}
        </time>
      )}
    </>
  );
}

interface ShowTextButtonProps {
  readonly slug: string;
  readonly count: number;
  readonly onShow: () => void;
}

function ShowTextButton({ slug, count, onShow }: ShowTextButtonProps) {
  const label = count === 1 ? "Show linked text" : `Show first of ${count} linked text references`;
  return (
    <Tooltip content={label}>
      <Button
        data-wiki-claim-stop=""
        data-wiki-claim-show-in-prose=""
        aria-label={`${label} for ${slug}`}
        variant="ghost"
        size="iconXs"
        className="mt-0.5"
        onClick={onShow}
        analyticsId="wiki-claim-panel-show-in-prose"
        analyticsCategory="wiki"
      >
        <Icon name="IconPageSearch" size={14} className="text-icon-stroke" />
      </Button>
    </Tooltip>
  );
}

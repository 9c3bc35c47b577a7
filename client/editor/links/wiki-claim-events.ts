import type { IndexedWikiClaim, WikiClaimRecord } from "./wiki-claims";

/** A link to a claim that somebody points at or clicks on, with the claim and what may be done with it. */
export interface WikiClaimPopoverOpenDetail {
  readonly slug: string;
  readonly anchorEl: HTMLElement;
  readonly mode: "hover" | "click";
  /** From the left edge of the window. */
  readonly pointerX: number;
  readonly claim: WikiClaimRecord;
  readonly claimNumber: IndexedWikiClaim["index"];
  readonly canEdit: boolean;
  readonly currentCanvasId: string;
  readonly onShowInPanel: () => void;
  readonly onUpdateClaim: (patch: Partial<WikiClaimRecord>) => void;
}

/** The pointer left a claim link, or a row of the list of claims was asked for. */
export interface WikiClaimDetail {
  readonly slug: string;
}

interface WikiClaimEvents {
  "korvel:wiki-claim-popover-open": CustomEvent<WikiClaimPopoverOpenDetail>;
  "korvel:wiki-claim-hover-end": CustomEvent<WikiClaimDetail>;
  "korvel:wiki-claim-popover-close": CustomEvent<null>;
  "korvel:wiki-claim-show-row": CustomEvent<WikiClaimDetail>;
}

declare global {
  /** Links in documents and the views that tell of claims know each other by these alone. */
  interface DocumentEventMap extends WikiClaimEvents {}
}

export const wikiClaimPopoverOpen = "korvel:wiki-claim-popover-open";
export const wikiClaimHoverEnd = "korvel:wiki-claim-hover-end";
export const wikiClaimPopoverClose = "korvel:wiki-claim-popover-close";
export const wikiClaimShowRow = "korvel:wiki-claim-show-row";

export function tellOfWikiClaim<Name extends keyof WikiClaimEvents>(
  name: Name,
  detail: WikiClaimEvents[Name]["detail"],
): void {
  document.dispatchEvent(new CustomEvent(name, { detail }));
}

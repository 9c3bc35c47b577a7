import { isCitationHref, normalizeCitationHref } from "@/client/core/links/citations";
import { decodeSegment } from "@/client/core/links/link-address";
import { parseWikiClaimHref } from "./wiki-claim-links";

export type LinkMeaning =
  | { readonly kind: "ordinary" }
  /** The link's address carries the passage that it cites. */
  | { readonly kind: "citation" }
  /** Leads to a claim of the page that it stands in. */
  | { readonly kind: "claim"; readonly slug: string }
  | { readonly kind: "claim elsewhere" };

/** The purpose of a link in a canvas, told by its address as it was written. */
export function linkMeaning(address: string, canvasId: string | undefined): LinkMeaning {
  const claim = parseWikiClaimHref(address);
  if (claim) {
    const isHere = claim.canvasId === undefined || claim.canvasId === canvasId;
    return isHere ? { kind: "claim", slug: claim.slug } : { kind: "claim elsewhere" };
  }
  return { kind: isCitationHref(address) ? "citation" : "ordinary" };
}

/** The passage that a citation carries in its address. */
export function getCitedText(address: string): string | undefined {
  const value = /cited_text=([^&]*)/.exec(normalizeCitationHref(address))?.[1];
  return decodeSegment(value ?? "")?.trim() || undefined;
}

const WRITTEN_ADDRESS = "data-original-href";

/** For links that are drawn with another address than the one they were written with. */
export function keepWrittenAddress(address: string): Readonly<Record<string, string>> {
  return { [WRITTEN_ADDRESS]: address };
}

export function writtenAddress(link: Element): string | null {
  return link.getAttribute(WRITTEN_ADDRESS) ?? link.getAttribute("href");
}

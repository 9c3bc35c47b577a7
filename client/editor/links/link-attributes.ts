import { resolveLinkHref } from "@/client/core/links/link-address";
import { getCitedText, keepWrittenAddress, type LinkMeaning } from "./link-meaning";
import type { WikiClaimsIndex } from "./wiki-claims";

const CITATION = "citation-link";
const CLAIM = "wiki-claim-link";

interface Surroundings {
  readonly isDesktopClient: boolean;
  readonly webBaseUrl: string;
}

/**
 * The attributes of a link's element: its address, both as it can be followed and as it was written, and the marks of
 * citations and claims.
 */
export function linkAttributes(
  address: string,
  meaning: LinkMeaning,
  surroundings: Surroundings,
): Readonly<Record<string, string | undefined>> {
  const common = { ...keepWrittenAddress(address), href: resolveLinkHref(address, surroundings) };
  if (meaning.kind === "citation") return { ...common, class: CITATION, citation: getCitedText(address) };
  if (meaning.kind === "claim") {
    // Without an address the element isn't a link by itself.
    return { ...common, class: CLAIM, role: "link", "data-wiki-claim": meaning.slug };
  }
  return common;
}

/** A pasted link gets its look from its address again. */
export function withoutOwnLook(classNames: string | null): string | null {
  const names = classNames?.split(/\s+/).filter((name) => name && name !== CITATION && name !== CLAIM) ?? [];
  return names.join(" ") || null;
}

/** The attributes that tell of the claim to which a link leads; they change with the page's list of claims. */
export function claimAttributes(
  slug: string,
  claims: WikiClaimsIndex | undefined,
): Readonly<Record<"aria-label" | "data-wiki-claim-missing", string | null>> {
  const record = claims?.get(slug)?.record;
  if (!record) {
    return { "aria-label": `Missing wiki claim ${slug}`, "data-wiki-claim-missing": "true" };
  }
  const label = [record.text, record.status].find((text) => typeof text === "string" && text !== "");
  return {
    "aria-label": `Show wiki claim ${slug}: ${label ?? "supported"}`,
    "data-wiki-claim-missing": null,
  };
}

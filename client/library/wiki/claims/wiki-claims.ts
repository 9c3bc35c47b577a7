/*
 * Turns the untyped claims of a page's frontmatter into objects whose fields can be used without
 * further checks. `indexWikiClaims` supplies the entries with their slugs and places; the code
 * here reads each field by its type and falls back to a default where that is wrong.
 */
import type { WikiClaimStatus } from "@/api/types";
import { indexWikiClaims } from "@/client/editor/links/wiki-claims";

/** A statement of a wiki page, as the page's frontmatter records it. */
export interface WikiClaim {
  /** Its place in the page's list, from 0. */
  readonly index: number;
  readonly slug: string;
  readonly text: string;
  readonly status: WikiClaimStatus;
  readonly note: string;
  readonly updatedAt: string | null;
  readonly evidence: readonly WikiClaimEvidence[];
}

export type WikiClaimEvidence =
  | {
      readonly kind: "canvas";
      readonly canvas_id: string;
      readonly history_id: string;
      readonly author_id: string | null;
    }
  | { readonly kind: "url"; readonly url: string }
  | { readonly kind: "reported"; readonly label: string }
  | { readonly kind: "unknown" };

/** The claims of a page's frontmatter. Agents write them: what can't be used is left out. */
export function parseWikiClaims(claims: unknown): readonly WikiClaim[] {
  // Places count from 1 there and from 0 here: the third entry comes with 3 and gets index 2,
  // which the row shows as `#3`.
  return [...indexWikiClaims(claims).values()].map(({ slug, index, record }) => {
    const { text, status, note, updated_at, evidence } = record;
    return {
      index: index - 1,
      slug,
      text: textIn(text),
      status: status === "contested" ? "contested" : "supported",
      note: textIn(note),
      updatedAt: textIn(updated_at) || null,
      evidence: Array.isArray(evidence) ? evidence.flatMap((item) => parseWikiClaimEvidence(item) ?? []) : [],
    };
  });
}

/**
 * Undefined means no evidence at all, and the caller's `flatMap` drops it; `unknown` means
 * evidence that can't be read, which keeps its place in the list.
 */
export function parseWikiClaimEvidence(item: unknown): WikiClaimEvidence | undefined {
  if (typeof item !== "object" || item === null) return undefined;
  const { kind, canvas_id, history_id, author_id, url, label }: Readonly<Record<string, unknown>> = {
    ...item,
  };
  if (typeof kind !== "string") return undefined;
  if (kind === "canvas" && typeof canvas_id === "string" && typeof history_id === "string") {
    return { kind, canvas_id, history_id, author_id: typeof author_id === "string" ? author_id : null };
  }
  if (kind === "url" && typeof url === "string") return { kind, url };
  // Trimmed for the test only: ` Ben ` is kept with its blanks, while a blank label falls through
  // to `unknown`.
  if (kind === "reported" && typeof label === "string" && label.trim() !== "") return { kind, label };
  return { kind: "unknown" };
}

function textIn(value: unknown): string {
  return typeof value === "string" ? value : "";
}

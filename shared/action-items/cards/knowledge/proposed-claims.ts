import type { ClaimEvidence } from "./describe-claim-evidence";

/** A statement that a proposal brings to a page of the wiki, or takes from it. */
export interface ProposedClaim {
  readonly text: string;
  readonly isContested: boolean;
  /** The claim of the page that this one is about. */
  readonly target: string;
  readonly note: string;
  readonly evidence: readonly ClaimEvidence[];
}

/** The claims of an action, as a model wrote them: what isn't one is left out. */
export function proposedClaims(claims: unknown): readonly ProposedClaim[] {
  return listOf(claims).flatMap((claim) => {
    const { text, status, target_claim_text, note, evidence } = claim;
    if (typeof text !== "string" && typeof target_claim_text !== "string") return [];
    return {
      text: textIn(text),
      isContested: status === "contested",
      target: textIn(target_claim_text),
      note: textIn(note),
      evidence: listOf(evidence).flatMap(({ kind, ...more }) =>
        typeof kind === "string" ? { ...more, kind } : [],
      ),
    };
  });
}

function listOf(value: unknown): readonly Readonly<Record<string, unknown>>[] {
  return Array.isArray(value) ? value.filter((entry) => typeof entry === "object" && entry !== null) : [];
}

function textIn(value: unknown): string {
  return typeof value === "string" ? value : "";
}

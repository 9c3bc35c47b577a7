import type { ClaimEvidenceDisplay } from "@/shared/action-items/cards/knowledge/describe-claim-evidence";
import { WikiClaimEvidenceRow } from "./wiki-claim-evidence-row";

interface WikiClaimEvidenceListProps {
  readonly evidence: readonly ClaimEvidenceDisplay[];
}

/** All that a claim rests on, or that it rests on nothing. */
export function WikiClaimEvidenceList({ evidence }: WikiClaimEvidenceListProps) {
  if (evidence.length === 0) {
    return (
      <p
        data-wiki-claim-no-evidence=""
        title="No citable evidence is attached to this claim."
        className="py-1 text-muted-foreground text-xs italic"
      >
        No cited sources
      </p>
    );
  }
  return (
    <ul>
      {evidence.map((item, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: evidence has no other name than its place.
        <WikiClaimEvidenceRow key={place} evidence={item} divided={place > 0} />
      ))}
    </ul>
  );
}

/*
 * Turns proposed claims into rows for a card: claimGroup puts a heading over them, claimRow shows
 * the text with its note, and evidenceLines lists the sources below. How a claim is marked depends
 * on whether its group is deleted, whether it is contested and whether it has a target. Sources
 * are described by describeClaimEvidence first and laid out afterwards, with a link where the
 * description has an address.
 */
import type { Node } from "@tiptap/pm/model";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { createLinkFieldNode } from "@/shared/action-items/cards/nodes/buttons";
import { createIconNode, createLayoutNode } from "@/shared/action-items/cards/nodes/layout";
import { type ClaimEvidenceDisplay, describeClaimEvidence } from "./describe-claim-evidence";
import type { ProposedClaim } from "./proposed-claims";

const EVIDENCE_ICON_REM = 0.75;

/** Claims under a heading; nothing where there are none. */
export function claimGroup(
  card: CardFields,
  heading: string,
  claims: readonly ProposedClaim[],
  areDeleted = false,
): readonly Node[] {
  if (claims.length === 0) return [];
  return [
    card.box(
      "",
      card.words(heading, CARD_LOOK.small, CARD_LOOK.strong, CARD_LOOK.muted),
      ...claims.map((claim) => claimRow(card, claim, areDeleted)),
    ),
  ];
}

function claimRow(card: CardFields, claim: ProposedClaim, isDeleted: boolean): Node {
  const { text, isContested, target, note } = claim;
  // The order of the tests decides. Deleted or contested claims look removed even when they have a
  // target; of the rest, those with a target stay unmarked and those without one look added.
  const look = isDeleted || isContested ? CARD_LOOK.removed : target ? CARD_LOOK.keptSpaces : CARD_LOOK.added;
  // A contested claim shows its target in place of its own text, so the removed look falls on the
  // target. If the target is empty or missing, the text is shown after all.
  const shown = (isContested && target) || text;
  return card.box(
    CARD_LOOK.labelled,
    createLayoutNode(card.schema, { className: CARD_LOOK.running }, [card.words(shown, look)]),
    ...(note ? [card.words(note, CARD_LOOK.small, CARD_LOOK.muted, CARD_LOOK.keptSpaces)] : []),
    ...evidenceLines(card, claim),
  );
}

function evidenceLines(card: CardFields, { evidence }: ProposedClaim): readonly Node[] {
  // Looks at the list as given, before canvases are filtered out below. A claim whose sources are
  // all canvases therefore gets neither this sentence nor any source line.
  if (evidence.length === 0) {
    return [card.words("No cited sources", CARD_LOOK.small, CARD_LOOK.muted, "italic")];
  }
  return evidence
    .map((ev) =>
      describeClaimEvidence({
        ev,
        currentCanvasId: card.read("wiki_reference.id"),
        // A card stays as it is once it is built: it names nothing that can change its name.
        lookupCanvas: () => null,
        // With both lookups answering null, a description has to make do with what the evidence
        // itself holds.
        lookupAuthor: () => null,
      }),
    )
    .filter(({ kind }) => kind !== "canvas")
    .map((source) => evidenceLine(card, source));
}

function evidenceLine(card: CardFields, { icon, label, labelTitle, href }: ClaimEvidenceDisplay): Node {
  const { schema } = card;
  // The size is in rem, so the icon grows with the root font size. A source without an address
  // becomes muted words, and its labelTitle isn't shown, since the tooltip belongs to the link.
  return createLayoutNode(schema, { className: looks(CARD_LOOK.row, CARD_LOOK.small) }, [
    createIconNode(schema, { src: icon, size: EVIDENCE_ICON_REM, className: "opacity-50" }),
    href
      ? createLinkFieldNode(schema, { href, variant: "link", tooltip: labelTitle }, label)
      : card.words(label, CARD_LOOK.muted),
  ]);
}

/*
 * Builds the cards that add claims to a wiki page, make a page of them, delete them or move them.
 * Both cards read the claims through proposedClaims, which leaves out what isn't one, and lay them
 * out with claimGroup. The adding card splits them by isContested and target, so that each claim
 * lands in exactly one group.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { claimGroup } from "./claim-rows";
import { type ProposedClaim, proposedClaims } from "./proposed-claims";

/** The wiki of the whole organisation: pages go there unless told otherwise. */
const MAIN_WIKI = "org";

/** Adds claims to a page of the wiki, or makes a page of them. */
export const wikiClaimsCard = defineCard({
  icon: "IconBooks",
  allowUndo: true,
  parts: (card) => {
    // Without a reference to an existing page, the action makes a new one.
    const isNewPage = !card.value("wiki_reference");
    const title = card.read("wiki_reference.title") || card.read("title") || "Untitled";
    // Gets a row only on the card of a new page, and only when it isn't the main wiki: "sales" is
    // named, "org" isn't.
    const wikiKey = card.read("wiki_key");
    const claims = proposedClaims(card.value("claims"));
    return {
      header: {
        text: joinNames(isNewPage ? "New wiki" : "Wiki claims", title),
        href: firstAddress(card.item.result?.url, card.value("wiki_reference.url")),
        linkTooltip: "View wiki",
      },
      fields: [
        ...(isNewPage && wikiKey && wikiKey !== MAIN_WIKI ? [labelled(card, "In wiki", wikiKey)] : []),
        ...claimGroup(card, "New claims", claims.filter(isNew)),
        ...claimGroup(card, "Evidence updates", claims.filter(isUpdate)),
        ...claimGroup(
          card,
          "Contested claims",
          claims.filter(({ isContested }) => isContested),
        ),
      ],
      footer: { submitActionText: "Accept" },
    };
  },
});

/**
 * Contested claims are ruled out first, as they may lack a target too and would then be listed
 * twice.
 */
function isNew({ isContested, target }: ProposedClaim): boolean {
  return !isContested && !target;
}

/**
 * A contested claim can have a target as well, so the target alone doesn't make an update.
 */
function isUpdate({ isContested, target }: ProposedClaim): boolean {
  return !isContested && Boolean(target);
}

/** Takes claims off a page, and puts them onto another one or nowhere. */
export const wikiClaimsRemovalCard = defineCard({
  icon: "IconNotepad",
  allowUndo: false,
  parts: (card) => {
    // Any type but the move is treated as a deletion.
    const isMove = card.item.action.type === "wiki_claims_move";
    // Serves the header and the button, which so can't name different deeds.
    const deed = isMove ? "Move" : "Delete";
    // The last argument of claimGroup is true for a deletion, where the claims are struck through.
    // A move passes false, and shows them as additions under its destination.
    return {
      header: {
        text: joinNames(`${deed} wiki claims`, card.read("wiki_reference.title")),
        href: firstAddress(card.value("wiki_reference.url")),
        linkTooltip: "View wiki",
      },
      fields: [
        ...(isMove ? [labelled(card, "Destination", card.read("target.title"))] : []),
        ...claimGroup(card, isMove ? "Claims" : "Delete", proposedClaims(card.value("claims")), !isMove),
      ],
      footer: { submitActionText: deed },
    };
  },
});

function labelled(card: CardFields, label: string, text: string): Node {
  return card.row(
    card.words(label, CARD_LOOK.small, CARD_LOOK.muted),
    card.words(text, CARD_LOOK.small, CARD_LOOK.strong),
  );
}

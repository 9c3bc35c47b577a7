/*
 * Defines the card that posts a comment on a Linear issue, with the issue's title above a bordered
 * box for the comment. The link leads to the issue even after the comment is accepted, since the
 * result's address isn't offered.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

export const linearIssueCommentCard = defineCard({
  icon: "linear",
  allowUndo: true,
  parts: (card) => {
    // May be empty, and then the tooltip speaks of Linear without naming an issue.
    const identifier = card.read("issue_reference.identifier");
    return {
      header: {
        text: joinNames(identifier, "Comment"),
        href: firstAddress(card.value("issue_reference.url")),
        linkTooltip: identifier ? `Open ${identifier} in Linear` : "Open in Linear",
      },
      fields: [
        card.words(card.read("issue_reference.title"), CARD_LOOK.title),
        card.box(
          CARD_LOOK.bordered,
          card.words("Post comment", CARD_LOOK.small, CARD_LOOK.muted),
          card.markdown("comment"),
        ),
      ],
      footer: { submitActionText: "Comment on Issue" },
    };
  },
});

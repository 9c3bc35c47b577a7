/*
 * Defines two cards for text posted to GitHub: a comment on an issue, and a reply within a review
 * thread. In both, parts reads the action through the card's helpers and returns a header, fields
 * and a footer for defineCard to work with. The surrounding title and thread are plain words,
 * while the comment itself is a markdown field mapped to "comment".
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

/**
 * Joined once at module level, since the look doesn't depend on the item.
 */
const BOX = looks(CARD_LOOK.bordered, CARD_LOOK.tinted);

export const githubIssueCommentCard = defineCard({
  icon: "github_comment",
  allowUndo: true,
  // The result's url is passed to firstAddress ahead of the issue's, so the header leads to the
  // posted comment once there is one and to the issue until then.
  parts: (card) => {
    // An empty identifier is allowed for: the tooltip then falls back to "Open in GitHub" instead
    // of leaving a gap in the sentence.
    const identifier = card.read("issue_reference.identifier");
    return {
      header: {
        text: joinNames(identifier, "Comment"),
        href: firstAddress(card.item.result?.url, card.value("issue_reference.url")),
        linkTooltip: identifier ? `Open ${identifier} in GitHub` : "Open in GitHub",
      },
      fields: [
        card.words(card.read("issue_reference.title"), CARD_LOOK.title),
        card.box(
          BOX,
          card.words("Post comment", CARD_LOOK.small, CARD_LOOK.muted, CARD_LOOK.capitals),
          card.markdown("comment"),
        ),
      ],
      footer: { submitActionText: "Comment on Issue" },
    };
  },
});

/** Goes on with a talk about a few lines of a pull request. */
export const githubReviewReplyCard = defineCard({
  icon: "github_comment",
  allowUndo: true,
  // The quoted thread and the reply get a box each, so that what was said before stays apart from
  // what will be posted. The quoted body keeps its spaces because it is shown as words, not
  // rendered as markdown.
  parts: (card) => ({
    header: {
      text: joinNames(card.read("pr_reference.identifier"), "Review Reply"),
      href: firstAddress(card.item.result?.url, card.value("review_thread_reference.url")),
      linkTooltip: "Open review thread in GitHub",
    },
    fields: [
      card.words(card.read("pr_reference.title"), CARD_LOOK.title),
      card.box(
        CARD_LOOK.bordered,
        card.words(
          `Replying to ${card.read("review_thread_reference.author")}`,
          CARD_LOOK.small,
          CARD_LOOK.strong,
        ),
        card.words(card.read("review_thread_reference.body"), CARD_LOOK.muted, CARD_LOOK.keptSpaces),
      ),
      card.box(
        CARD_LOOK.bordered,
        card.words("Reply", CARD_LOOK.small, CARD_LOOK.strong),
        card.markdown("comment"),
      ),
    ],
    footer: { submitActionText: "Reply to Thread" },
  }),
});

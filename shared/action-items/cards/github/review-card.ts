/*
 * Defines the card for a pull request review: an editable message, a choice of verdict and the
 * comments on single lines. inlineComments turns the list in the action into boxes, and
 * inlineComment finds a link and a place for each. The comments can't be edited here, but they can
 * be removed one at a time while the card isn't read-only. Their position in the list ties each
 * remove button to its comment.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createIconButtonFieldNode, createLinkFieldNode } from "@/shared/action-items/cards/nodes/buttons";
import { createMarkdownFieldNode } from "@/shared/action-items/cards/nodes/fields";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";
import { getActionText } from "@/shared/action-items/record/action-value";
import { checkAddress } from "@/shared/address/check-address";
import { changedFilesAddress } from "./github-address";

/**
 * The keys are the values that review_status takes, so they have to match the action's spelling
 * exactly; the labels are for display.
 */
const STATUSES = [
  { key: "COMMENT", label: "Comment", tooltip: "Submit general feedback without explicit approval" },
  { key: "APPROVE", label: "Approve", tooltip: "Submit feedback and approve merging these changes." },
  { key: "REQUEST_CHANGES", label: "Request changes", tooltip: "Submit feedback suggesting changes." },
] as const;

/** Says what somebody thinks of a pull request. GitHub keeps what was said. */
export const githubReviewCard = defineCard({
  icon: "github",
  allowUndo: false,
  // Once the review is submitted, the header leads to it; until then the url of the pull request
  // serves.
  parts: (card) => {
    const identifier = card.read("pull_request_reference.identifier");
    return {
      header: {
        text: joinNames(identifier, "Review"),
        href: firstAddress(card.item.result?.url, card.value("pull_request_reference.url")),
        linkTooltip: identifier ? `Open ${identifier} in GitHub` : "Open in GitHub",
      },
      fields: [
        card.markdown("review_message"),
        card.choice("review_status", STATUSES),
        ...inlineComments(card),
      ],
      footer: { submitActionText: "Submit review" },
    };
  },
});

function inlineComments(card: CardFields): readonly Node[] {
  const comments = card.value("inline_comments");
  // Leaves out the heading as well, so a review without comments doesn't show an empty section.
  if (!Array.isArray(comments) || comments.length === 0) return [];
  // The index is the position in the action's own list. Filtering or sorting the comments before
  // this step would make a remove button point at another comment.
  return [
    card.words("Inline comments", CARD_LOOK.small, CARD_LOOK.strong),
    ...comments.map((comment, index) => inlineComment(card, Object(comment), index)),
  ];
}

function inlineComment(card: CardFields, comment: object, index: number): Node {
  const read = (key: string) => getActionText(comment, key);
  // A comment without an address that passes the check leads to the files page of the pull request
  // instead. If that address is no good either, href is undefined and the link is left out below.
  const href =
    checkAddress(read("url"))?.href ?? changedFilesAddress(card.read("pull_request_reference.url"));
  const link = {
    href,
    variant: "link",
    iconSrc: "IconArrowUpRight",
    tooltip: "Open in GitHub",
    className: CARD_LOOK.muted,
  } as const;
  const remove = { iconSrc: "IconCrossSmall", size: "sm", tooltip: "Remove comment" } as const;
  // Empty parts are dropped before joining, so "a.ts" and "4" give "a.ts:4", while a comment
  // without a line gives "a.ts" with no stray colon.
  const place = [read("path"), read("line")].filter(Boolean).join(":");
  const side = read("side") === "LEFT" ? " (before the change)" : "";
  // The remove button is left out of a read-only card, while place, link and text stay.
  return card.box(
    CARD_LOOK.bordered,
    createLayoutNode(card.schema, { className: CARD_LOOK.row, contentEditable: false }, [
      card.words(place + side, CARD_LOOK.small, CARD_LOOK.muted, CARD_LOOK.keptSpaces),
      ...(href ? [createLinkFieldNode(card.schema, link, "")] : []),
      ...(card.readOnly
        ? []
        : [
            createIconButtonFieldNode(card.schema, {
              ...remove,
              commentIndex: index,
              className: CARD_LOOK.pushed,
            }),
          ]),
    ]),
    createMarkdownFieldNode(card.schema, { readOnly: true }, read("comment")),
  );
}

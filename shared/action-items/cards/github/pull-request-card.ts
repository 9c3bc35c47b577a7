/*
 * Defines the card that proposes a new pull request from a branch. Title and description are shown
 * for reading, changedLines sums up the files with a field for reviewers beside them, and the
 * footer offers a split button whose choice is mapped to creation_mode. comparisonLink adds a way
 * to see the changes before anything is created, provided the repository and both branches are
 * known.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createLinkFieldNode, createSplitButtonNode } from "@/shared/action-items/cards/nodes/buttons";
import { createMarkdownFieldNode } from "@/shared/action-items/cards/nodes/fields";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";
import { getActionText } from "@/shared/action-items/record/action-value";
import type { SplitButtonOption } from "@/shared/document/schema/action-items/button-nodes";
import { comparisonAddress } from "./github-address";

/**
 * Each value is one that creation_mode can take; "open" is also the one assumed when the action
 * names none.
 */
const WAYS: readonly SplitButtonOption[] = [
  {
    label: "Create pull request",
    description: "Ready to review and merge into the base branch with Korvel as the author.",
    value: "open",
  },
  {
    label: "Create draft pull request",
    description:
      "Not ready for review. Can be converted to a regular pull request later with Korvel as the author.",
    value: "draft",
  },
  {
    label: "Create manually",
    description: "Open GitHub to create the pull request yourself.",
    value: "manual",
  },
];

/** Asks to take over what stands on a branch. */
export const newPullRequestCard = defineCard({
  icon: "github",
  allowUndo: true,
  parts: (card) => {
    // Anything but exactly "draft" gets the plain name, including "manual" and a missing mode.
    const isDraft = card.value("creation_mode") === "draft";
    // The header's link rests on the result alone, so there is none before a pull request exists.
    return {
      header: {
        text: `Create ${isDraft ? "draft " : ""}PR in ${card.read("repo")}`,
        href: firstAddress(card.item.result?.url),
        linkTooltip: "View pull request",
      },
      fields: [
        card.words(card.read("pr_title"), CARD_LOOK.title),
        createMarkdownFieldNode(card.schema, { readOnly: true }, card.read("pr_description")),
        changedLines(card),
      ],
      footer: {
        submitNode: createSplitButtonNode(card.schema, {
          options: WAYS,
          mappedAttr: "creation_mode",
          currentValue: card.read("creation_mode") || "open",
          impliedValue: "open",
        }),
        secondaryActions: comparisonLink(card),
      },
    };
  },
});

function changedLines(card: CardFields): Node {
  const given = card.value("files_changed");
  // A missing value or one of another kind counts as no files, which shows "0 files changed," and
  // still builds the row.
  const files: readonly unknown[] = Array.isArray(given) ? given : [];
  const tooltip = files.map((file) => {
    // Object makes an entry such as null readable, so one bad entry doesn't stop the card from
    // being built.
    const read = (key: string) => getActionText(Object(file), key);
    // A file with 64 lines added and 12 deleted reads "tables.ts +64 -12", and each file gets a
    // line of its own in the tooltip.
    return `${read("filename")} +${read("lines_added")} -${read("lines_deleted")}`;
  });
  // The totals come from the action's own lines_added and lines_deleted, not from adding up the
  // files, and show as 0 when absent. Without files the joined tooltip is an empty string, which
  // becomes null.
  return createLayoutNode(
    card.schema,
    {
      className: CARD_LOOK.row,
      tooltip: tooltip.join("\n") || null,
      tooltipSide: "bottom",
      tooltipAlign: "start",
    },
    [
      card.words(`${files.length} file${files.length === 1 ? "" : "s"} changed,`, CARD_LOOK.small),
      card.words(`+${card.read("lines_added") || 0}`, CARD_LOOK.small, CARD_LOOK.gain),
      card.words(`-${card.read("lines_deleted") || 0}`, CARD_LOOK.small, CARD_LOOK.loss),
      card.multiSelect("reviewers", {
        list: "github/reviewers",
        parent: "repo",
        emptyLabel: "No requested reviewers",
        displayKey: "reviewers",
        tooltip: "Reviewers",
      }),
    ],
  );
}

function comparisonLink(card: CardFields): readonly Node[] {
  // comparisonAddress returns undefined as soon as one of the three is empty. The list is then
  // empty too, and the footer gets no "View diff" link.
  const href = comparisonAddress(card.read("repo"), card.read("base_branch"), card.read("head_branch"));
  const attributes = { href, variant: "outline", target: "_blank" } as const;
  return href ? [createLinkFieldNode(card.schema, attributes, "View diff")] : [];
}

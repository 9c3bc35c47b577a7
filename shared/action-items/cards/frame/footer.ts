/*
 * Builds the bottom line of a card as a single layout node that can't be edited. An item without a
 * result gets the buttons for deciding; one with a result gets a sentence on who decided, with a
 * link to the agent run and an Undo button where they apply. Settings on the item are combined
 * with the options of the card, and the `display_` texts of the item can replace the usual
 * wording.
 */
import type { Node, Schema } from "@tiptap/pm/model";
import type { ActionItem, ActionItemResult } from "@/api/types";
import { createButtonFieldNode, createLinkFieldNode } from "@/shared/action-items/cards/nodes/buttons";
import {
  createIconNode,
  createLayoutNode,
  createStaticTextNode,
} from "@/shared/action-items/cards/nodes/layout";
import { checkAddress } from "@/shared/address/check-address";
import { CARD_LOOK } from "./card-look";

export interface FooterOptions {
  readonly submitActionText?: string | undefined;
  readonly allowViewDiff?: boolean;
  readonly allowUndo: boolean;
  /** Stands in place of the submit button, such as a split button. */
  readonly submitNode?: Node;
  /**
   * Used only once the item has a result.
   */
  readonly agentRunResultHref?: string | null | undefined;
  /** Stand before the buttons that every card has. */
  readonly secondaryActions?: readonly Node[];
}

/** The last line of a card: what can be done with the item, or who decided on it and when. */
export function buildActionItemFooter(
  schema: Schema,
  item: ActionItem,
  options: FooterOptions,
): readonly Node[] {
  const content = item.result
    ? actedFooter(schema, item, item.result, options)
    : openFooter(schema, item, options);
  return [createLayoutNode(schema, { className: "zr_card_footer", contentEditable: false }, content)];
}

function openFooter(schema: Schema, item: ActionItem, options: FooterOptions): readonly Node[] {
  const { submitNode, submitActionText, secondaryActions = [] } = options;
  // Either side can turn the button on, and neither can turn it off for the other.
  const allowViewDiff = item.display_allow_view_diff || options.allowViewDiff;
  // The item's submit label beats the card's text, which beats the item's accept label. Empty
  // texts are skipped: with no submit label and a card text of "Update event", the button says
  // "Update event" even if an accept label is set.
  const submitText = item.display_submit_label || submitActionText || item.display_accept_label || "Accept";
  // A given `submitNode` replaces the accept button, and `submitText` then goes unused.
  return [
    ...secondaryActions,
    ...(allowViewDiff ? [createButtonFieldNode(schema, { action: "view-diff" }, "View diff")] : []),
    createButtonFieldNode(schema, { action: "reject", variant: "ghost" }, "Reject"),
    submitNode ?? createButtonFieldNode(schema, { action: "accept", variant: "primary" }, submitText),
  ];
}

function actedFooter(
  schema: Schema,
  item: ActionItem,
  result: ActionItemResult,
  { allowUndo, agentRunResultHref }: FooterOptions,
): readonly Node[] {
  // Stays falsy when `checkAddress` yields nothing for the address, and the link is then left out.
  const runAddress = agentRunResultHref && checkAddress(agentRunResultHref)?.href;
  // A rejection can be undone even on cards whose `allowUndo` is false, such as those for
  // deletion.
  const mayUndo = item.display_allow_undo || allowUndo || result.status === "rejected";
  // `CARD_LOOK.pushed` goes to the first button alone: to the link if there is one, otherwise to
  // Undo.
  return [
    actedBy(schema, item, result),
    ...(runAddress
      ? [
          createLinkFieldNode(
            schema,
            { href: runAddress, variant: "outline", className: CARD_LOOK.pushed },
            "Open Agent Run",
          ),
        ]
      : []),
    ...(mayUndo
      ? [
          createButtonFieldNode(
            schema,
            { action: "undo", className: runAddress ? "" : CARD_LOOK.pushed },
            "Undo",
          ),
        ]
      : []),
  ];
}

/**
 * Any status other than "accepted" reads as a rejection, while the icon's class carries the status
 * as it stands. `display_acted_by` replaces the whole sentence, not just the name. The space after
 * it separates it from the day, which is left out when `acted_at` is empty.
 */
function actedBy(schema: Schema, item: ActionItem, { status, user, acted_at }: ActionItemResult): Node {
  const isAccepted = status === "accepted";
  const sentence = `${isAccepted ? "Accepted" : "Rejected"} by ${user?.email || "Unknown user"}`;
  return createLayoutNode(schema, { className: "zr_card_acted_by" }, [
    createIconNode(schema, {
      src: isAccepted ? "IconCheckmark2Small" : "IconCrossSmall",
      className: `zr_card_acted_icon-${status}`,
    }),
    createStaticTextNode(schema, { className: "zr_card_actor" }, `${item.display_acted_by || sentence} `),
    ...(acted_at
      ? [createStaticTextNode(schema, { className: CARD_LOOK.muted }, `· ${formatDay(acted_at)}`)]
      : []),
  ]);
}

/**
 * Sets no time zone, so the zone of the running system decides which day a time near midnight
 * falls on.
 */
const day = new Intl.DateTimeFormat("en-US", { month: "short", day: "numeric", year: "numeric" });

/**
 * Formatting an invalid date would throw a RangeError, so a text that can't be parsed is shown
 * unchanged. In UTC, "2024-03-05T12:00:00Z" becomes "Mar 5, 2024".
 */
function formatDay(time: string): string {
  const date = new Date(time);
  return Number.isNaN(date.getTime()) ? time : day.format(date);
}

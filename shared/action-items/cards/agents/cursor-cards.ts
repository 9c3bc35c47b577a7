/*
 * Defines the cards that start a Cursor agent or send it a further prompt. Both share the heading
 * prefix and the link label, and both take the header's address from the result. The launch card
 * also has a repository choice and two checkboxes, which are built by a common helper that settles
 * their defaults.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createCheckboxFieldNode } from "@/shared/action-items/cards/nodes/fields";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";

const AGENT = "Cursor Agent";
const OPEN = "View agent run";

/** Tells an agent that works already what else to do. */
export const cursorFollowUpCard = defineCard({
  icon: "cursor",
  allowUndo: true,
  parts: (card) => ({
    header: {
      text: joinNames(AGENT, "Follow up"),
      href: firstAddress(card.item.result?.url),
      linkTooltip: OPEN,
    },
    fields: [card.markdown("prompt")],
    footer: { submitActionText: "Send follow-up" },
  }),
});

export const cursorLaunchCard = defineCard({
  icon: "cursor",
  allowUndo: true,
  // The defaults of the two options differ: a proposal that mentions neither shows the pull
  // request box ticked and the GitHub App box empty.
  parts: (card) => ({
    header: {
      text: joinNames(AGENT, "Launch"),
      href: firstAddress(card.item.result?.url),
      linkTooltip: OPEN,
    },
    fields: [
      card.row(
        card.select("repo", {
          list: "cursor/repos",
          emptyLabel: "Select a repository",
          tooltip: "Repository",
        }),
      ),
      card.markdown("prompt"),
      createLayoutNode(card.schema, { className: CARD_LOOK.column, contentEditable: false }, [
        launchOption(card, "auto_create_pr", "Automatically create PR", true),
        launchOption(card, "open_as_cursor_github_app", "Open as Cursor GitHub App", false),
      ]),
    ],
    footer: { submitActionText: "Launch in Cursor" },
  }),
});

/** The agent is told of each option, whether the proposal said something of it or not. */
function launchOption(card: CardFields, path: string, label: string, isUsual: boolean): Node {
  // The default steps in only for null or undefined, so a proposed false stays false even where
  // the default is true. Anything else that isn't exactly true, such as the text "true", leaves
  // the box empty.
  return createCheckboxFieldNode(card.schema, {
    mappedAttr: path,
    label,
    checked: (card.value(path) ?? isUsual) === true,
    isAlwaysSaid: true,
    readOnly: card.readOnly,
  });
}

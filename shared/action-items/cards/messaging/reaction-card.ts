/*
 * Describes the card that adds an emoji to a Slack message or removes it. The remove flag of the
 * action decides through isRemoval, which feeds both the title and the choice on the split button,
 * so the two agree when the card is built.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createSplitButtonNode } from "@/shared/action-items/cards/nodes/buttons";

/** Puts an emoji on a message, or takes it away again. */
export const slackReactionCard = defineCard({
  icon: "slack",
  allowUndo: true,
  parts: (card) => ({
    header: {
      text: card.item.title || whatHappens(card),
      href: firstAddress(card.item.result?.url, card.value("message.url"), card.value("channel.url")),
      linkTooltip: "Open in Slack",
    },
    fields: [card.text("reaction", { placeholder: "Emoji" })],
    footer: { submitNode: addOrRemove(card) },
  }),
});

/**
 * With the emoji tada in beta this gives “React with tada in #beta”. It is used only if the item
 * has no title of its own.
 */
function whatHappens(card: CardFields): string {
  const verb = isRemoval(card) ? "Remove" : "React with";
  return `${verb} ${card.read("reaction")} in #${card.read("channel.title")}`;
}

function addOrRemove(card: CardFields): Node {
  // Option values are texts, hence String(). The implied false stands for a missing flag, so an
  // untouched button writes nothing.
  return createSplitButtonNode(card.schema, {
    mappedAttr: "remove",
    currentValue: String(isRemoval(card)),
    impliedValue: false,
    options: [
      { label: "Add reaction", description: "Add the emoji reaction to the message.", value: "false" },
      {
        label: "Remove reaction",
        description: "Remove the emoji reaction from the message.",
        value: "true",
      },
    ],
  });
}

/**
 * Only a real true counts; a missing flag or the text “true” means adding.
 */
function isRemoval(card: CardFields): boolean {
  return card.value("remove") === true;
}

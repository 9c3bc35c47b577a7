import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

/** A change that can't be made any more, and why. Nobody decides on it. */
export const withdrawnCard = defineCard({
  icon: "korvel",
  allowUndo: true,
  parts: (card) => ({
    header: {
      text: card.read("original_action_title") || "Deprecated change proposal",
      href: firstAddress(card.item.result?.url),
    },
    fields: [card.text("reason", { className: CARD_LOOK.small, allowLineBreaks: true, readOnly: true })],
    footer: null,
  }),
});

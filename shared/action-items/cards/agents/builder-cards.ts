/*
 * Defines two cards for handing over building work, one for the workspace's coding agent and one
 * for Lovable. Each derives its header, fields and footer from the proposed action when the card
 * is built.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createLinkFieldNode } from "@/shared/action-items/cards/nodes/buttons";
import { valueText } from "@/shared/action-items/record/action-value";

/** Where Lovable starts from a link. */
const LOVABLE_LINKS = "https://lovable.dev/links";

/** Lets the workspace's own agent write code. */
export const codingAgentCard = defineCard({
  icon: "IconCode",
  allowUndo: true,
  // The header takes its address from the result alone, so there is none to offer before a result
  // has one.
  parts: (card) => ({
    header: {
      text: "Korvel Coding Agent",
      href: firstAddress(card.item.result?.url),
      linkTooltip: "View agent run",
    },
    fields: [
      card.row(
        card.multiSelect("repos", {
          list: "github/repos",
          emptyLabel: "No repositories",
          tooltip: "Repositories",
        }),
      ),
      card.markdown("task"),
    ],
    footer: { submitActionText: "Launch Agent" },
  }),
});

/** Hands a prompt to another service, which opens with it. There is nothing to take back. */
export const lovableBuildCard = defineCard({
  icon: "IconHeart",
  allowUndo: false,
  parts: (card) => {
    // The value comes from the proposal and may be missing or something other than a list; then no
    // picture links are added. Otherwise each entry becomes one link below the prompt, with the
    // address as its text as well.
    const pictures = card.value("image_urls");
    return {
      header: {
        text: "Build with Lovable",
        href: firstAddress(card.item.result?.url, LOVABLE_LINKS),
        linkTooltip: "Open in Lovable",
      },
      fields: [
        card.markdown("prompt"),
        ...(Array.isArray(pictures) ? pictures.map(valueText) : []).map((address) =>
          createLinkFieldNode(card.schema, { href: address, variant: "link" }, address),
        ),
      ],
      footer: { submitActionText: "Build with Lovable" },
    };
  },
});

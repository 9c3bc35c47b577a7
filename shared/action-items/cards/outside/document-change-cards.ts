/*
 * Describes the cards for changes to documents in other systems, one for Google Workspace and one
 * for MCP servers. They differ in how they name the system and where the header links to; the
 * instructions, the proposed text and the footer come from one shared function, so a change there
 * reaches both.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { outsideName } from "./outside-name";

/** A change in a document of Google Workspace, which an agent makes there. */
export const googleWorkspaceChangeCard = defineCard({
  icon: "google_drive",
  allowUndo: true,
  parts: (card) => {
    // An empty name falls back as well as a missing one, and the result is used in both the header
    // and the tooltip.
    const system = card.read("system_name") || "Google Workspace";
    return {
      header: {
        text: joinNames(system, card.read("ref_label")),
        href: firstAddress(card.item.result?.url, card.value("ref"), card.value("system_url")),
        linkTooltip: `Open in ${system}`,
      },
      ...instructionsAndText(card),
    };
  },
});

/** The same in a document that an MCP server leads to. */
export const mcpChangeCard = defineCard({
  icon: "IconToolbox",
  allowUndo: true,
  parts: (card) => {
    // Unlike `outsideName`, this has no "MCP" to fall back on. Without any name the header says
    // "MCP Agent" while the tooltip is a plain "Open".
    const system = card.read("mcp_server_name") || card.item.target_system;
    return {
      header: {
        text: joinNames(`${outsideName(card)} Agent`, card.read("ref_label")),
        href: firstAddress(card.item.result?.url, card.value("ref")),
        linkTooltip: system ? `Open in ${system}` : "Open",
      },
      ...instructionsAndText(card),
    };
  },
});

function instructionsAndText(card: CardFields) {
  // Comparing needs both texts. With `diff_to` alone the proposed text is still shown, but the
  // button to view the differences is left out.
  return {
    fields: [
      card.words("Agent Instructions:", CARD_LOOK.strong),
      card.markdown("instructions"),
      card.markdown("diff_to", CARD_LOOK.tinted),
    ],
    footer: {
      submitActionText: "Accept",
      allowViewDiff: Boolean(card.read("diff_from") && card.read("diff_to")),
    },
  };
}

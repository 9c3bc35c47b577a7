/*
 * Describes three cards that change a mailbox without sending anything: a new Gmail label, other
 * labels on a message, and a move to another Outlook folder. All can be undone. The last two share
 * messageHeader for title and link and messageBox to show which message is meant, and below that
 * they offer the fields that can be changed.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";
import { labelledRow, messageBox } from "./mail-rows";

export const newGmailLabelCard = defineCard({
  icon: "gmail",
  allowUndo: true,
  // The item's own title goes first; an empty one counts as none.
  parts: (card) => ({
    header: { text: card.item.display_title || "Create Gmail label" },
    fields: [card.title("name", "Name")],
    footer: { submitActionText: "Create label" },
  }),
});

/** Puts labels on a message and takes others off. */
export const gmailLabelsCard = defineCard({
  icon: "gmail",
  allowUndo: true,
  // What goes and what comes are two lists in the action, remove_labels and add_labels, so each
  // row writes to its own path.
  parts: (card) => ({
    header: messageHeader(card, "Update Gmail labels"),
    fields: [
      messageBox(card),
      labelledRow(card, "− Remove", labels(card, "remove_labels", "Remove labels"), CARD_LOOK.loss),
      labelledRow(card, "+ Add", labels(card, "add_labels", "Add labels"), CARD_LOOK.gain),
    ],
    footer: { submitActionText: "Update labels" },
  }),
});

/**
 * Both rows choose from the same list; the words serve as the empty label and as the tooltip.
 */
function labels(card: CardFields, path: string, words: string) {
  return card.multiSelect(path, { list: "gmail/labels", emptyLabel: words, tooltip: words });
}

/** The card of a change that moves a letter to another folder. */
export const outlookMoveCard = defineCard({
  icon: "outlook",
  allowUndo: true,
  // The old folder is only shown, the new one can be chosen. The paths for label, url and parent
  // name places in the action, but reference is a value: the id that was proposed, or null,
  // against which another choice stands out.
  parts: (card) => ({
    header: messageHeader(card, "Move Outlook Mail message"),
    fields: [
      messageBox(card),
      createLayoutNode(card.schema, { className: looks(CARD_LOOK.row, CARD_LOOK.atBottom) }, [
        card.box(
          CARD_LOOK.labelled,
          folderLabel(card, "From"),
          card.words(card.read("original_folder.title") || "Unknown folder"),
        ),
        card.words("→", CARD_LOOK.muted),
        card.box(
          CARD_LOOK.labelled,
          folderLabel(card, "To"),
          card.selectThing("destination_folder", {
            list: "outlook_mail/folders",
            label: "title",
            url: "destination_folder.url",
            parent: "message.id",
            emptyLabel: "Select folder",
            tooltip: "Destination folder",
            reference: card.value("destination_folder.id") ?? null,
          }),
        ),
      ]),
    ],
    footer: { submitActionText: "Move" },
  }),
});

function folderLabel(card: CardFields, text: string) {
  return card.words(text, CARD_LOOK.small, CARD_LOOK.muted, CARD_LOOK.capitals);
}

function messageHeader(card: CardFields, text: string) {
  const { display_title, result } = card.item;
  // Serves as the link when the result has no address. The tooltip depends on it alone, so it is
  // left out for a message without an address.
  const address = card.value("message.url");
  return {
    text: display_title || text,
    href: firstAddress(result?.url, address),
    linkTooltip: address ? "View message" : undefined,
  };
}

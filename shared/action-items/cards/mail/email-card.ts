/*
 * Describes the card of an email, which is sent through a mailbox or only written down. The
 * action's type decides: mailboxIcon looks it up, and the icon, undo, header, body field and
 * footer all follow from whether it finds something. The three recipient rows come from one
 * helper, so they differ in path and words alone.
 */
import type { Node } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createButtonFieldNode } from "@/shared/action-items/cards/nodes/buttons";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";
import { labelledRow } from "./mail-rows";

/** The mailboxes that can send a mail, with their icons. What goes to none of them is only written down. */
const MAILBOX_ICONS: Readonly<Record<string, string>> = {
  gmail_message: "gmail",
  outlook_mail_message: "outlook",
};

/** Sends a mail, answers one or leaves one as a draft. */
export const emailCard = defineCard({
  // A type without a mailbox, such as email_draft, gets the general mail icon.
  icon: (item) => mailboxIcon(item) ?? "IconEmail2",
  // What was sent has arrived.
  allowUndo: (item) => !mailboxIcon(item) || item.action.draft === true,
  parts: (card) => {
    // For gmail_message this is true: the body is formatted text and the button says “Send”. For
    // email_draft it is false: the body is plain text with line breaks, the header has no link and
    // the button says “Create draft”.
    const canSend = Boolean(mailboxIcon(card.item));
    // The field for attachments is added for gmail_message alone; an Outlook mail can be sent too,
    // but its card has no place for files.
    return {
      header: canSend
        ? {
            text: card.value("reply_to_message") ? "Reply to email" : "Send email",
            href: firstAddress(card.item.result?.url, card.value("reply_to_message.url")),
          }
        : { text: "Draft email" },
      fields: [
        recipients(card, "to", "To", { emptyLabel: "Select recipients", tooltip: "To" }),
        recipients(card, "cc", "CC", { emptyLabel: "Select CC recipients", tooltip: "CC recipients" }),
        recipients(card, "bcc", "BCC", { emptyLabel: "Select BCC recipients", tooltip: "BCC recipients" }),
        labelledRow(
          card,
          "Subject",
          card.text("subject", { className: CARD_LOOK.filling }),
          CARD_LOOK.muted,
          "zr_focus_next_text_node",
        ),
        createLayoutNode(card.schema, { className: CARD_LOOK.divider }, []),
        canSend ? card.markdown("body") : card.text("body", { allowLineBreaks: true }),
        ...(card.item.action.type === "gmail_message" ? [card.files("files", "file_ids")] : []),
      ],
      footer: canSend
        ? { submitActionText: "Send", secondaryActions: [draftButton(card)] }
        : { submitActionText: "Create draft" },
    };
  },
});

/**
 * Takes the whole item, so that it serves the icon and undo, which get the item, as well as parts,
 * which has it as card.item.
 */
function mailboxIcon({ action: { type } }: ActionItem): string | undefined {
  // The type is a free text. Without the check for an own key, a type like “constructor” would
  // find what all objects inherit and count as a mailbox.
  return Object.hasOwn(MAILBOX_ICONS, type) ? MAILBOX_ICONS[type] : undefined;
}

function recipients(
  card: CardFields,
  path: string,
  label: string,
  words: { readonly emptyLabel: string; readonly tooltip: string },
): Node {
  // With takesOthers, an address that is not in the list can be entered as well.
  const field = card.multiSelect(path, { list: "korvel/emails", takesOthers: true, ...words });
  return labelledRow(card, label, field, CARD_LOOK.muted);
}

/**
 * Stands only beside “Send”: a card without a mailbox already makes a draft with its main button.
 */
function draftButton({ schema }: CardFields): Node {
  return createButtonFieldNode(schema, { action: "draft", className: CARD_LOOK.leading }, "Open as draft");
}

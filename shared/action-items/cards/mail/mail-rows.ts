/*
 * Builds the rows that several mail cards share, a field with its label and a box about one
 * message. Texts come from the action through CardFields, and a missing sender or preview leaves
 * its line out.
 */
import type { Node } from "@tiptap/pm/model";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";

const MESSAGE = "message";

/** A field with its name before it. */
export function labelledRow(card: CardFields, label: string, field: Node, ...look: readonly string[]): Node {
  // The extra looks go to the label alone; the field comes with its own.
  return card.row(card.words(label, CARD_LOOK.small, CARD_LOOK.rowLabel, ...look), field);
}

/** The message that a change of the mailbox is about: its subject, who sent it and how it begins. */
export function messageBox(card: CardFields): Node {
  const sender = senderOf(card.read(`${MESSAGE}.from_name`), card.read(`${MESSAGE}.from_address`));
  const preview = card.read(`${MESSAGE}.body_preview`);
  // The subject line is there in any case, unlike the two after it.
  return card.box(
    looks(CARD_LOOK.bordered, CARD_LOOK.small),
    line(card, "Subject:", card.read(`${MESSAGE}.title`), CARD_LOOK.strong),
    ...(sender ? [line(card, "From:", sender)] : []),
    ...(preview ? [card.words(preview, CARD_LOOK.muted, CARD_LOOK.twoLines)] : []),
  );
}

function line(card: CardFields, label: string, text: string, ...look: readonly string[]): Node {
  // Label and text are two separate texts, and the label ends with a space that keeps them apart.
  return createLayoutNode(card.schema, { className: CARD_LOOK.running }, [
    card.words(`${label} `, CARD_LOOK.muted),
    card.words(text, ...look),
  ]);
}

/**
 * Gives “Marta <address>” for both, the one that is known otherwise, and an empty text for
 * neither, which messageBox takes as no sender.
 */
function senderOf(name: string, address: string): string {
  return name && address ? `${name} <${address}>` : name || address;
}

import type { Node } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { actionItemsSchema } from "@/shared/document/schema/document-schema";

/** The card of a proposed change. It fails where a document couldn't hold it. */
export function buildTestCard(action: ActionItem["action"], more: Partial<ActionItem> = {}): Node {
  const card = buildActionItemNode(actionItemsSchema, { id: "one", action, ...more });
  card.check();
  return card;
}

/** All nodes of a type in a card, such as "zr_button". */
export function cardParts(card: Node, type: string): readonly Node[] {
  const parts: Node[] = [];
  card.descendants((node) => void (node.type.name === type && parts.push(node)));
  return parts;
}

/** The texts that the card itself says. The first one is its name. */
export function cardTexts(card: Node): readonly string[] {
  return cardParts(card, "zr_card_text").map(({ textContent }) => textContent);
}

/** Where the link beside its name leads, and what its buttons say. */
export function cardFrame(card: Node) {
  const [link] = cardParts(card, "zr_link");
  const buttons = cardParts(card, "zr_button").map(({ attrs }) => attrs.label);
  return { name: cardTexts(card)[0], link: link?.attrs.href, buttons };
}

/** What the field for a value of the action is made of. */
export function fieldFor(card: Node, path: string): Node["attrs"] | undefined {
  let found: Node | undefined;
  card.descendants((node) => {
    if (node.attrs.mappedAttr === path) found = node;
  });
  return found?.attrs;
}

/** The card after somebody changed that field. */
export function changeField(card: Node, path: string, changes: object): Node {
  if (card.isText) return card;
  const attributes = card.attrs.mappedAttr === path ? { ...card.attrs, ...changes } : card.attrs;
  return card.type.create(
    attributes,
    card.children.map((part) => changeField(part, path, changes)),
  );
}

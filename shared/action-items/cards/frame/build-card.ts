import type { Node, Schema } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";
import { type ActionItemCardDescriptor, allowsUndo, cardIconOf } from "./card-descriptor";
import { buildActionItemFooter, type FooterOptions } from "./footer";
import { buildActionItemHeader, type HeaderOptions } from "./header";

export interface CardParts {
  readonly header: Omit<HeaderOptions, "iconSrc" | "allowUndo">;
  readonly fields: readonly Node[];
  /** Null for a card on which nobody decides. */
  readonly footer: Omit<FooterOptions, "allowUndo"> | null;
}

/** Puts the parts of a card together. Icon and undo are those of its descriptor. */
export function buildCard(
  schema: Schema,
  descriptor: ActionItemCardDescriptor,
  item: ActionItem,
  { header, fields, footer }: CardParts,
): Node {
  const allowUndo = allowsUndo(descriptor, item);
  const iconSrc = cardIconOf(descriptor, item);
  return createLayoutNode(schema, { className: "zr_card" }, [
    createLayoutNode(schema, { className: "zr_main_content" }, [
      buildActionItemHeader(schema, item, { ...header, iconSrc, allowUndo }),
      ...fields,
    ]),
    ...(footer ? buildActionItemFooter(schema, item, { ...footer, allowUndo }) : []),
  ]);
}

/** The first of these values that is an address. */
export function firstAddress(...addresses: readonly unknown[]): string | undefined {
  return addresses.find((address) => typeof address === "string" && address !== "") as string | undefined;
}

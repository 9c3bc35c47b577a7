import type { Node } from "@tiptap/pm/model";

/** Carries the card under the pointer, or null. */
export const actionItemHoverMeta = "actionItemHover";

/** What the menus beside cards read. */
export interface HoverStorage {
  currentHoveredActionItemNode: Node | null;
  /** The card in whose floating menu the pointer is. */
  currentHoveredActionItemFloatingMenuNode: Node | null;
}

import type { Node, Schema } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import type { ActionItem } from "@/api/types";

/** An outside system's key, such as "linear", or a name of the icon set, such as "IconEmail2". */
export type CardIcon = string;

/** The card of an action type: its icon, its fields, and how it answers edits. */
export interface ActionItemCardDescriptor {
  readonly icon: CardIcon | ((item: ActionItem) => CardIcon);
  /** Whether an accepted item may be taken back. */
  readonly allowUndo: boolean | ((item: ActionItem) => boolean);
  readonly builder: CardBuilder;
  /** Answers somebody's edit of the card, for example by keeping dependent fields in step. */
  readonly actionItemChangeHandler?: ActionItemChangeHandler;
}

/**
 * Lays out the card of an item: one box with the main content and the footer (`buildCard`). Cards are built without a
 * page too, so a builder sees the schema only. With `readOnly` nothing in the card can be changed.
 */
type CardBuilder = (
  schema: Schema,
  attributes: { readonly actionItem: ActionItem; readonly actionItemId: string },
  action: ActionItem["action"],
  readOnly: boolean,
) => Node;

type ActionItemChangeHandler = (change: ActionItemChange) => Transaction;

interface ActionItemChange {
  /** Takes the handler's steps, and is what it gives back. */
  readonly transaction: Transaction;
  readonly actionType: string;
  readonly oldActionItem: ActionItem;
  readonly newActionItem: ActionItem;
  readonly oldAction: ActionItem["action"];
  readonly newAction: ActionItem["action"];
  readonly oldActionItemNode: Node;
  readonly newActionItemNode: Node;
  readonly oldActionItemPos: number;
  readonly newActionItemPos: number;
}

export function cardIconOf({ icon }: ActionItemCardDescriptor, item: ActionItem): CardIcon {
  return typeof icon === "function" ? icon(item) : icon;
}

export function allowsUndo({ allowUndo }: ActionItemCardDescriptor, item: ActionItem): boolean {
  return typeof allowUndo === "function" ? allowUndo(item) : allowUndo;
}

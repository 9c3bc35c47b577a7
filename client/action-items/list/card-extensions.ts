import type { Extensions } from "@tiptap/core";
import type { HandleAction } from "@/client/action-items/fields/buttons/button-views";
import { createFieldExtensions } from "@/client/action-items/fields/field-extensions";
import { actionItemCard } from "@/client/action-items/node/action-item-card";
import { cardMarkdown } from "@/client/action-items/node/card-markdown";
import { inlineActionItemCard } from "@/client/action-items/node/inline-action-item-card";

interface CardExtensionsOptions {
  /** Does what the buttons of a card ask for. */
  readonly handleAction: HandleAction;
  readonly use24h?: boolean;
  /** The only item that is drawn, of a document that may hold many. */
  readonly inlineActionItemId?: string | undefined;
}

/** All that an editor needs to show proposed changes as cards. */
export function createCardExtensions({ inlineActionItemId, ...options }: CardExtensionsOptions): Extensions {
  const card = inlineActionItemId ? inlineActionItemCard(inlineActionItemId) : actionItemCard;
  return [card, cardMarkdown, ...createFieldExtensions(options)];
}

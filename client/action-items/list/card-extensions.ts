import type { Extensions } from "@tiptap/core";
import type { HandleAction } from "@/client/action-items/fields/buttons/button-views";
import { createFieldExtensions } from "@/client/action-items/fields/field-extensions";
import { actionItemCard } from "@/client/action-items/node/action-item-card";
import { cardMarkdown } from "@/client/action-items/node/card-markdown";

interface CardExtensionsOptions {
  /** Does what the buttons of a card ask for. */
  readonly handleAction: HandleAction;
  readonly use24h?: boolean;
}

/** All that an editor needs to show proposed changes as cards. */
export function createCardExtensions(options: CardExtensionsOptions): Extensions {
  return [actionItemCard, cardMarkdown, ...createFieldExtensions(options)];
}

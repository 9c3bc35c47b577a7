/*
 * Builds the top row of a card from an item and a few options. A fold trigger with chevron, icon
 * and status mark comes first, then the name, and after these a link and an undo button where they
 * apply. The link depends on checkAddress accepting the address, the undo button on mayUndo
 * weighing the item's status against the option. Both are left out of the child list entirely when
 * they don't apply, so no empty nodes stand in for them.
 */
import type { Node, Schema } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { createButtonFieldNode, createLinkFieldNode } from "@/shared/action-items/cards/nodes/buttons";
import {
  createIconNode,
  createLayoutNode,
  createStaticTextNode,
} from "@/shared/action-items/cards/nodes/layout";
import { checkAddress } from "@/shared/address/check-address";
import type { CardIcon } from "./card-descriptor";
import { looks } from "./card-look";

export interface HeaderOptions {
  readonly text: string;
  readonly iconSrc: CardIcon;
  /** Leads to what the item makes or changes. */
  readonly href?: string | null | undefined;
  readonly linkTooltip?: string | undefined;
  /**
   * Counts for accepted items alone; mayUndo decides about open and rejected ones without it.
   */
  readonly allowUndo: boolean;
  readonly className?: string;
  readonly iconClassName?: string;
}

/** The first line of a card: what it is and how it stands. A press on the icon folds the card. */
export function buildActionItemHeader(schema: Schema, item: ActionItem, options: HeaderOptions): Node {
  const { text, iconSrc, href, linkTooltip = null, className, iconClassName } = options;
  // A missing or empty href skips the check, and a refused one gives undefined. Either way address
  // is falsy and the link is dropped, while an accepted one is used in the form checkAddress
  // returns, not as it was passed in.
  const address = href && checkAddress(href)?.href;
  return createLayoutNode(
    schema,
    { className: looks("zr_action_item_header", className), contentEditable: false },
    [
      createLayoutNode(
        schema,
        {
          className: "collapse-trigger",
          contentEditable: false,
          tooltip: foldTooltip(item.is_collapsed === true),
        },
        [
          createIconNode(schema, { src: "IconChevronDownSmall", className: "zr_card_chevron" }),
          createIconNode(schema, { src: iconSrc, className: looks("zr_card_icon", iconClassName) }),
          createLayoutNode(
            schema,
            { className: `zr_card_status zr_card_status-${item.result?.status ?? "open"}` },
            [],
          ),
        ],
      ),
      createStaticTextNode(schema, { className: "zr_card_name" }, text),
      ...(address
        ? [
            createLinkFieldNode(
              schema,
              { href: address, variant: "link", iconSrc: "IconArrowUpRight", tooltip: linkTooltip },
              "",
            ),
          ]
        : []),
      ...(mayUndo(item, options.allowUndo)
        ? [
            createButtonFieldNode(
              schema,
              { action: "undo", size: "xs", iconSrc: "IconArrowUndoUp", className: "zr_card_header_undo" },
              "Undo",
            ),
          ]
        : []),
    ],
  );
}

/** Whether a rejected item can be taken up again: all but changes that nobody can make any more. */
function mayUndo({ result, action, display_allow_undo }: ActionItem, allowUndo: boolean): boolean {
  // The item's own flag can grant an undo that the option denies, but a false flag doesn't take
  // away one that the option allows.
  if (result?.status === "accepted") return display_allow_undo === true || allowUndo;
  // An item without a result fails this comparison, so an open card has no undo button in its
  // header.
  return result?.status === "rejected" && action.type !== "deprecated_redacted";
}

export function foldTooltip(isCollapsed: boolean): string {
  return isCollapsed ? "Expand" : "Collapse";
}

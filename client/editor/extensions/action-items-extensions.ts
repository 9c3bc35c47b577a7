/*
 * Puts together the extension list for an editor whose top node is `actionItemsDocument`. The
 * shared base comes first, with the parts that don't fit switched off, then the document node, the
 * Markdown layer, older card nodes, the cards themselves, pictures, and the helpers for finding,
 * selecting and keys. Order counts: among entries of one priority, later ones get keys first.
 */
import type { Extensions } from "@tiptap/core";
import { imageContextMenu } from "@/client/editor/blocks/images/image-context-menu";
import { selectAllInNode } from "@/client/editor/clipboard/select-all-in-node";
import { findInCanvas } from "@/client/editor/find/find-in-canvas";
import type { MarkdownEngine } from "@/shared/document/markdown/engines";
import { markdownLayer } from "@/shared/document/markdown/markdown-layer";
import { actionItem, actionItemsDocument } from "@/shared/document/schema/action-items/action-item";
import { cardNodes } from "@/shared/document/schema/action-items/card-nodes";
import { oldCardNodes } from "@/shared/document/schema/action-items/old-cards";
import { customCssClassMark } from "@/shared/document/schema/card-text-style";
import { image, imageUploadPlaceholder } from "@/shared/document/schema/images";
import { type BaseExtensionsOptions, createBaseExtensions } from "./base-extensions";
import { blurOnEscape } from "./blur-on-escape";
import { type DeprecatedActionItemOptions, deprecatedActionItemBlock } from "./deprecated-action-item";
import { keyDownAnalytics } from "./key-down-analytics";

/**
 * Only these two switches of the base are left to the caller; the others are fixed below.
 */
export interface ActionItemsEditorExtensionsOptions
  extends Pick<BaseExtensionsOptions, "disableUndoRedo" | "allowTableHeaderCells"> {
  readonly markdownEngine?: MarkdownEngine;
  /**
   * Left out, it becomes `{}`, and the block keeps its own defaults.
   */
  readonly deprecatedActionItemBlockOptions?: DeprecatedActionItemOptions;
  /** The nodes of cards with their views, keys and menus. Without them cards are there, but show next to nothing. */
  readonly cardExtensions?: Extensions;
}

/** The editor of a canvas's action items: cards one below the other, and nothing else between them. */
export function createActionItemsEditorExtensions({
  markdownEngine = "legacy",
  disableUndoRedo = false,
  allowTableHeaderCells = false,
  deprecatedActionItemBlockOptions = {},
  cardExtensions = [actionItem, ...cardNodes],
}: ActionItemsEditorExtensionsOptions = {}): Extensions {
  // `disableDocument` and `actionItemsDocument` belong together: a schema has one top node, and
  // the base would otherwise bring StarterKit's. A list passed as `cardExtensions` replaces the
  // default whole, so it has to bring the action item and card nodes itself.
  return [
    ...createBaseExtensions({
      disableTrailingNode: true,
      disableGapcursor: true,
      disableDocument: true,
      disableUndoRedo,
      allowTableHeaderCells,
    }),
    actionItemsDocument,
    markdownLayer.configure({ engine: markdownEngine }),
    customCssClassMark,
    ...oldCardNodes,
    deprecatedActionItemBlock.configure(deprecatedActionItemBlockOptions),
    ...cardExtensions,
    image,
    imageContextMenu,
    imageUploadPlaceholder,
    findInCanvas,
    selectAllInNode,
    keyDownAnalytics,
    blurOnEscape,
  ];
}

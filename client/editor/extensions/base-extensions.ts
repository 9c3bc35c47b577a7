import type { Extensions } from "@tiptap/core";
import { Dropcursor, Focus } from "@tiptap/extensions";
import { StarterKit } from "@tiptap/starter-kit";
import { codeBlocks } from "@/client/editor/blocks/code/code-blocks";
import { codeIndentation } from "@/client/editor/blocks/code/code-indentation";
import { tableOfContentsBlock } from "@/client/editor/blocks/contents/table-of-contents-block";
import { joinAdjacentLists } from "@/client/editor/blocks/lists/join-adjacent-lists";
import { listsOfSelection } from "@/client/editor/blocks/lists/lists-of-selection";
import { pastedLists } from "@/client/editor/blocks/lists/pasted-lists";
import { tasks } from "@/client/editor/blocks/lists/tasks";
import { figureQuotes } from "@/client/editor/blocks/quotes/figure-quotes";
import { slashCommand } from "@/client/editor/blocks/slash-commands/slash-command";
import { tableEntries } from "@/client/editor/blocks/tables/tables";
import { toggles } from "@/client/editor/blocks/toggles/toggles";
import { typedLink } from "@/client/editor/links/automatic-links";
import { highlight, keptTextStyles, textAlign } from "@/shared/document/schema/document-schema";
import { figcaption, quote, quoteCaption } from "@/shared/document/schema/figure-quote";
import { code, starterKitOptions } from "@/shared/document/schema/starter-kit";
import { arrows, bidirectionalArrow } from "./arrows";
import { lastLine } from "./last-line";
import { lengthLimit } from "./length-limit";
import { redoKeys } from "./redo-keys";
import { tableOfContents } from "./table-of-contents";

/** Dots and numbers stand where the list's language begins its lines. */
const EITHER_SIDE = { dir: "auto" };

export interface BaseExtensionsOptions {
  /** The caller brings a top node of its own. */
  readonly disableDocument?: boolean;
  readonly disableTrailingNode?: boolean;
  readonly disableGapcursor?: boolean;
  readonly disableUndoRedo?: boolean;
  /** The caller brings a link mark of its own. */
  readonly disableLink?: boolean;
  /** Without them, header cells are read as ordinary ones. */
  readonly allowTableHeaderCells?: boolean;
}

/**
 * The extensions of every canvas editor. Among entries of one priority, the keys of a later one are asked first. What
 * an entry stores in documents stands in the schema's folder; here it may get views and keys.
 */
export function createBaseExtensions(options: BaseExtensionsOptions = {}): Extensions {
  return [
    ...tasks,
    codeBlocks,
    codeIndentation,
    code,
    StarterKit.configure({
      ...starterKitOptions,
      bulletList: { HTMLAttributes: EITHER_SIDE },
      orderedList: { HTMLAttributes: EITHER_SIDE },
      ...(options.disableDocument && { document: false }),
      trailingNode: false,
      ...(options.disableGapcursor && { gapcursor: false }),
      ...(options.disableUndoRedo && { undoRedo: false }),
    }),
    ...(options.disableTrailingNode ? [] : [lastLine]),
    ...(options.disableLink ? [] : [typedLink]),
    joinAdjacentLists,
    listsOfSelection,
    pastedLists,
    ...toggles,
    highlight,
    lengthLimit,
    redoKeys,
    tableOfContents,
    tableOfContentsBlock,
    textAlign,
    ...keptTextStyles,
    ...tableEntries(options.allowTableHeaderCells ?? false),
    arrows,
    bidirectionalArrow,
    slashCommand,
    Focus.configure({ mode: "deepest" }),
    figcaption,
    figureQuotes,
    quote,
    quoteCaption,
    Dropcursor.configure({ width: 2, color: "currentColor", class: "border-black" }),
  ];
}

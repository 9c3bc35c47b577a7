import { diffArrays } from "diff";
import type { DiffMark } from "@/client/things/publication/diff/diff-marker";
import { type MarkdownBlock, splitMarkdownBlocks } from "./markdown-blocks";

/** A block as one side shows it. */
export interface DiffBlockItem {
  readonly content: string;
  readonly marker: DiffMark | undefined;
  /** With the addresses that its links refer to; nothing for a block that holds such addresses, which is shown as written. */
  readonly markdown: string | undefined;
  /** With which number an ordered list begins that holds this item alone. */
  readonly listStart: number | undefined;
}

export interface BlockDiff {
  readonly previous: readonly DiffBlockItem[];
  readonly proposed: readonly DiffBlockItem[];
}

const ITEM_NUMBER = /^\s*\d+[.)]\s+/;

/** Compares two texts block by block. What both have stands on both sides, each side in its own order. */
export function diffMarkdownBlocks(
  previousText: string | null | undefined,
  proposedText: string | null | undefined,
): BlockDiff {
  const previous = createSide(previousText);
  const proposed = createSide(proposedText);
  for (const { value, added, removed } of diffArrays(previous.keys, proposed.keys)) {
    for (const _ of value) {
      if (removed) previous.emit("removed");
      else if (added) proposed.emit("added");
      else {
        const isChanged = isRenumbered(previous.next(), proposed.next());
        previous.emit(isChanged ? "removed" : undefined);
        proposed.emit(isChanged ? "added" : undefined);
      }
    }
  }
  return { previous: previous.items, proposed: proposed.items };
}

function createSide(text: string | null | undefined) {
  const blocks = splitMarkdownBlocks(text);
  const definitions = blocks.flatMap(({ linkDefinitions }) => linkDefinitions);
  const items: DiffBlockItem[] = [];
  const next = () => blocks[items.length];
  return {
    items,
    keys: blocks.map(comparisonKey),
    next,
    emit(marker: DiffMark | undefined) {
      const block = next();
      if (!block) return;
      const { source, hasDefinition, listItem } = block;
      const markdown = hasDefinition ? undefined : [source, ...definitions].join("\n\n");
      items.push({ content: source, marker, markdown, listStart: listItem?.number });
    },
  };
}

/** An item is the same one when others were written before it, and its number has changed with them. */
function comparisonKey({ source, listItem }: MarkdownBlock): string {
  return listItem ? `1. ${source.replace(ITEM_NUMBER, "")}` : source;
}

/** Somebody lets the list begin with another number. */
function isRenumbered(previous: MarkdownBlock | undefined, proposed: MarkdownBlock | undefined): boolean {
  const [before, after] = [previous?.listItem, proposed?.listItem];
  return Boolean(before?.isFirst && after?.isFirst) && before?.number !== after?.number;
}

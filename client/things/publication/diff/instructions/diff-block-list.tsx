/*
 * Draws instructions either as one side of a comparison, block by block, or as a single piece of
 * Markdown. In a comparison each block is rendered by itself inside its marker, and a small plugin
 * gives ordered items their number. Either way, empty instructions end in the same placeholder.
 */
import { GrowingRows } from "@/client/kit/lists/growing-rows";
import { Markdown } from "@/client/kit/markdown/markdown";
import { DiffMarker } from "@/client/things/publication/diff/diff-marker";
import type { DiffBlockItem } from "./diff-markdown-blocks";

/** One side of compared instructions. */
export function DiffBlockList({ blocks }: { readonly blocks: readonly DiffBlockItem[] }) {
  if (blocks.length === 0) return <NoInstructions />;
  return (
    <div className="flex flex-col gap-2">
      {/* Long instructions would hold up the window for seconds if they were drawn as a whole. */}
      <GrowingRows rows={blocks} search="">
        {(block, index) => <DiffBlock key={`${block.marker ?? "unchanged"} ${index}`} {...block} />}
      </GrowingRows>
    </div>
  );
}

/**
 * A block without Markdown holds definitions, which rendering would swallow, so its source is
 * shown as written.
 */
function DiffBlock({ content, marker, markdown, listStart }: DiffBlockItem) {
  return (
    <DiffMarker marker={marker} block>
      {markdown === undefined ? (
        <pre className="whitespace-pre-wrap font-mono text-xs">{content}</pre>
      ) : (
        <div className="prose prose-sm">
          <Markdown remarkPlugins={listStart === undefined ? [] : [[remarkListStart, listStart]]}>
            {markdown}
          </Markdown>
        </div>
      )}
    </DiffMarker>
  );
}

interface ListTree {
  readonly children: { readonly type: string; start?: number | null }[];
}

/** Lets the list begin with the number that its item has among the others. */
function remarkListStart(start: number) {
  return ({ children }: ListTree) => {
    // The number in the source isn't enough: in "1. a" followed by "1. b" the second item is
    // written with 1 but has to show 2. Only the top level is searched, so lists nested in the
    // item keep their own start.
    const list = children.find(({ type }) => type === "list");
    if (list) list.start = start;
  };
}

export function InstructionsMarkdown({ content }: { readonly content: string | null | undefined }) {
  // Null, undefined and an empty text all count as no instructions.
  if (!content) return <NoInstructions />;
  return (
    <div className="prose prose-sm">
      <Markdown>{content}</Markdown>
    </div>
  );
}

function NoInstructions() {
  return <p className="text-secondary-foreground">No instructions</p>;
}

import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { type ComparedLine, type ComparedPair, compareTexts } from "./compare-texts";
import { foldUnchanged } from "./fold-unchanged";

/** Lines out of sight are laid out when they come near: so many at once. */
const LINES_A_BLOCK = 50;

interface SideBySideDiffProps {
  readonly before: string;
  readonly after: string;
  /** Folds away what is far from every change. */
  readonly showOnlyDiff?: boolean | undefined;
}

/** Two versions of a text beside each other, in a narrow window below each other, line by line. */
export function SideBySideDiff({ before, after, showOnlyDiff = false }: SideBySideDiffProps) {
  const lines = compareTexts(before, after);
  const sections = showOnlyDiff ? foldUnchanged(lines) : [{ start: 0, lines, isFolded: false }];
  const [unfolded, setUnfolded] = useState<readonly number[]>([]);
  return (
    <div
      tabIndex={-1}
      className={cn(
        "relative rounded-lg border border-border py-1.5 text-sm leading-6 outline-none",
        "md:before:absolute md:before:inset-y-0 md:before:left-1/2 md:before:border-border md:before:border-l md:before:border-dashed",
      )}
    >
      {sections.map(({ start, lines, isFolded }) =>
        isFolded && !unfolded.includes(start) ? (
          <Button
            key={start}
            variant="ghost"
            size="xs"
            className="relative my-1 w-full rounded-none bg-accent text-muted-foreground"
            onClick={({ currentTarget }) => {
              // The button goes, and the keys stay where it was.
              currentTarget.parentElement?.focus({ preventScroll: true });
              setUnfolded([...unfolded, start]);
            }}
          >
            Show {lines.length} unchanged lines
          </Button>
        ) : (
          blocksOf(lines).map((block, index) => (
            <div
              // biome-ignore lint/suspicious/noArrayIndexKey: Lines have no other name than their place.
              key={`${start}-${index}`}
              className="[contain-intrinsic-height:auto_1200px] [content-visibility:auto]"
            >
              {block.map(drawPair)}
            </div>
          ))
        ),
      )}
    </div>
  );
}

function blocksOf(lines: readonly ComparedPair[]): readonly (readonly ComparedPair[])[] {
  return Array.from({ length: Math.ceil(lines.length / LINES_A_BLOCK) }, (_, index) =>
    lines.slice(index * LINES_A_BLOCK, (index + 1) * LINES_A_BLOCK),
  );
}

/** A function, not a component: of thousands of lines none changes by itself. */
function drawPair({ before, after, isChanged }: ComparedPair, index: number) {
  return (
    <div key={index} className="grid md:grid-cols-2">
      <div
        // What both sides have is read and, in a narrow window, shown once.
        aria-hidden={!isChanged}
        className={cn(CELL, !(isChanged && before) && "max-md:hidden", before && !after && "bg-removed")}
      >
        {before && drawLine(before, "del")}
      </div>
      <div className={cn(CELL, !after && "max-md:hidden", after && !before && "bg-added")}>
        {after && drawLine(after, "ins")}
      </div>
    </div>
  );
}

const CELL = "min-h-6 whitespace-pre-wrap px-3 wrap-anywhere";

const MARKS = {
  del: "rounded-xs bg-removed text-removed-foreground no-underline max-md:line-through",
  ins: "rounded-xs bg-added text-added-foreground no-underline",
} as const;

function drawLine(line: ComparedLine, Mark: keyof typeof MARKS) {
  return line.map(({ text, isChanged }, index) =>
    isChanged ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: Parts of a line have no other name than their place.
      <Mark key={index} className={MARKS[Mark]}>
        {text}
      </Mark>
    ) : (
      text
    ),
  );
}

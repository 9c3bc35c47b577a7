import type { CSSProperties } from "react";
import { countOf } from "@/client/core/format/words";
import { CodeLineBlock } from "./code-line-block";
import { splitLines } from "./text-lines";
import { useLineColors } from "./use-line-colors";

/** Further lines would cost more than somebody gains who reads on from there. */
const MAX_LINES = 20_000;
const LINES_OF_BLOCK = 100;
const MIN_GUTTER_CHARACTERS = 4;
/** Numbers keep some distance from the text. */
const GUTTER_MARGIN_CHARACTERS = 3;

interface CodeLineListProps {
  readonly content: string;
  /** One that the highlighter doesn't know leaves the text plain. */
  readonly language: string;
}

/** A text with numbered lines, in the colours of its language. Scrolls in the box that it fills. */
export function CodeLineList({ content, language }: CodeLineListProps) {
  const lines = splitLines(content);
  const shown = lines.slice(0, MAX_LINES);
  const colors = useLineColors(shown, language);
  const gutterCharacters = Math.max(
    MIN_GUTTER_CHARACTERS,
    String(lines.length).length + GUTTER_MARGIN_CHARACTERS,
  );
  const blockCount = Math.ceil(shown.length / LINES_OF_BLOCK);
  return (
    <div
      className="zr-code-highlight posthog-sensitive @container size-full overflow-auto bg-background py-2 font-mono text-xs/5 [tab-size:4]"
      style={{ "--gutter-width": `${gutterCharacters}ch` } as CSSProperties}
    >
      <div className="w-max min-w-full">
        {Array.from({ length: blockCount }, (_, index) => index * LINES_OF_BLOCK).map((firstIndex) => (
          <CodeLineBlock
            key={firstIndex}
            firstIndex={firstIndex}
            lines={shown.slice(firstIndex, firstIndex + LINES_OF_BLOCK)}
            colors={colors}
          />
        ))}
      </div>
      {lines.length > shown.length && <OmittedLinesRow lineCount={lines.length - shown.length} />}
    </div>
  );
}

function OmittedLinesRow({ lineCount }: { readonly lineCount: number }) {
  return (
    <p className="sticky left-0 w-fit px-4 py-2 font-sans text-muted-foreground">
      {`${countOf(lineCount, "line")} omitted`}
    </p>
  );
}

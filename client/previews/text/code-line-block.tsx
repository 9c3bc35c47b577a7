import { Fragment, use } from "react";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import type { LineColors } from "./line-colors";
import { TextLineAnnotationContext } from "./text-line-annotation-context";
import { GUTTER_CLASSES, TextLineRow } from "./text-line-row";

interface CodeLineBlockProps {
  /** The place of the first line in the text, counted from 0. */
  readonly firstIndex: number;
  readonly lines: readonly string[];
  readonly colors: LineColors;
}

/** Some of a text's lines. Each becomes an element of its own when somebody comes near; until then they are one text. */
export function CodeLineBlock({ firstIndex, lines, colors }: CodeLineBlockProps) {
  const { containerRef, isNearViewport } = useNearViewport();
  const { renderInlineAnnotationsAfterLine } = use(TextLineAnnotationContext);
  const rows = lines.map((text, index) => {
    const line = firstIndex + index + 1;
    return { line, text, annotations: renderInlineAnnotationsAfterLine(line) };
  });
  if (!isNearViewport && rows.every(({ annotations }) => !annotations)) {
    return (
      <div
        ref={containerRef}
        className="flex whitespace-pre [content-visibility:auto]"
        style={{ containIntrinsicBlockSize: `calc(${lines.length} * 1lh)` }}
      >
        <div aria-hidden className={GUTTER_CLASSES}>
          {rows.map(({ line }) => `${line}\n`).join("")}
        </div>
        <div className="pr-6 pl-[1ch]">{rows.map(({ text }) => `${text}\n`).join("")}</div>
      </div>
    );
  }
  return (
    <div ref={containerRef}>
      {rows.map(({ line, annotations }) => (
        <Fragment key={line}>
          <TextLineRow line={line} pieces={colors.piecesOf(line - 1)} />
          {annotations}
        </Fragment>
      ))}
    </div>
  );
}

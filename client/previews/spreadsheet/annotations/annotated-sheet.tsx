/*
 * Lays comments over a sheet's table and turns presses, drags and keys into calls on
 * useCellComments, which holds the choice and the draft. Ranges come back from there as row and
 * column numbers; they are measured against the drawn table at each render and become highlights,
 * markers and the place of the comment box. All of these are positioned within the frame around
 * the table, so they scroll along with it. Focus returns to the panel after each step, which lets
 * the keys go on from there.
 */
import { type KeyboardEvent, useState } from "react";
import { mergeRefs } from "@/client/kit/merge-refs";
import { TabsContent } from "@/client/kit/tabs/tabs";
import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import { AnnotationRegionHighlight } from "../../annotations/annotation-highlight";
import { AnnotationMarker } from "../../annotations/annotation-marker";
import { type Rect, selectionAnchor } from "../../annotations/geometry";
import type { PreviewProps } from "../../files/preview-props";
import { useElementSize } from "../../header/use-element-size";
import { type CellRange, rangeLabel } from "../sheet/cell-range";
import { SheetTable } from "../sheet/sheet-table";
import { cellElement, cellRangeRect } from "./cell-range-rect";
import { rangeAfterKey } from "./move-in-cells";
import { placeSpreadsheetComposer } from "./place-spreadsheet-composer";
import { SpreadsheetAnnotationComposer } from "./spreadsheet-annotation-composer";
import { useCellComments } from "./use-cell-comments";
import { useScrollArea } from "./use-scroll-area";

interface AnnotatedSheetProps {
  readonly file: PreviewProps;
  readonly sheet: SpreadsheetSheet;
  /**
   * Both the value of the tab that this panel belongs to and the index by which the file's
   * comments are matched to the sheet.
   */
  readonly sheetIndex: number;
  readonly isAnnotating: boolean;
}

/** A sheet's table with the comments on its cells, in the panel of the sheet's tab. Takes a key for each sheet. */
export function AnnotatedSheet({ file, sheet, sheetIndex, isAnnotating }: AnnotatedSheetProps) {
  const comments = useCellComments({ file, sheet, sheetIndex });
  const { draft } = comments;
  // When annotating is turned off the hook may still hold a choice; here it then counts as none,
  // for the highlight and the spoken status alike.
  const chosen = isAnnotating ? comments.chosen : undefined;
  // The elements are kept as state, not as refs, because their arrival has to cause a render in
  // which the cells can be measured.
  const [panel, setPanel] = useState<HTMLElement | null>(null);
  const [frame, setFrame] = useState<HTMLElement | null>(null);
  const { ref: sizeRef, size } = useElementSize();
  // Made once. A new ref function at each render would have React detach and attach the element
  // again, and setFrame would set off yet more renders.
  const [frameRef] = useState(() => mergeRefs<HTMLDivElement>(setFrame, sizeRef));
  // Scrolling is followed only while a draft is open, since only the comment box needs it.
  const area = useScrollArea(panel, draft !== undefined);

  // Cells have their places once the table is drawn, and others when its size changes.
  const rectOf = (range: CellRange | undefined) =>
    frame && size && range ? cellRangeRect(frame, sheet, range) : undefined;
  const draftRect = rectOf(draft?.range);
  const chosenRect = rectOf(chosen);
  const shown = comments.comments.flatMap((comment) => {
    // The comment being edited is left out, as the draft draws a marker with the same label in its
    // place. Comments whose cells aren't drawn drop out too.
    const rect = comment.id === draft?.edited?.id ? undefined : rectOf(comment.range);
    return rect ? [{ comment, rect }] : [];
  });

  // The keys stay in the table when the comment box goes.
  const focusPanel = () => panel?.focus({ preventScroll: true });
  const chooseByKey = (event: KeyboardEvent) => {
    // Keys pressed in the comment box bubble up to here as well; there the arrows must move the
    // text cursor and not the choice.
    if (!isAnnotating || event.target !== event.currentTarget) return;
    const range = rangeAfterKey(event, sheet, chosen);
    if (range) {
      comments.choose(range);
      // With Shift the start stays and the end moves, so it is the end that has to be kept in
      // sight.
      const { rowNumber, columnNumber } = range.end;
      // Row numbers can have gaps. With rowNumbers 1, 3 and 5, row 5 has the index 2, and that is
      // what cellElement takes.
      const cell = frame && cellElement(frame, sheet.rowNumbers.indexOf(rowNumber), columnNumber);
      cell?.scrollIntoView({ block: "nearest", inline: "nearest" });
    } else if (event.key === "Enter" && chosen) comments.writeOnChosen();
    else return;
    // Reached only when the key was put to use; otherwise an arrow would also scroll the panel.
    // Other keys keep their usual effect.
    event.preventDefault();
  };

  return (
    // The table would hide a ring around the panel itself.
    <div className="relative flex min-h-0 flex-1 after:pointer-events-none after:absolute after:inset-0 after:z-10 after:ring-main-500/50 after:ring-inset has-[>:focus-visible]:after:ring-2">
      <TabsContent
        ref={setPanel}
        value={sheetIndex}
        // Room for the letters and numbers that stay in sight.
        className="posthog-sensitive min-w-0 scroll-ps-14 scroll-pt-8 overflow-auto bg-background"
        onKeyDown={chooseByKey}
      >
        <div ref={frameRef} className="relative isolate min-h-full w-max min-w-full">
          <SheetTable
            sheet={sheet}
            interaction={
              isAnnotating
                ? {
                    // A press also closes an open draft, because startDrag clears it before it
                    // chooses the cell.
                    onPress: (cell) => {
                      comments.startDrag(cell);
                      focusPanel();
                    },
                    onEnter: comments.dragTo,
                  }
                : undefined
            }
          />
          {[...shown.map(({ rect }) => rect), chosenRect, draftRect].map(
            // biome-ignore lint/suspicious/noArrayIndexKey: they have nothing but their places.
            (rect, index) => rect && <AnnotationRegionHighlight key={index} rect={rect} />,
          )}
          <div className="pointer-events-none absolute inset-0 z-30">
            {shown.map(({ comment, rect }) => (
              <AnnotationMarker
                key={comment.id}
                label={comment.label}
                point={markerPoint(rect)}
                body={comment.body}
                onClick={() => comments.edit(comment)}
              />
            ))}
            {draft && draftRect && (
              <>
                <AnnotationMarker label={comments.draftLabel} point={markerPoint(draftRect)} />
                {area && (
                  <SpreadsheetAnnotationComposer
                    key={`${draft.edited?.id} ${rangeLabel(draft.range)}`}
                    rangeLabel={rangeLabel(draft.range)}
                    place={placeSpreadsheetComposer(draftRect, size, area)}
                    body={comments.body}
                    onBodyChange={comments.setBody}
                    onSubmit={(text) => {
                      comments.submit(text);
                      focusPanel();
                    }}
                    onCancel={() => {
                      // Drops the text typed so far. A comment that was being edited keeps its old
                      // body, which changes only on submit.
                      comments.close();
                      focusPanel();
                    }}
                  />
                )}
              </>
            )}
          </div>
          <p role="status" className="sr-only">
            {chosen && `${rangeLabel(chosen)} ${textOf(sheet, chosen)}`}
          </p>
        </div>
      </TabsContent>
    </div>
  );
}

/**
 * Saved comments and the draft share this anchor, so a marker doesn't jump when its comment is
 * opened for editing.
 */
function markerPoint(rect: Rect) {
  return selectionAnchor({ kind: "region", rect });
}

/** What the cell says that was chosen last. */
function textOf(sheet: SpreadsheetSheet, { end }: CellRange): string {
  // Columns count from 1 and cells from 0: with rowNumbers 1 and 3, row 3 and column 2 read
  // rows[1][1]. A row that isn't there gives the index -1, and so an empty text, as does a row
  // that is too short.
  return sheet.rows[sheet.rowNumbers.indexOf(end.rowNumber)]?.[end.columnNumber - 1]?.value ?? "";
}

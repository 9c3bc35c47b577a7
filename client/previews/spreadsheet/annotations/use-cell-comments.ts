/*
 * Holds the state of commenting on one sheet and picks that sheet's comments out of the file's
 * annotations. With the pointer, startDrag and dragTo build a range and letting go of the button
 * turns it into a draft; with keys, choose sets the range and writeOnChosen opens the draft.
 * Submitting adds an annotation or changes the edited one. These steps go through write, which
 * resets the rest, so a choice and a draft don't exist at the same time.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import { isTarget } from "../../annotations/annotation-target";
import { useFileAnnotations } from "../../annotations/use-file-annotations";
import type { PreviewProps } from "../../files/preview-props";
import type { CellPosition, CellRange } from "../sheet/cell-range";
import { rangeOfTarget, toSpreadsheetTarget } from "./spreadsheet-target";

/** A comment on cells of the shown sheet that waits in the composer. */
export interface CellComment {
  readonly id: string;
  /** Its number among all comments on the file. */
  readonly label: number;
  readonly body: string;
  readonly range: CellRange;
  readonly updateBody: (body: string) => void;
}

/**
 * Without an edited comment the draft is a new one, and submitting adds it.
 */
interface CellCommentDraft {
  readonly range: CellRange;
  readonly edited?: CellComment | undefined;
}

interface SheetInFile {
  readonly file: PreviewProps;
  readonly sheet: SpreadsheetSheet;
  readonly sheetIndex: number;
}

/** The comments on a sheet's cells: those that wait, and the one that is being written. */
export function useCellComments({ file, sheet, sheetIndex }: SheetInFile) {
  const { attachments, add, updateBody } = useFileAnnotations(file);
  /** What is being chosen, by the pointer or by keys. */
  const [chosen, setChosen] = useState<CellRange>();
  const [isDragging, setIsDragging] = useState(false);
  const [draft, setDraft] = useState<CellCommentDraft>();
  const [body, setBody] = useState("");

  // The label counts the attachments of the whole file: if the third one is the first on this
  // sheet, it still shows 3.
  const comments = attachments.flatMap((attachment, index): CellComment[] => {
    const { localId, target } = attachment;
    if (!isTarget(target, "spreadsheet_cell", "spreadsheet_range") || target.sheet_index !== sheetIndex)
      return [];
    return [
      {
        id: localId,
        label: index + 1,
        body: attachment.body,
        range: rangeOfTarget(target),
        updateBody: (text) => updateBody(attachment, text),
      },
    ];
  });

  // The one place that moves between states: it ends a drag, drops the choice and sets or clears
  // the draft along with its text.
  const write = (next: CellCommentDraft | undefined) => {
    setIsDragging(false);
    setChosen(undefined);
    setDraft(next);
    setBody(next?.edited?.body ?? "");
  };
  const writeOnChosen = () => {
    if (chosen) write({ range: chosen });
  };

  // Sees the range as it is when the button is let go, though the listener was added when the drag
  // began.
  const endDrag = useEffectEvent(writeOnChosen);
  useEffect(() => {
    if (!isDragging) return undefined;
    // The button may be let go outside of the table.
    const end = () => endDrag();
    window.addEventListener("mouseup", end);
    return () => window.removeEventListener("mouseup", end);
  }, [isDragging]);

  return {
    comments,
    chosen,
    draft,
    draftLabel: draft?.edited?.label ?? attachments.length + 1,
    body,
    setBody,
    choose(range: CellRange) {
      // Has to come first: write clears the choice, and would undo the one set after it.
      write(undefined);
      setChosen(range);
    },
    writeOnChosen,
    startDrag(cell: CellPosition) {
      write(undefined);
      setChosen({ start: cell, end: cell });
      setIsDragging(true);
    },
    dragTo(cell: CellPosition) {
      // Cells also report the pointer when no button is down. The start stays put, so a range may
      // run up or to the left.
      if (isDragging && chosen) setChosen({ start: chosen.start, end: cell });
    },
    edit: (comment: CellComment) => write({ range: comment.range, edited: comment }),
    close: () => write(undefined),
    submit(text: string) {
      const trimmed = text.trim();
      // A text of blanks only is not submitted, and the draft stays open.
      if (!draft || !trimmed) return;
      if (draft.edited) draft.edited.updateBody(trimmed);
      else add({ body: trimmed, target: toSpreadsheetTarget(sheet, sheetIndex, draft.range) });
      write(undefined);
    },
  };
}

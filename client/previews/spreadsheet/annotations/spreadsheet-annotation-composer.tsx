/*
 * Fits the general comment box to spreadsheets: it adds the place, a placeholder that names the
 * cells and the analytics ids, and hands the text and its callbacks through unchanged.
 */
import { AnnotationCommentComposer } from "../../annotations/annotation-comment-composer";
import type { BoxPlace } from "../../annotations/geometry";

interface SpreadsheetAnnotationComposerProps {
  /** The cells that the comment is on. */
  readonly rangeLabel: string;
  /**
   * Measured from the frame around the table, not from the visible part, and used directly as the
   * style of an absolute box.
   */
  readonly place: BoxPlace;
  readonly body: string;
  readonly onBodyChange: (body: string) => void;
  readonly onSubmit: (body: string) => void;
  readonly onCancel: () => void;
}

/** The box for a comment on cells, beside them. */
export function SpreadsheetAnnotationComposer({
  rangeLabel,
  place,
  ...composer
}: SpreadsheetAnnotationComposerProps) {
  // The layer around the box lets the pointer through to the cells, so the box has to take pointer
  // events back for itself.
  return (
    <AnnotationCommentComposer
      {...composer}
      className="pointer-events-auto absolute"
      style={place}
      placeholder={`comment on ${rangeLabel}`}
      textareaAnalyticsId="spreadsheet-annotation-body"
      submitAnalyticsId="submit-spreadsheet-annotation"
      dictateAnalyticsId="dictate-spreadsheet-annotation"
      finishDictationAnalyticsId="finish-spreadsheet-annotation-dictation"
    />
  );
}

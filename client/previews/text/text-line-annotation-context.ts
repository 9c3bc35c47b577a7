import { createContext, type ReactNode } from "react";

/** What the lines of a text know of the comments on them. */
export interface TextLineAnnotationContextValue {
  readonly annotationsEnabled: boolean;
  readonly isAnnotating: boolean;
  /** Whether there are comments that name lines, or may be soon. */
  readonly refersToLines: boolean;
  /** Whether the line is being marked. */
  readonly isLineHighlighted: (line: number) => boolean;
  readonly openSingleLineDraft: (line: number) => void;
  /** The comments that end at this line. */
  readonly renderInlineAnnotationsAfterLine: (line: number) => ReactNode;
}

export const TextLineAnnotationContext = createContext<TextLineAnnotationContextValue>({
  annotationsEnabled: false,
  isAnnotating: false,
  refersToLines: false,
  isLineHighlighted: () => false,
  openSingleLineDraft: () => {},
  renderInlineAnnotationsAfterLine: () => null,
});

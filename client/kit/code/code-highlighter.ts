import { lateModule } from "@/client/kit/late-module";

/** A piece of code that is drawn in a colour of its own. */
export interface CodeToken {
  readonly from: number;
  readonly to: number;
  /** As code-colors.css knows them. */
  readonly className: string;
}

/** Knows some two hundred languages, so it is loaded with the first code that names one. */
export const codeHighlighter = lateModule(() => import("./highlight-code"));

import { filledText } from "@/shared/plain-values";

/** The search parameters in the address of a canvas or automation. */
export interface CanvasRouteSearch {
  readonly chatId?: string;
  readonly commentThreadId?: string;
  /** A panel or item to open. */
  readonly open?: string;
  /** A stretch of the transcript to point out, as two ISO times. */
  readonly focusTranscriptsFrom?: string;
  readonly focusTranscriptsTo?: string;
}

export function validateCanvasRouteSearch(search: Readonly<Record<string, unknown>>): CanvasRouteSearch {
  const open = filledText(search.open);
  const range = open === undefined ? search : {};
  return withoutGaps({
    chatId: filledText(search.chatId),
    commentThreadId: filledText(search.commentThreadId),
    open,
    focusTranscriptsFrom: time(range.focusTranscriptsFrom),
    focusTranscriptsTo: time(range.focusTranscriptsTo),
  });
}

function time(value: unknown): string | undefined {
  return typeof value === "string" && !Number.isNaN(Date.parse(value)) ? value : undefined;
}

/** A parameter without a value would still stand in the address. */
function withoutGaps(search: Record<string, string | undefined>): CanvasRouteSearch {
  return Object.fromEntries(Object.entries(search).filter(([, value]) => value !== undefined));
}

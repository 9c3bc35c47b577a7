import { useRouterState } from "@tanstack/react-router";
import type { TranscriptItem } from "@/api/types";

/** A stretch of a transcript to point out, as two ISO times. Without one of them it marks nothing. */
export interface TranscriptFocusRange {
  readonly from?: string | undefined;
  readonly to?: string | undefined;
}

/** The ids of what began within a range: the caller's, or else the one in the canvas's address. */
export function useTranscriptFocusRange(
  items: readonly TranscriptItem[],
  range?: TranscriptFocusRange,
): readonly string[] {
  const from = useAddressTime("focusTranscriptsFrom");
  const to = useAddressTime("focusTranscriptsTo");
  return focusedTranscriptIds(items, range ?? { from, to });
}

function useAddressTime(name: "focusTranscriptsFrom" | "focusTranscriptsTo"): string | undefined {
  return useRouterState({
    select({ matches }) {
      const page = matches.find(({ routeId }) => String(routeId) === "/m/$canvasId");
      return (page?.search as Partial<Record<typeof name, string>> | undefined)?.[name];
    },
  });
}

export function focusedTranscriptIds(
  items: readonly TranscriptItem[],
  { from, to }: TranscriptFocusRange,
): readonly string[] {
  if (!from || !to) return [];
  const [first, last] = [Date.parse(from), Date.parse(to)];
  const isWithin = ({ start_time }: TranscriptItem) => {
    const start = Date.parse(start_time);
    return start >= first && start <= last;
  };
  return items.filter(isWithin).map(({ id }) => id);
}

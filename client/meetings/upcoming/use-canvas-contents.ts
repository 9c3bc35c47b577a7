/*
 * Asks for the text of the canvases of some events and sums up the answers for each event.
 */
import { useQueries } from "@tanstack/react-query";
import type { CalendarEvent } from "@/api/types";
import { canvasTextQueryOptions } from "@/client/core/queries/canvases";

interface CanvasContent {
  readonly hasContent: boolean;
  readonly isLoading: boolean;
}

/** Gives what tells whether something is written on an event's canvases. Asks for the canvases of these events only. */
export function useCanvasContents(events: readonly CalendarEvent[]): (event: CalendarEvent) => CanvasContent {
  // A canvas shared by two events is asked for once. The answers come in the order of these ids,
  // which pairs them by index.
  const ids = [...new Set(events.flatMap(canvasIds))];
  const hasContentById = useQueries({
    queries: ids.map(canvasTextQueryOptions),
    combine: (answers) =>
      new Map(
        answers.map(({ data }, index) => [ids[index], data && Boolean(data.data.content?.trim())] as const),
      ),
  });
  return (event) => {
    // Undefined means no answer yet. An empty canvas and an unanswered one give false and
    // undefined, so no content, still loading.
    const contents = canvasIds(event).map((id) => hasContentById.get(id));
    return { hasContent: contents.includes(true), isLoading: contents.includes(undefined) };
  };
}

function canvasIds({ canvases = [] }: CalendarEvent): readonly string[] {
  return canvases.map(({ id }) => id);
}

import { useEffect, useState } from "react";
import type { CanvasApiCallbacks, CanvasHistoryReference } from "@/client/editor/canvas-editor/canvas-api";

export interface CanvasVersion {
  readonly canvasId: string;
  readonly historyId: string;
}

type References = ReadonlyMap<string, CanvasHistoryReference | null>;
type FetchReferences = NonNullable<CanvasApiCallbacks["fetchCanvasHistoryReferences"]>;

const NONE: References = new Map();

/** What is known of versions of canvases, by the versions' ids; null for those that can't be read. */
export function useCanvasHistoryReferences(
  versions: readonly CanvasVersion[],
  fetchReferences: FetchReferences | undefined,
): References {
  const [references, setReferences] = useState(NONE);
  const missing = groupByCanvas(versions.filter(({ historyId }) => !references.has(historyId)));
  const question = JSON.stringify([...missing]);

  useEffect(() => {
    const canvases: [string, string[]][] = JSON.parse(question);
    if (!fetchReferences || canvases.length === 0) return undefined;
    let isCurrent = true;
    Promise.all(
      canvases.map(async ([canvasId, ids]) => {
        const answer = await fetchReferences(canvasId, ids);
        return ids.map((id) => [id, answer.get(id) ?? null] as const);
      }),
    ).then(
      (answers) => {
        if (isCurrent) setReferences((known) => new Map([...known, ...answers.flat()]));
      },
      // The evidence can be read without them.
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [question, fetchReferences]);

  return references;
}

/** A version belongs to one canvas: the first that is named with it. */
function groupByCanvas(versions: readonly CanvasVersion[]): ReadonlyMap<string, readonly string[]> {
  const canvasOf = new Map<string, string>();
  for (const { canvasId, historyId } of versions) {
    if (!canvasOf.has(historyId)) canvasOf.set(historyId, canvasId);
  }
  const groups = new Map<string, string[]>();
  for (const [historyId, canvasId] of canvasOf) {
    groups.set(canvasId, [...(groups.get(canvasId) ?? []), historyId]);
  }
  return groups;
}

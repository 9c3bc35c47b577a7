/*
 * Gathers the canvases, authors and versions that the claims' evidence names, loads them, and
 * returns a function that describes one piece of evidence from what has arrived. Each lookup gives
 * a record, null for what isn't there, or undefined while nothing is known. As records arrive the
 * hook renders again and returns a function that sees them.
 */
import type { Canvas } from "@/api/types";
import { isClientError } from "@/client/core/api/api-error";
import type { CanvasApi, CanvasPreview, UserPreview } from "@/client/editor/canvas-editor/canvas-api";
import {
  type ClaimEvidenceDisplay,
  describeClaimEvidence,
} from "@/shared/action-items/cards/knowledge/describe-claim-evidence";
import { useCanvasHistoryReferences } from "./use-canvas-history-references";
import { useRecordsByIds } from "./use-records-by-ids";
import type { WikiClaim, WikiClaimEvidence } from "./wiki-claims";

/** The page that claims stand in, and how it finds out about others. */
interface ClaimsPage extends Pick<CanvasApi, "api"> {
  readonly canvas: Pick<Canvas, "id"> | null;
}

/** Turns evidence into what a row shows: with titles, people and versions as soon as they are known. */
export function useEvidenceDisplay(
  claims: readonly WikiClaim[],
  page: ClaimsPage | undefined,
): (evidence: WikiClaimEvidence) => ClaimEvidenceDisplay {
  const currentCanvasId = page?.canvas?.id;
  const sources = claims.flatMap(({ evidence }) => evidence).filter((item) => item.kind === "canvas");
  // The page that the claims stand in needs no preview; its id goes to `describeClaimEvidence`
  // instead.
  const canvasIds = sources.map(({ canvas_id }) => canvas_id).filter((id) => id !== currentCanvasId);
  const canvases = useRecordsByIds(canvasIds, (ids) => loadPreviews(ids, page));
  // `flatMap` drops the empty list that stands in for a missing author.
  const authors = useRecordsByIds(
    sources.flatMap(({ author_id }) => author_id || []),
    (ids) => loadPeople(ids, page),
  );
  const versions = useCanvasHistoryReferences(
    sources.map(({ canvas_id, history_id }) => ({ canvasId: canvas_id, historyId: history_id })),
    page?.api.fetchCanvasHistoryReferences,
  );
  return (ev) =>
    describeClaimEvidence({
      ev,
      currentCanvasId,
      lookupCanvas: (id) => canvases.get(id),
      lookupAuthor: (id) => authors.get(id),
      lookupCanvasHistory: (id) => versions.get(id),
    });
}

async function loadPreviews(
  ids: readonly string[],
  page: ClaimsPage | undefined,
): Promise<ReadonlyMap<string, CanvasPreview | null>> {
  // Each canvas is asked for on its own, so one failure doesn't cost the others. If a is found, b
  // is refused with a client error and c fails otherwise, the map holds a's preview, null for b
  // and no entry for c.
  const previews = await Promise.all(
    ids.map(async (id): Promise<[string, CanvasPreview | null][]> => {
      try {
        return [[id, (await page?.api.fetchCanvasPreview?.(id)) ?? null]];
      } catch (error) {
        // Without an answer nobody knows whether the canvas is there.
        return isClientError(error) ? [[id, null]] : [];
      }
    }),
  );
  return new Map(previews.flat());
}

async function loadPeople(
  ids: readonly string[],
  page: ClaimsPage | undefined,
): Promise<ReadonlyMap<string, UserPreview | null>> {
  // A failure isn't caught here; `useRecordsByIds` swallows it, and the people stay unknown.
  const people = await page?.api.fetchUserPreviews?.(ids);
  // Each id gets an entry, null where the answer has none, so that it no longer counts as missing.
  return new Map(ids.map((id) => [id, people?.get(id) ?? null]));
}

/*
 * Sweeps ended recordings and removes their transcript items once the days that their organisation
 * keeps them are over. Each recording leads through its canvas to the organisation, and a mark on
 * the recording spares later sweeps its items.
 */
import { DAY_MS, HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { organizations } from "../records/organizations";
import { recordings } from "../records/recordings";
import { transcriptItems } from "../records/transcript-items";

const LOOK_EVERY_MS = HOUR_MS;

/** Deletes what was said longer ago than an organisation keeps it. Answers what ends it. */
export function watchTranscriptRetention(service: ServiceContext): () => void {
  deleteOldTranscripts(service);
  const timer = setInterval(() => deleteOldTranscripts(service), LOOK_EVERY_MS);
  return () => clearInterval(timer);
}

export function deleteOldTranscripts({ store, clock }: ServiceContext): void {
  const keepsForAWhile = organizations(store)
    .list()
    .some(({ transcript_retention_days }) => transcript_retention_days);
  if (!keepsForAWhile) return;
  for (const recording of recordings(store).list()) {
    const { id, canvas_id, ended_at, is_transcript_deleted } = recording;
    if (!ended_at || is_transcript_deleted) continue;
    const organizationId = canvases(store).get(canvas_id)?.organization_id ?? "";
    const days = organizations(store).get(organizationId)?.transcript_retention_days;
    // Days count from the recording's end: with 30 days, what ended at noon on 1 March goes from
    // noon on 31 March. Without days, or with 0, it stays.
    if (!days || Date.parse(ended_at) + days * DAY_MS > clock.now()) continue;
    // Items and mark change together: a mark without the removals would hide what is left from
    // later sweeps.
    store.transaction(() => {
      for (const item of transcriptItems(store).list(canvas_id)) {
        if (item.recording_id === id) transcriptItems(store).remove(item);
      }
      recordings(store).patch(id, { is_transcript_deleted: true });
    });
  }
}

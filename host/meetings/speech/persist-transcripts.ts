import type { TranscriptItem } from "@/api/types";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import type { TranscriptSegment } from "@/shared/bridge/payloads/meetings";

/** A post without an answer would hold back all later lines, and the stop that waits for them. */
const PATIENCE_MS = 30_000;
/** The canvas was deleted or isn't the user's any more, or the user has signed out: trying again doesn't help. */
const HOPELESS: readonly number[] = [401, 403, 404];

/** Stores final lines with the service, as `TranscriptPersistenceQueue` asks for it. */
export function persistTranscriptsWith(client: Pick<MainApiClient, "POST">) {
  return async (
    recordingId: string,
    segments: readonly TranscriptSegment[],
  ): Promise<TranscriptItem[] | "recording_stopped"> => {
    const { data, error, response } = await client.POST("/recordings/{recording_id}/transcript_items", {
      params: { path: { recording_id: recordingId } },
      body: [...segments],
      signal: AbortSignal.timeout(PATIENCE_MS),
    });
    if (data) return data.data;
    if (error.code === "recording_stopped" || HOPELESS.includes(response.status)) return "recording_stopped";
    throw new Error(`The service stored no transcripts: it answered ${response.status}`);
  };
}

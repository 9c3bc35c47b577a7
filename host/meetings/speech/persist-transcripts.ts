import type { TranscriptItem } from "@/api/types";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import type { TranscriptSegment } from "@/shared/bridge/payloads/meetings";

/** A post without an answer would hold back all later lines, and the stop that waits for them. */
const PATIENCE_MS = 30_000;
/** Where trying again doesn't help: what the user hears of it. */
const REFUSALS: Readonly<Record<number, string>> = {
  401: "Your recording stopped because you are signed out. What was said before is kept.",
  403: "Your recording stopped because you can't edit its canvas any more. What was said before is kept.",
  404: "Your recording stopped because its canvas was deleted.",
};

/** Why the service takes no more lines of a recording. */
export type PersistenceEnd = "recording_stopped" | { readonly refusal: string };

/** Stores final lines with the service, as `TranscriptPersistenceQueue` asks for it. */
export function persistTranscriptsWith(client: Pick<MainApiClient, "POST">) {
  return async (
    recordingId: string,
    segments: readonly TranscriptSegment[],
  ): Promise<TranscriptItem[] | PersistenceEnd> => {
    const { data, error, response } = await client.POST("/recordings/{recording_id}/transcript_items", {
      params: { path: { recording_id: recordingId } },
      body: [...segments],
      signal: AbortSignal.timeout(PATIENCE_MS),
    });
    if (data) return data.data;
    if (error.code === "recording_stopped") return "recording_stopped";
    const refusal = REFUSALS[response.status];
    if (refusal) return { refusal };
    throw new Error(`The service stored no transcripts: it answered ${response.status}`);
  };
}

import type { Recorder } from "./recorder";

const PATIENCE_MS = 10_000;

/** Answers the id of a new recording on the canvas. */
export async function createRecording({ client }: Recorder, canvasId: string): Promise<string> {
  const { data, response } = await client.POST("/canvas/{canvas_id}/recordings", {
    params: { path: { canvas_id: canvasId } },
    signal: AbortSignal.timeout(PATIENCE_MS),
  });
  if (!data) throw new Error(`The service began no recording: it answered ${response.status}`);
  return data.data.id;
}

/** Never rejects: whom it failed for is asked about the recording that still seems to run at their next start. */
export async function stopAtService({ client, crashReports }: Recorder, recordingId: string): Promise<void> {
  try {
    const { error, response } = await client.POST("/recordings/{recording_id}/stop", {
      params: { path: { recording_id: recordingId } },
      signal: AbortSignal.timeout(PATIENCE_MS),
    });
    if (error) throw new Error(`The service didn't stop the recording: it answered ${response.status}`);
  } catch (error) {
    crashReports.captureException(error);
  }
}

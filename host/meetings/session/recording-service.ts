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

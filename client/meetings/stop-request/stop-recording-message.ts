import type { CollaboratorStop } from "@/shared/bridge/payloads/meetings";

const HEAD = "stop-recording";
const TAKEOVER = "takeover";
const NOTES = "notes";

/**
 * Asks the machine that records on a canvas to stop. `machineId` comes last, so that this machine, which hears its own
 * messages too, can tell them.
 */
export function writeStopRecordingMessage(
  { canvasId, userName, isTakeover, needsNotes }: CollaboratorStop,
  machineId: string | null,
): string {
  const parts = [HEAD, canvasId, userName, isTakeover ? TAKEOVER : needsNotes && NOTES, machineId];
  return parts.filter((part) => typeof part === "string").join(":");
}

/** Null for everything else that people in a document send each other, and for requests about other canvases. */
export function parseStopRecordingMessage(text: string, canvasId: string): CollaboratorStop | null {
  const [head, askedCanvasId, userName = "", addition] = text.split(":");
  if (head !== HEAD || askedCanvasId !== canvasId) return null;
  const stop = { canvasId, userName, isTakeover: addition === TAKEOVER };
  return addition === NOTES ? { ...stop, needsNotes: true } : stop;
}

export function isSentBy(machineId: string | null, text: string): boolean {
  return machineId !== null && text.endsWith(`:${machineId}`);
}

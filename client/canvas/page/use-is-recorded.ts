/*
 * Joins this client's ongoing recording with what the canvas's collaborators report of theirs;
 * either is enough.
 */
import type { Canvas } from "@/api/types";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { useSession } from "@/client/core/session/session";
import { useCanvasCollaborators } from "@/client/editor/collaboration/carets/use-canvas-collaborators";

/** Whether somebody records on the canvas, on whichever machine. */
export function useIsRecorded({ id, organization_id }: Canvas): boolean {
  const { user } = useSession();
  const recording = useOngoingRecording();
  // The person's own entry is asked for too, so that their recording on another machine counts.
  const people = useCanvasCollaborators(
    { canvasId: id, orgId: organization_id, userId: user?.id },
    { includeLoggedUser: true },
  );
  return recording?.canvasId === id || people.some(({ isRecordingSince }) => Boolean(isRecordingSince));
}

import type { Canvas, CurrentUser } from "@/api/types";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import {
  type CanvasCollaborator,
  useCanvasCollaborators,
} from "@/client/editor/collaboration/carets/use-canvas-collaborators";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

interface ShownRecorder {
  readonly id: string;
  readonly name: string;
  readonly avatarUrl?: string | null | undefined;
}

export interface CanvasRecorder {
  /** This machine's recording, if it is made on the canvas. */
  readonly recordingHere: RecordingData | null;
  /** Who records on the canvas, on whichever machine: the signed-in user too, here or elsewhere. */
  readonly person: CanvasCollaborator | undefined;
  /** Whom the bar shows recording; nobody while it offers to start. */
  readonly shown: ShownRecorder | undefined;
}

/** Whose recording a canvas shows. */
export function useCanvasRecorder(canvas: Canvas, user: CurrentUser): CanvasRecorder {
  const ongoing = useOngoingRecording();
  const recordingHere = ongoing?.canvasId === canvas.id ? ongoing : null;
  const person = useCanvasCollaborators(
    { canvasId: canvas.id, orgId: canvas.organization_id, userId: user.id },
    { includeLoggedUser: true },
  ).find(({ isRecordingSince }) => isRecordingSince);
  if (recordingHere) {
    const { id, full_name: fullName, email, profile_picture_url: avatarUrl } = user;
    return { recordingHere, person, shown: { id, name: fullName || email, avatarUrl } };
  }
  return { recordingHere, person, shown: person?.id === user.id ? undefined : person };
}

/** Whether words may come at any moment, from whichever machine. */
export function useIsCanvasRecorded({ id, organization_id: orgId }: Canvas): boolean {
  const ongoing = useOngoingRecording();
  const everybody = useCanvasCollaborators(
    { canvasId: id, orgId, userId: undefined },
    { includeLoggedUser: true },
  );
  return ongoing?.canvasId === id || everybody.some(({ isRecordingSince }) => isRecordingSince);
}

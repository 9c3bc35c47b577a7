/*
 * Decides whether the recording pill is due before asking for its code. LateRecordingPill checks
 * the feature, the ongoing recording and the canvas in the address; Pill is mounted only past
 * these checks and shows nothing until its module is there.
 */
import { useLocation } from "@tanstack/react-router";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { canvasIdFromHref } from "@/client/core/links/link-address";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { env } from "@/shared/env/page-env";

const recordingPill = lateModule(() => import("./top-bar-recording-pill"));

/** The recording that runs, wherever its own canvas doesn't show it. */
export function LateRecordingPill() {
  const { features } = useFeaturesConfig();
  const recording = useOngoingRecording();
  // Selecting the id spares a render when the address changes but the canvas doesn't.
  const shownCanvasId = useLocation({
    select: ({ pathname }) => canvasIdFromHref(pathname, env.KORVEL_WEB_BASE_URL),
  });
  if (!features.unified_recording_pill || !recording || shownCanvasId === recording.canvasId) return null;
  // The key gives a recording on another canvas a fresh pill, without the hover state of the one
  // before.
  return <Pill key={recording.canvasId} recording={recording} />;
}

function Pill({ recording }: { readonly recording: RecordingData }) {
  const module = useLateModule(recordingPill);
  return module ? <module.TopBarRecordingPill recording={recording} /> : null;
}

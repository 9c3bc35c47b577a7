import { useLocation } from "@tanstack/react-router";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

const recordingPill = lateModule(() => import("./top-bar-recording-pill"));

/** The recording that runs, wherever its own canvas doesn't show it. */
export function LateRecordingPill() {
  const { features } = useFeaturesConfig();
  const recording = useOngoingRecording();
  const path = useLocation({ select: ({ pathname }) => pathname });
  if (!features.unified_recording_pill || !recording || path === `/m/${recording.canvasId}`) return null;
  return <Pill key={recording.canvasId} recording={recording} />;
}

function Pill({ recording }: { readonly recording: RecordingData }) {
  const module = useLateModule(recordingPill);
  return module ? <module.TopBarRecordingPill recording={recording} /> : null;
}

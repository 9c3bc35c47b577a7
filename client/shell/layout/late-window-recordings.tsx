import { useState } from "react";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { PromptedStart } from "@/client/meetings/recording/use-start-recording-from-pill";

const recordings = lateModule(() => import("@/client/meetings/recording/window-recordings"));

/** A window that opens for a recording is told so before it has the code for it. */
export function LateWindowRecordings() {
  const module = useLateModule(recordings);
  const [promptedStart, setPromptedStart] = useState<PromptedStart>();
  useBridgeEvent("start-recording-from-pill", setPromptedStart);
  return module ? <module.WindowRecordings promptedStart={promptedStart} /> : null;
}

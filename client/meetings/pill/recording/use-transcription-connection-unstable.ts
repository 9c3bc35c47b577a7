import { useState } from "react";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";

const NONE: ReadonlySet<AudioSource> = new Set();

/** Whether the words of any source may be late, because its connection is being made anew. */
export function useTranscriptionConnectionUnstable(): boolean {
  const [unstable, setUnstable] = useState(NONE);
  useBridgeEvent("transcription-connection-status", ({ source, status }) =>
    setUnstable((sources) => {
      const others = [...sources].filter((other) => other !== source);
      return new Set(status === "unstable" ? [...others, source] : others);
    }),
  );
  useBridgeEvent("ongoing-recording-stopped", () => setUnstable(NONE));
  return unstable.size > 0;
}

import { appBridge } from "@/client/core/bridge/app-bridge";
import { useHostValue } from "@/client/core/bridge/use-host-value";
import type { PillState } from "@/shared/bridge/payloads/meetings";

/** Until the host has answered. */
const UNKNOWN: PillState = {
  meetingPrompt: null,
  placement: { centerX: 31, bottom: 12 },
  pillVariant: "vertical",
  visible: false,
};

/** What the host wants this window to show, and where. */
export function usePillState(): PillState {
  const state = useHostValue({
    channel: "transcription-window:state",
    ask: () => appBridge.invoke("transcription-window:get-state"),
    failure: "Could not ask what the pill shows",
  });
  return state ?? UNKNOWN;
}

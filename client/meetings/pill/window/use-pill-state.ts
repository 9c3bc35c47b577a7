import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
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
  const [state, setState] = useState(UNKNOWN);
  useEffect(() => {
    // What is heard meanwhile is newer than the answer.
    let isAnswerNews = true;
    const stopListening = appBridge.on("transcription-window:state", (next) => {
      isAnswerNews = false;
      setState(next);
    });
    appBridge
      .invoke("transcription-window:get-state")
      .then((answer) => {
        if (answer && isAnswerNews) setState(answer);
      })
      .catch((error) => appBridge.logger.warn("Could not ask what the pill shows", { error }));
    return () => {
      isAnswerNews = false;
      stopListening();
    };
  }, []);
  return state;
}

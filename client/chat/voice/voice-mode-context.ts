/*
 * Carries the state of voice mode and its toggle to the components below a provider, and hands it
 * out through a hook that insists on one.
 */
import { createContext, use } from "react";
import type { RealtimeTranscriptEntry } from "./voice-transcript";

export interface VoiceMode {
  readonly showVoiceModeButton: boolean;
  readonly shouldShowRealtimeTranscript: boolean;
  readonly realtimeVoiceIsConnecting: boolean;
  readonly realtimeVoiceIsConnected: boolean;
  readonly transcriptEntries: readonly RealtimeTranscriptEntry[];
  readonly errorMessage: string | undefined;
  readonly toggle: () => void;
}

/**
 * Null marks a missing provider, which the hook turns into an error.
 */
export const VoiceModeContext = createContext<VoiceMode | null>(null);

export function useVoiceMode(): VoiceMode {
  const mode = use(VoiceModeContext);
  if (!mode) throw new Error("useVoiceMode must be used within VoiceModeProvider");
  return mode;
}

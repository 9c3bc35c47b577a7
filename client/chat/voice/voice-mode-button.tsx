/*
 * Draws the voice button from the shared voice state, or gives back the fallback when that state
 * hides the button. The icon follows the call: a waveform at rest, a spinner while connecting and
 * a square once connected. A press is passed on to the toggle of the context.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useVoiceMode } from "./voice-mode-context";

interface VoiceModeButtonProps {
  readonly canChat: boolean;
  readonly sendButtonClasses?: string | undefined;
  /** Stands there while there is something to send. */
  readonly fallback: ReactNode;
}

/** Begins and ends a talk with Korvel. */
export function VoiceModeButton({ canChat, sendButtonClasses, fallback }: VoiceModeButtonProps) {
  const { showVoiceModeButton, realtimeVoiceIsConnecting, realtimeVoiceIsConnected, errorMessage, toggle } =
    useVoiceMode();
  if (!showVoiceModeButton) return fallback;
  const label = realtimeVoiceIsConnected ? "End voice mode" : "Talk to Korvel";
  // The last error shows up only in the tooltip and only while not connected; the accessible label
  // keeps naming the action. An empty message falls back to the label too.
  const tooltip = realtimeVoiceIsConnected ? label : errorMessage || label;
  return (
    <Tooltip content={tooltip} side="top">
      <Button
        size="iconXsRounded"
        aria-label={label}
        disabled={!canChat || realtimeVoiceIsConnecting}
        analyticsId="voice-mode"
        analyticsCategory="canvas-chat"
        onClick={toggle}
        className={cn("relative z-10", sendButtonClasses)}
      >
        {realtimeVoiceIsConnecting ? (
          <Icon name="IconLoader" size={14} className="animate-spin motion-reduce:animate-none" />
        ) : realtimeVoiceIsConnected ? (
          <span className="size-2 rounded-[1.5px] bg-current" />
        ) : (
          <Icon name="IconWaveform" size={14} />
        )}
      </Button>
    </Tooltip>
  );
}

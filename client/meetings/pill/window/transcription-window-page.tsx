/*
 * Draws a prompt, a pill or nothing, from the window's state and the ongoing recording. Sound
 * capture and presence hang on the recording at the top, outside the content that depends on
 * `visible`, so hiding the pill doesn't end them. Answers to a prompt go to the host as messages
 * with its id, and what comes of them returns as new state.
 */
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp, isWindowsUserAgent } from "@/client/core/device/device";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { useSession } from "@/client/core/session/session";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { OverlayCloseEventContext } from "@/client/kit/menus/overlay-close";
import { captureSound } from "@/client/meetings/pill/capture/capture-sound";
import { MeetingPromptCard } from "@/client/meetings/pill/prompt/meeting-prompt-card";
import { RecordingPill } from "@/client/meetings/pill/recording/recording-pill";
import type { MeetingPrompt, PillState } from "@/shared/bridge/payloads/meetings";
import { promptSize } from "@/shared/meetings/pill-size";
import { recordingPillDragHandler } from "./drag-handler";
import { CONTENT_MARK, useClickThrough } from "./use-click-through";
import { usePillState } from "./use-pill-state";

// Shared documents take a while to load: the sound of a recording doesn't wait for them.
const presence = lateModule(() => import("./recording-presence"));

/** The small window above all others: the pill of a recording, or the question whether to make one. */
export function TranscriptionWindowPage() {
  const recording = useOngoingRecording();
  const recordingId = recording?.recordingId;
  // Depends on the id alone, so other changes to the recording leave the capture running. What
  // captureSound returns serves as the cleanup when the id changes or the page goes.
  useEffect(() => {
    // Elsewhere the host hears the machine itself.
    const hearsHere = recordingId && isDesktopApp() && isWindowsUserAgent();
    return hearsHere ? captureSound() : undefined;
  }, [recordingId]);
  return (
    <OverlayCloseEventContext value={true}>
      {recording && <LatePresence recording={recording} />}
      <WindowContent />
    </OverlayCloseEventContext>
  );
}

/**
 * The import in the type is erased and loads nothing; until the module is there, nothing is drawn.
 */
function LatePresence(props: Parameters<typeof import("./recording-presence").RecordingPresence>[0]) {
  const module = useLateModule(presence);
  return module ? <module.RecordingPresence {...props} /> : null;
}

function WindowContent() {
  const { meetingPrompt, visible, ...place } = usePillState();
  const recording = useOngoingRecording();
  // Stands before the early returns, because hooks have to run on every render, and so learns of a
  // hidden window too.
  useClickThrough(visible);
  if (!visible) return null;
  // A prompt goes before a recording when both are there.
  if (meetingPrompt) return <Prompt prompt={meetingPrompt} {...place} />;
  return <RecordingPill recording={recording} {...place} />;
}

interface PromptProps extends Pick<PillState, "placement" | "pillVariant"> {
  readonly prompt: MeetingPrompt;
}

function Prompt({ prompt, placement, pillVariant }: PromptProps) {
  const defaultLanguage = useSession().user?.effective_transcription_language ?? null;
  const size = promptSize(pillVariant);
  const start = (language: string | null) => {
    appBridge.send("transcription-window:start-meeting", { id: prompt.id, language });
  };
  // Passes over a press meant for another prompt, and one that comes while the start is under way.
  useBridgeEvent("transcription-window:join-shortcut-pressed", ({ id }) => {
    if (id === prompt.id && !prompt.isStarting) start(defaultLanguage);
  });
  // The card's drag handler gets no click function, so the drag begins at the press, without a
  // threshold.
  return (
    <div
      {...CONTENT_MARK}
      className="fixed flex flex-col rounded-xl bg-popover p-2.5 shadow-popover"
      style={{ ...size, left: placement.centerX - size.width / 2, bottom: placement.bottom }}
    >
      <MeetingPromptCard
        prompt={prompt}
        defaultLanguage={defaultLanguage}
        onStart={start}
        onDismiss={() => appBridge.send("transcription-window:dismiss-meeting", { id: prompt.id })}
        onDrag={recordingPillDragHandler()}
      />
    </div>
  );
}

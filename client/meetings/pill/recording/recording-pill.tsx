/*
 * Puts the pill where the host's placement says and, once opened, the transcript panel above,
 * below or beside it. One button covers the whole pill: a mouse press goes through the drag
 * handler, which toggles the panel on release if the pointer hardly moved, and a keyboard click
 * toggles it directly. The stop function and the connection state are obtained once here and serve
 * both pill and panel. The stop control, the language selector and the panel wait for a recording,
 * while the pill itself is drawn without one.
 */
import { type KeyboardEvent, useRef, useState } from "react";
import { cn } from "@/client/kit/cn";
import { placePanel, placePanelBeside } from "@/client/meetings/pill/window/content-placement";
import { recordingPillDragHandler } from "@/client/meetings/pill/window/drag-handler";
import { CONTENT_MARK } from "@/client/meetings/pill/window/use-click-through";
import { useWindowSize } from "@/client/meetings/pill/window/use-window-size";
import { useStopOngoingRecording } from "@/client/meetings/recording/stop/use-stop-ongoing-recording";
import { RecordingPillTranscriptProvider } from "@/client/meetings/transcript/recording-pill-transcript";
import type { PillState, RecordingData } from "@/shared/bridge/payloads/meetings";
import { PILL_SIZES } from "@/shared/meetings/pill-size";
import { LiveRecordingPanel } from "./live-recording-panel";
import { RecordingIndicator } from "./recording-indicator";
import { RecordingStopControl } from "./recording-stop-control";
import { TranscriptionLanguageSelector } from "./transcription-language-selector";
import { useTranscriptionConnectionUnstable } from "./use-transcription-connection-unstable";

interface RecordingPillProps extends Pick<PillState, "placement" | "pillVariant"> {
  /** Null for the moment between the window's coming and the host's word of the recording. */
  readonly recording: RecordingData | null;
}

/** Says that this machine records. A click opens what was said, a press that moves takes the pill elsewhere. */
export function RecordingPill({ recording, placement, pillVariant }: RecordingPillProps) {
  // Also tells the transcript provider whether to fetch. Nothing here resets it when `recording`
  // changes, so an open panel stays open over a change of language.
  const [isPanelOpen, setIsPanelOpen] = useState(false);
  // Heard here and not in the panel, so that a status that comes while the panel is closed is
  // known when it opens.
  const isConnectionUnstable = useTranscriptionConnectionUnstable();
  const windowSize = useWindowSize();
  const opener = useRef<HTMLButtonElement>(null);
  const stop = useStopOngoingRecording();
  const size = PILL_SIZES[pillVariant];
  // Decides the direction of the row and the side of the panel; the vertical pill also carries a
  // compact language selector.
  const isHorizontal = pillVariant === "horizontal";

  // The drag handler holds this function from press to release, so the new value is worked out
  // from the state at the release.
  const togglePanel = () => setIsPanelOpen((isOpen) => !isOpen);
  // React hands events from portals up the component tree, so a key pressed in a menu can arrive
  // here though its target lies outside this element.
  const closeByKey = (event: KeyboardEvent<HTMLElement>) => {
    // Menus of the panel stand elsewhere in the page and close by themselves.
    if (event.key !== "Escape" || !event.currentTarget.contains(event.target as Node)) return;
    setIsPanelOpen(false);
    // The control that had the focus may go away with the panel, while the opener stays.
    opener.current?.focus();
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only hears the key from the controls inside it.
    <div onKeyDown={closeByKey}>
      <div
        {...CONTENT_MARK}
        className={cn(
          "group fixed flex items-center rounded-full bg-popover shadow-popover",
          isHorizontal ? "justify-center gap-1.5" : "flex-col justify-between py-3",
        )}
        style={{ ...size, left: placement.centerX - size.width / 2, bottom: placement.bottom }}
      >
        <button
          ref={opener}
          type="button"
          aria-label="Transcript"
          aria-expanded={isPanelOpen}
          className="absolute inset-0 rounded-full"
          onMouseDown={recordingPillDragHandler(togglePanel)}
          // The pointer's clicks have been acted on when the button was let go.
          onClick={({ detail }) => detail === 0 && togglePanel()}
        />
        <RecordingIndicator isRecording={recording !== null} isConnectionUnstable={isConnectionUnstable}>
          {recording && <RecordingStopControl onStop={stop} />}
        </RecordingIndicator>
        {recording && !isHorizontal && (
          <TranscriptionLanguageSelector recording={recording} isCompact contentSide="right" />
        )}
      </div>
      {recording && (
        <RecordingPillTranscriptProvider canvasId={recording.canvasId} shouldFetch={isPanelOpen}>
          {isPanelOpen && (
            <div
              {...CONTENT_MARK}
              className="fixed flex animate-appear flex-col rounded-xl bg-popover shadow-popover"
              style={(isHorizontal ? placePanel : placePanelBeside)(placement, windowSize)}
            >
              <LiveRecordingPanel
                languageSelector={<TranscriptionLanguageSelector recording={recording} />}
                isConnectionUnstable={isConnectionUnstable}
                onStop={stop}
              />
            </div>
          )}
        </RecordingPillTranscriptProvider>
      )}
    </div>
  );
}

/*
 * Shows a running recording as a small pill with a card that opens below it. The pill leads to the
 * canvas or stops the recording, and the card holds the live panel and the language menu. Hover
 * and menu together decide whether the card is open, and the same value tells the transcript
 * provider when to fetch.
 */
import { useRouter } from "@tanstack/react-router";
import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import { LiveRecordingPanel } from "@/client/meetings/pill/recording/live-recording-panel";
import { RecordingIndicator } from "@/client/meetings/pill/recording/recording-indicator";
import { RecordingStopControl } from "@/client/meetings/pill/recording/recording-stop-control";
import { TranscriptionLanguageSelector } from "@/client/meetings/pill/recording/transcription-language-selector";
import { useTranscriptionConnectionUnstable } from "@/client/meetings/pill/recording/use-transcription-connection-unstable";
import { useStopOngoingRecording } from "@/client/meetings/recording/stop/use-stop-ongoing-recording";
import { RecordingPillTranscriptProvider } from "@/client/meetings/transcript/recording-pill-transcript";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

/** The recording whose canvas isn't in view: the way there, what is being said, and the end of it. */
export function TopBarRecordingPill({ recording }: { readonly recording: RecordingData }) {
  const router = useRouter();
  const [isHovered, setIsHovered] = useState(false);
  // Kept apart from the hover so that the card survives the pointer's move into the menu:
  // isHovered false and isChoosingLanguage true still make isOpen true. Once the menu closes, the
  // hover alone decides again.
  const [isChoosingLanguage, setIsChoosingLanguage] = useState(false);
  // Indicator and panel get the same value, so pill and card agree about the connection. The stop
  // callback is shared between them in the same way.
  const isConnectionUnstable = useTranscriptionConnectionUnstable();
  const stop = useStopOngoingRecording();
  // The menu stands outside the card: who chooses there has left it.
  const isOpen = isHovered || isChoosingLanguage;

  const { canvasId, chatId } = recording;
  const openCanvas = () => {
    // A click doesn't move the pointer away, so the hover is ended by hand. Otherwise the card
    // could stay open, and the transcript wanted, until the pill goes.
    setIsHovered(false);
    // With canvasId "memo_1" and chatId "chat_1" this leads to "/m/memo_1?chatId=chat_1". Without
    // a chat the search is an empty object, so no empty chatId gets into the address.
    void router.navigate({ to: "/m/$canvasId", params: { canvasId }, search: chatId ? { chatId } : {} });
  };
  // The trigger is rendered as a div so that it may hold a button. That button fills the pill as a
  // sibling of the indicator, not as its parent, which keeps the stop control out of it. The span
  // on top ignores the pointer, so clicks on its bare parts reach the button below.
  return (
    <RecordingPillTranscriptProvider canvasId={canvasId} shouldFetch={isOpen}>
      <HoverCard open={isOpen} onOpenChange={setIsHovered}>
        <HoverCardTrigger
          {...HOVER_CARDS.word}
          data-testid="topbar-recording-pill"
          render={<div />}
          className="group relative flex h-8 w-13 shrink-0 items-center justify-center"
        >
          <Button
            variant="ghost"
            size="xs"
            aria-label="Open recording canvas"
            tabIndex={-1}
            analyticsId="open-recording-canvas"
            analyticsCategory="topbar"
            className="absolute inset-x-0 inset-y-0.5 h-auto rounded-full bg-background shadow-raised hover:bg-elevation-2"
            onClick={openCanvas}
          />
          <span className="pointer-events-none relative flex items-center gap-1.5">
            <RecordingIndicator isRecording isConnectionUnstable={isConnectionUnstable}>
              <RecordingStopControl onStop={stop} />
            </RecordingIndicator>
          </span>
        </HoverCardTrigger>
        <HoverCardContent
          side="bottom"
          align="end"
          sideOffset={8}
          className="flex h-60 w-80 max-w-[calc(100vw-2rem)] flex-col p-0"
        >
          <LiveRecordingPanel
            isConnectionUnstable={isConnectionUnstable}
            onStop={stop}
            languageSelector={
              <TranscriptionLanguageSelector
                recording={recording}
                open={isChoosingLanguage}
                onOpenChange={setIsChoosingLanguage}
                contentSide="bottom"
              />
            }
          />
        </HoverCardContent>
      </HoverCard>
    </RecordingPillTranscriptProvider>
  );
}

import { appBridge } from "@/client/core/bridge/app-bridge";
import { getOngoingRecording } from "@/client/core/features/ongoing-recording";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";

interface CardActions {
  readonly startNotes: (language: string | null | undefined) => void;
  readonly dismiss: () => void;
}

/** What the main button of a card does. `language` is the one chosen beside it. */
export function notificationCardPrimaryAction(
  item: NotificationItem,
  { startNotes, dismiss }: CardActions,
  language?: string,
): void {
  switch (item.type) {
    case "incoming-calendar-event":
      // The card stays, to show the meeting while notes are taken.
      startNotes(language ?? item.transcriptionLanguage);
      return;
    case "microphone-became-active":
      startNotes(language ?? item.transcriptionLanguage);
      break;
    case "should-stop-recording":
      appBridge.logger.info("Stopping transcription from notification window");
      stopRecording();
      break;
    case "language-detection-suggestion":
      appBridge.send("change-transcription-language", { language: item.detectedLanguage });
      break;
    case "meeting-notes-ready":
      appBridge.send("notification-window:navigate", { href: `/m/${item.canvasId}?chatId=${item.chatId}` });
      break;
    case "push-notification":
      if (item.route) appBridge.send("notification-window:navigate", { href: item.route });
      break;
    case "recording-will-auto-stop":
    case "recording-consent-reminder":
      // The host goes on recording once the card is put away.
      break;
  }
  dismiss();
}

/** Ends the recording that the card was shown for; the assistant then writes the notes. */
export function stopRecording(): void {
  const recordingId = getOngoingRecording()?.recordingId;
  appBridge.send("stop-transcription", { ...(recordingId && { recordingId }), shouldTriggerAgent: true });
}

import type { Payload } from "@/shared/bridge/bridge";
import type { HostMessage, HostMessages } from "@/shared/bridge/channels";
import type { AudioSource, NotificationPayload } from "@/shared/bridge/payloads/meetings";
import type { Recorder } from "./recorder";
import type { SessionContext } from "./session-state";

/** Rooms of the host that a recording tells and asks. A build may leave each of them out. */
export interface RecordingNeighbours {
  readonly menuBarTray?: { setIsRecording(isRecording: boolean): void };
  readonly notificationWindow?: {
    isVisible(): boolean;
    /** Cards are shown one over the other: a further one hides none. */
    isStacked(): boolean;
    show(card: NotificationPayload): void;
    close(): void;
    dismissNotificationsByType(type: NotificationPayload["type"]): void;
    sendEvent<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void;
  };
  readonly meetingDetection?: {
    /** Nothing else starts a recording by itself for a while. */
    markRecordingStartRequested(): void;
    clearRecordingStartRequest(): void;
    /** Forgets the recording, and the stop that was planned for it. */
    resetAfterRecording(): void;
  };
  readonly getAutoStopRecordingsEnabled?: () => boolean;
  readonly languageDetection?: {
    bufferAudioForLanguageDetection(
      recorder: Recorder,
      source: AudioSource,
      samples: Int16Array,
      session: SessionContext,
    ): void;
    checkStreamingConfidenceForRedetection(recorder: Recorder, confidence: number): void;
    reset(): void;
  };
}

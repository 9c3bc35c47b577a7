import type { CalendarEvent, MeetingApp, TranscriptItem } from "@/api/types";

export type AudioSource = "system" | "microphone";

/** The recording that runs on this machine: made by a page, kept by the host, told to every window. */
export interface RecordingData {
  recordingId: string;
  organizationId: string;
  canvasId: string;
  chatId: string;
  /** ISO 8601; every time of the transcript counts from it. */
  startTime: string;
  calendarEvent: CalendarEvent | null;
  triggerProcess: MeetingApp | null;
  startedFromNotification: boolean;
  /** "multi" recognises languages by itself; null is the host's usual language. */
  language: string | null;
}

export interface RecordingStart extends RecordingData {
  keyterms?: string[];
  /** The pill's prompt that the start came from. */
  meetingPromptId?: string;
}

export interface RecordingStop {
  /** The recording that is meant: a late stop must not end the next one. Without it, whichever runs. */
  recordingId?: string;
  shouldTriggerAgent: boolean;
  /** The assistant's mode for working on the recording. */
  modeOverride?: string;
  /** True unless given. */
  shouldNotifyRenderer?: boolean;
}

export interface RecordingStopped {
  recording: RecordingData;
  shouldTriggerAgent: boolean;
  modeOverride?: string;
  /** Whether this is the one window that acts on the stop. */
  isStopOwner: boolean;
}

export interface CollaboratorStop {
  /** The canvas whose recording is meant; a recording on another one goes on. */
  canvasId: string;
  userName: string;
  /** Whether the collaborator records from now on. */
  isTakeover: boolean;
  /** The collaborator has no chat in which the assistant could write them. */
  needsNotes?: boolean;
}

/** One speaker's consecutive words. */
export interface TranscriptSegment {
  confidence: number;
  start_time: string;
  end_time: string;
  language: string;
  speaker: number;
  text: string;
  wordsCount: number;
  source: AudioSource;
  voice_model: string;
  voice_model_version: string;
  voice_model_uuid: string;
  /** Whether the words may still change. */
  isInterim?: boolean;
}

export interface StoredTranscript {
  transcripts: TranscriptItem[];
  ongoingRecording: RecordingData;
}

export interface LiveTranscript {
  source: AudioSource;
  channel: number;
  /** Results of an older session must not reach a newer one. */
  sessionEpoch: number;
  transcripts: TranscriptSegment[];
  ongoingRecording: RecordingData;
}

export type AudioLevels = { [source in AudioSource]?: number } & { timestamp: number };

export interface CapturedAudio {
  /** 16-bit samples. */
  chunk: Uint8Array;
  sampleRate: number;
  channelsCount: number;
  source: AudioSource;
}

export type PermissionState = "granted" | "denied" | "not-determined" | "restricted" | "unknown";

export interface RecordingPermissions {
  audioCapture: PermissionState;
  microphone: PermissionState;
}

/** A microphone, as the system names it. */
export interface InputDevice {
  name: string;
}

export type NotificationPayload =
  | {
      type: "incoming-calendar-event";
      calendarEvent: CalendarEvent;
      triggerProcess?: MeetingApp;
      /** Whether the recording started by itself. */
      autoStartTriggered?: boolean;
    }
  | { type: "microphone-became-active"; triggerProcess: MeetingApp; autoStartTriggered?: boolean }
  | { type: "should-stop-recording" }
  | { type: "recording-will-auto-stop" }
  | { type: "recording-consent-reminder" }
  | { type: "language-detection-suggestion"; detectedLanguage: string; currentLanguage: string }
  | { type: "meeting-notes-ready"; canvasId: string; chatId: string }
  | { type: "push-notification"; title: string; body?: string; route?: string };

export type NotificationItem = NotificationPayload & {
  uuid: string;
  isMicActive: boolean;
  noAnimation?: boolean;
  transcriptionLanguage?: string | null;
};

/** The recording that a card or an automatic start asks the main window to begin. */
export interface NotificationRecordingStart {
  calendarEvent?: CalendarEvent;
  triggerProcess?: MeetingApp;
  transcriptionLanguage?: string | null;
  forceStartRecording?: boolean;
}

export interface MeetingPrompt {
  id: string;
  triggerProcess: MeetingApp;
  isStarting: boolean;
  error: string | null;
}

export interface PillState {
  meetingPrompt: MeetingPrompt | null;
  /** The place at which the page draws the pill, in pixels of the window. */
  placement: { centerX: number; bottom: number };
  pillVariant: "vertical" | "horizontal";
  visible: boolean;
}

export interface MeetingEventReference {
  calendarEventId: string;
  eventStartAt: string;
}

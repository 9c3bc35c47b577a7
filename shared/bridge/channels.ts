import type { ApiError, CalendarEvent, CurrentUser, PageInfo } from "@/api/types";
import type { EnvValue } from "@/shared/env/overrides";
import type { AccountSwitch, ListedAccount } from "./payloads/accounts";
import type { ComputerUseActivity, ComputerUseSettings } from "./payloads/computer-use";
import type { FeaturesSnapshot } from "./payloads/features";
import type {
  AudioLevels,
  AudioSource,
  CapturedAudio,
  CollaboratorStop,
  InputDevice,
  LiveTranscript,
  MeetingEventReference,
  MeetingPrompt,
  NotificationItem,
  NotificationPayload,
  NotificationRecordingStart,
  PillState,
  RecordingData,
  RecordingPermissions,
  RecordingStart,
  RecordingStop,
  RecordingStopped,
  StoredTranscript,
} from "./payloads/meetings";
import type { ShortcutSettings, ShortcutStatus } from "./payloads/shortcuts";
import type { LocalSkillCandidate, PackagedSkill } from "./payloads/skills";
import type { DraggedTab, DraggedTabPicture, GrabOffset, Tab, TabsState } from "./payloads/tabs";
import type { RcChannelOptIn, RcChannelSelection, VersionInfo } from "./payloads/updates";

type None = undefined;

/** The answer by which the service ended the session, if a page heard one: every window tells the person. */
type SignOutCause = ApiError | undefined;

/** A request's payload and the host's answer. */
interface Call<Payload, Answer> {
  payload: Payload;
  answer: Answer;
}

export type ThemePreference = "system" | "light" | "dark";

export interface LogLine {
  level: "error" | "warn" | "info" | "debug";
  message: string;
  metadata: Record<string, unknown>;
}

export interface CanvasTarget {
  canvasId: string;
  chatId: string | null;
  focusChatInput: boolean;
  initialPrompt?: string;
}

/** The outcome of a change to the coding assistant's configuration. */
interface ConfigurationChange {
  success: boolean;
  error?: string;
}

/** The requests of pages to the host: exactly one handler answers each. */
export interface Requests {
  "capture-screenshot": Call<None, Uint8Array>;
  "get-mission-control-locator-enabled": Call<None, boolean>;

  "tab-drag:drop": Call<DraggedTab, { outcome: "transferred" | "none" }>;
  "tab-drag:ghost-show": Call<DraggedTabPicture, None>;
  "tab-drag:merge-window": Call<{ tab: Tab }, None>;
  "tab-drag:preview": Call<DraggedTab, { hasTarget: boolean }>;
  "tab-window:open-window-for-tab": Call<{ tab: Tab; windowId: string } & GrabOffset, { reused: boolean }>;

  "get-global-ask-shortcut-status": Call<None, ShortcutStatus>;
  "set-global-ask-shortcut-settings": Call<ShortcutSettings, ShortcutStatus>;

  "get-debug-data": Call<
    None,
    { appData: { appPath: string; appDataPath: string; userDataPath: string; logsDir: string } }
  >;
  "get-open-at-login": Call<None, boolean>;
  "get-was-opened-at-login": Call<None, boolean>;
  "install-claude-mcp": Call<{ mcpUrl: string; mcpName: string }, ConfigurationChange>;
  "read-claude-config": Call<None, Record<string, { url: string }>>;
  "uninstall-claude-mcp": Call<{ mcpName: string }, ConfigurationChange>;

  "get-current-version-info": Call<None, VersionInfo>;
  "get-rc-channel-selection": Call<None, RcChannelSelection | null>;
  "get-update-download-state": Call<None, { isDownloadingUpdate: boolean }>;

  "package-local-skill": Call<{ candidateId: string }, PackagedSkill>;
  "scan-local-skills": Call<None, { candidates: LocalSkillCandidate[] }>;

  "download-file": Call<{ url: string; filename: string }, None>;

  /** The active account's token, which pages hold in memory only; null when nobody is signed in. */
  "get-access-token": Call<None, string | null>;
  "get-accounts": Call<None, ListedAccount[]>;
  /** The S256 challenge of the verifier that the host holds for the next sign-in. */
  "get-code-challenge": Call<None, string>;
  "sign-out-current-account": Call<None, { nextUserId: string | null }>;
  /** False when that account is no longer signed in. */
  "switch-account": Call<{ userId: string; route: string | null }, boolean>;

  "get-features-config": Call<None, FeaturesSnapshot | null>;

  "computer-use:get-activity": Call<None, ComputerUseActivity | null>;
  "computer-use:get-settings": Call<None, ComputerUseSettings>;
  "computer-use:request-permission": Call<
    { permission: "accessibility" | "screen-recording" },
    ComputerUseSettings
  >;
  "computer-use:restart-for-screen-recording": Call<None, boolean>;
  "computer-use:set-enabled": Call<{ enabled: boolean }, ComputerUseSettings>;
  "computer-use:stop": Call<None, None>;

  /** Applications are listed by their display names. */
  "get-auto-record-apps-allowlist": Call<None, string[]>;
  "get-auto-record-calendar-events-enabled": Call<None, boolean>;
  "get-auto-stop-recordings-enabled": Call<None, boolean>;
  "get-default-input-device": Call<None, InputDevice | null>;
  "get-meeting-detection-enabled": Call<None, boolean>;
  "get-meeting-detection-excluded-apps": Call<None, string[]>;
  "get-meeting-join-shortcut-status": Call<None, ShortcutStatus>;
  "get-menu-bar-meetings-enabled": Call<None, boolean>;
  "get-ongoing-recording": Call<None, RecordingData | null>;
  "get-permissions-status": Call<None, RecordingPermissions>;
  "get-show-non-meeting-events": Call<None, boolean>;
  "is-transcription-available": Call<None, boolean>;
  "notification-window:get-data": Call<None, NotificationItem | null>;
  "notification-window:get-stack-data": Call<None, NotificationItem[]>;
  "request-audio-capture-permission": Call<None, boolean>;
  "request-microphone-permission": Call<None, boolean>;
  "set-meeting-join-shortcut-settings": Call<ShortcutSettings, ShortcutStatus>;
  "test-recording-permissions": Call<None, RecordingPermissions>;
  "transcription-window:get-state": Call<None, PillState>;
}

/** Messages of pages to the host: any number of listeners hears them, nothing is answered. */
export interface PageMessages {
  "dev:override-env": { key: string; value: EnvValue };
  "dev:reset-env-overrides": None;

  log: LogLine;
  "page-zoom-changed": None;

  "app-did-boot": None;
  "app-did-render-route": None;
  "set-app-theme": { theme: ThemePreference };
  "set-dialog-overlay-active": { isActive: boolean };
  "set-mission-control-locator-enabled": { enabled: boolean };

  "tab-window:state-changed": TabsState & { activePath: string };
  /** Brings back the window that was closed last, with its tabs. */
  "tab-window:reopen-window": None;
  "user-loaded": CurrentUser | null;

  "tab-drag:begin-window": None;
  "tab-drag:end-window": { commit: boolean };
  "tab-drag:ghost-dismiss": None;

  "global-ask-window:hide": None;
  "global-ask-window:navigate": { href: string };
  "global-ask-window:open-canvas": { canvasId: string; chatId: string | null };
  "global-ask-window:open-main-app": None;
  "global-ask-window:set-interaction-active": { isActive: boolean };

  /** The chat that the sending window shows; null when it shows none. */
  "desktop-notification:chat-on-screen": { chatId: string | null };
  "desktop-notification:set-badge-count": { count: number };
  "set-open-at-login": { openAtLogin: boolean };

  "check-for-updates": None;
  "force-install-update": None;
  "install-update": None;
  "request-rc-channel-opt-in-change": RcChannelOptIn;
  "set-rc-channel-opt-in": RcChannelSelection;

  "begin-add-account": None;
  "sign-out": SignOutCause;

  "dev:simulate-deeplink": { deeplink: string };

  "features-config-loaded": FeaturesSnapshot;
  "request-features-config-refresh": None;

  "calendar-connected": None;
  "calendar-disconnected": None;
  "change-transcription-language": { language: string };
  "collab-stop-recording-received": CollaboratorStop;
  "meeting-notes:ready": { canvasId: string; chatId: string };
  "navigate-to-recording-canvas": CanvasTarget;
  "notification-window:close": None;
  "notification-window:dismiss-notification": { uuid: string };
  "notification-window:drag-end": None;
  /** The pointer's place in pixels of the screen. */
  "notification-window:drag-move": { mouseX: number; mouseY: number };
  "notification-window:navigate": { href: string };
  "notification-window:open": NotificationPayload;
  "notification-window:open-event-settings": MeetingEventReference;
  "notification-window:record-clicked": NotificationRecordingStart;
  "notification-window:set-height": { height: number };
  "notification-window:set-ignore-mouse-events": { ignore: boolean };
  "notification-window:set-join-shortcut-available": { uuid: string; available: boolean };
  "notification-window:start-drag": { mouseX: number; mouseY: number };
  /** The page has seen to all that a stopped recording left to do, above all its notes. */
  "recording-finished": { recordingId: string };
  "recording-start-requested": None;
  "set-auto-record-apps-allowlist": { apps: string[] };
  "set-auto-record-calendar-events-enabled": { enabled: boolean };
  "set-auto-stop-recordings-enabled": { enabled: boolean };
  "set-meeting-detection-enabled": { enabled: boolean };
  "set-meeting-detection-excluded-apps": { apps: string[] };
  "set-menu-bar-meetings-enabled": { enabled: boolean };
  "set-show-non-meeting-events": { enabled: boolean };
  "start-transcription": RecordingStart;
  "stop-transcription": RecordingStop;
  "transcription-window:close": None;
  "transcription-window:dismiss-meeting": { id: string };
  "transcription-window:drag-end": None;
  "transcription-window:drag-move": { mouseX: number; mouseY: number };
  "transcription-window:meeting-start-failed": { id: string; error: string };
  "transcription-window:navigate": { href: string };
  "transcription-window:set-ignore-mouse-events": { ignore: boolean };
  "transcription-window:start-drag": { mouseX: number; mouseY: number };
  "transcription-window:start-meeting": { id: string; language: string | null };
  "windows-audio-capture-chunk": CapturedAudio;
  "windows-audio-capture-error": { error: string };
  "windows-audio-output-state": { headphonesConnected: boolean };
}

/** Messages of the host to pages. */
export interface HostMessages {
  "manual-update-completed": { version: string };

  /** The theme in force, for windows that don't choose one. */
  "app-theme-changed": { theme: "light" | "dark" };
  "app-theme-preference-changed": { theme: ThemePreference };
  /** Its user closed the window, which goes on out of sight. */
  "main-window:closed": None;
  "main-window:mission-control-locator-state": { isVisible: boolean };

  "tab-window:adopt-tabs": TabsState;
  /** Asks the window to forget the stored tabs of a popout window that is gone for good. */
  "tab-window:forget-tabs": { windowId: string };
  "tab-window:reset-tabs": None;

  "tab-drag:handoff-end": None;
  /** `localX` is the pointer's place across the receiving page. */
  "tab-drag:handoff-move": { localX: number };
  "tab-drag:insert": { tab: Tab; localX: number; withHandoff: boolean; isPreview: boolean };
  "tab-drag:preview-clear": None;
  "tab-drag:request-merge": { screenX: number; screenY: number };
  "tab-drag:window-merged": None;
  "tab-window:adopt-tab": { tab: Tab };

  "global-ask-shortcut-status-changed": ShortcutStatus;
  "global-ask-window:hidden": None;
  "global-ask-window:shown": None;
  "navigate-to-canvas": CanvasTarget;

  "rc-channel-opt-in-change-requested": RcChannelOptIn;
  "rc-channel-selection-updated": RcChannelSelection;
  /** Tells the version on offer, also after an "install-update" that the host declined. */
  "update-available": VersionInfo;
  "update-download-state-changed": { isDownloadingUpdate: boolean };
  "update-not-available": None;

  "new-agent": None;
  "new-chat": None;
  "new-memo": None;
  "new-memo-with-recording": None;
  "new-tab": None;
  "open-dev-settings": None;
  "open-settings": None;
  "open-shortcuts-help": None;

  "app-info-header-changed": None;
  "force-upgrade": None;

  "access-token-changed": string | null;
  "account-switched": AccountSwitch;
  "auth-callback": None;
  "code-challenge-updated": string;
  "sign-out": SignOutCause;

  /** `userId` names the signed-in account that the link is meant for, when it isn't the one in use. */
  "app-deeplink": { route: string; userId?: string };

  "user-events:inbox-changed": None;

  "features-config-refresh-requested": None;
  "features-config-updated": FeaturesSnapshot;

  "computer-use:activity-changed": ComputerUseActivity | null;

  "audio-levels": AudioLevels;
  "calendar-events-synced": { data: CalendarEvent[]; page_info: PageInfo };
  "collab-stop-recording-received": CollaboratorStop;
  "default-input-device-changed": InputDevice | null;
  "meeting-join-shortcut-status-changed": ShortcutStatus;
  "meeting-notes:show-toast": { canvasId: string; chatId: string };
  "menu-bar-meetings-changed": { enabled: boolean };
  "mic-activity": { isMicActive: boolean };
  "notification-window:join-shortcut-pressed": { uuid: string };
  "notification-window:set-data": NotificationItem | null;
  "notification-window:set-stack-data": NotificationItem[];
  "ongoing-recording-created": RecordingData;
  "ongoing-recording-stopped": None;
  "open-calendar-event": {
    calendarEventId: string;
    calendarEventCalendarId: string | null;
    canvasId?: string;
  };
  "open-meetings-event-settings": MeetingEventReference;
  "start-recording-from-join-shortcut": { calendarEvent?: CalendarEvent };
  "start-recording-from-notification": NotificationRecordingStart;
  "start-recording-from-pill": Pick<MeetingPrompt, "id" | "triggerProcess"> & { language: string | null };
  "transcription-connection-status": { source: AudioSource; status: "stable" | "unstable" };
  "transcription-data": StoredTranscript;
  "transcription-error": { message: string };
  "transcription-interim-data": LiveTranscript;
  "transcription-stopped": RecordingStopped;
  "transcription-window:join-shortcut-pressed": { id: string };
  "transcription-window:state": PillState;
}

export type Request = keyof Requests;
export type PageMessage = keyof PageMessages;
export type HostMessage = keyof HostMessages;

/** Messages that are told once or pass on a person's wish: a page that is still being built mustn't miss them. */
export const KEPT_CHANNELS: ReadonlySet<string> = new Set<HostMessage>([
  "app-deeplink",
  "manual-update-completed",
  "navigate-to-canvas",
  "new-agent",
  "new-chat",
  "new-memo",
  "new-memo-with-recording",
  "new-tab",
  "open-calendar-event",
  "open-dev-settings",
  "open-meetings-event-settings",
  "open-settings",
  "open-shortcuts-help",
  "start-recording-from-join-shortcut",
  "start-recording-from-notification",
  "start-recording-from-pill",
]);

/** Channels so busy that a log line for each message would drown the log, or feed it with itself. */
export const QUIET_CHANNELS: ReadonlySet<string> = new Set<PageMessage | HostMessage>([
  "audio-levels",
  "transcription-interim-data",
  "log",
  "windows-audio-capture-chunk",
]);

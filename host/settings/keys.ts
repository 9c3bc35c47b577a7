import type { Point, Rectangle } from "@/host/platform/window";
import type { StoredAccount } from "@/shared/bridge/payloads/accounts";

export interface PopoutWindowEntry {
  readonly id: string;
  readonly path: string;
  readonly bounds: Rectangle;
  /** Whose tabs it shows. It stays closed while somebody else is active. */
  readonly userId?: string;
}

export interface LastUser {
  readonly email: string;
  readonly id: string;
  readonly organization_id: string;
}

export interface StateBeforeBackgroundUpdate {
  readonly mainWindowWasOpened: boolean;
  readonly dockWasVisible: boolean;
  readonly expectedVersion: string;
  /** Epoch milliseconds. Earlier versions didn't store it. */
  readonly storedAt?: number;
}

/** A recording that the service may count as running, and whose it is. */
export interface OpenRecording {
  readonly recordingId: string;
  readonly userId: string;
}

/** A setting's type, and what it is while nothing is stored. */
const setting = <T>(initial: T) => ({ initial });
const optional = <T>() => setting<T | undefined>(undefined);

/** Everything that the host remembers of a person across runs. */
export const settingKeys = {
  appTheme: setting<"system" | "light" | "dark">("system"),
  missionControlLocatorEnabled: setting(true),
  windowBounds: optional<Rectangle>(),
  windowWasMaximized: setting(false),
  popoutWindows: setting<readonly PopoutWindowEntry[]>([]),
  /** The main window was closed at the last quit, while others were open. */
  popoutWindowsStandIn: setting(false),
  lastUser: optional<LastUser>(),
  globalAskShortcutEnabled: setting(true),
  globalAskShortcutAccelerator: optional<string>(),
  meetingJoinShortcutEnabled: setting(true),
  meetingJoinShortcutAccelerator: optional<string>(),
  computerUseEnabled: setting(false),
  hasLoggedIntoAppBefore: setting(false),
  accounts: setting<readonly StoredAccount[]>([]),
  pendingManualUpdateVersion: optional<string>(),
  stateBeforeBackgroundUpdate: optional<StateBeforeBackgroundUpdate>(),
  transcriptionWindowPosition: optional<Point>(),
  openRecordings: setting<readonly OpenRecording[]>([]),
  menuBarMeetingsEnabled: setting(true),
  meetingDetectionEnabled: setting(true),
  autoStopRecordingsEnabled: setting(true),
  meetingDetectionExcludedApps: setting<readonly string[]>([]),
  autoRecordCalendarEventsEnabled: setting(false),
  showNonMeetingEvents: setting(false),
  autoRecordAppsAllowlist: setting<readonly string[]>([]),
};

export type SettingKey = keyof typeof settingKeys;
export type SettingValue<K extends SettingKey> = (typeof settingKeys)[K]["initial"];

/** What is stored encrypted. */
export interface SecretValues {
  /** The active account's. */
  accessToken: string;
  /** Of every signed-in account, by the user's id. */
  accountTokens: Readonly<Record<string, string>>;
  /** Of the sign-in that was or may be started. */
  codeVerifier: string;
}

export type SecretKey = keyof SecretValues;

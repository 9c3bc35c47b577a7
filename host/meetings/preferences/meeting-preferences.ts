/*
 * Gives six meeting settings a getter and a setter each, which pass straight through to the
 * settings store under a fixed key. Two instances on the same store therefore read the same
 * values.
 */
import type { SettingsStore } from "@/host/settings/settings-store";

/** What the user wants of meetings on this machine. Nothing is kept here, so that each change holds at once. */
export class MeetingPreferences {
  readonly #settings: Pick<SettingsStore, "getSetting" | "setSetting">;

  constructor(settings: Pick<SettingsStore, "getSetting" | "setSetting">) {
    // Field initialisers run before this line, so the functions below may read the store only when
    // called, not while they are being created.
    this.#settings = settings;
  }

  /**
   * Arrow functions in fields stay bound to the instance, so callers can pass them on bare. As
   * ordinary methods they would lose this and throw on #settings.
   */
  getMeetingDetectionEnabled = () => this.#settings.getSetting("meetingDetectionEnabled");
  setMeetingDetectionEnabled = (value: boolean) =>
    this.#settings.setSetting("meetingDetectionEnabled", value);

  getAutoStopRecordingsEnabled = () => this.#settings.getSetting("autoStopRecordingsEnabled");
  setAutoStopRecordingsEnabled = (value: boolean) =>
    this.#settings.setSetting("autoStopRecordingsEnabled", value);

  /** By their display names, as in the list below. */
  getExcludedApps = () => this.#settings.getSetting("meetingDetectionExcludedApps");
  /**
   * The given list becomes the whole value: no merging, sorting or removal of duplicates happens
   * here.
   */
  setExcludedApps = (apps: readonly string[]) =>
    this.#settings.setSetting("meetingDetectionExcludedApps", apps);

  getAutoRecordCalendarEventsEnabled = () => this.#settings.getSetting("autoRecordCalendarEventsEnabled");
  setAutoRecordCalendarEventsEnabled = (value: boolean) =>
    this.#settings.setSetting("autoRecordCalendarEventsEnabled", value);

  getShowNonMeetingEvents = () => this.#settings.getSetting("showNonMeetingEvents");
  setShowNonMeetingEvents = (value: boolean) => this.#settings.setSetting("showNonMeetingEvents", value);

  getAutoRecordAppsAllowlist = () => this.#settings.getSetting("autoRecordAppsAllowlist");
  setAutoRecordAppsAllowlist = (apps: readonly string[]) =>
    this.#settings.setSetting("autoRecordAppsAllowlist", apps);
}

/*
 * Keeps one tray item in step with a few private fields. The setters store their value and call
 * #draw, which builds the title and the whole menu anew from those fields and the clock. Until
 * init has added the item, drawing has no visible effect, but what the setters stored is kept,
 * except the meetings switch, which init reads from the settings. While a meeting runs or is still
 * to come, a timer draws again at each full minute. Menu commands come back through #commands,
 * either to methods here or over the bridge to the app's windows.
 */
import type { CalendarEvent } from "@/api/types";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { TimedEvent } from "@/host/meetings/calendar/calendar-events";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform, TrayImage, TrayItem } from "@/host/platform/platform";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";
import { type MenuBarCommands, menuBarMenu } from "./menu-bar-menu";
import { meetingsAt, meetingsOfToday, menuBarTitle } from "./todays-meetings";

export interface MenuBarTrayOptions extends Pick<MenuBarCommands, "showMainWindow" | "confirmQuit"> {
  readonly platform: Pick<Platform, "system" | "clock" | "menus">;
  readonly settings: Pick<SettingsStore, "getSetting" | "setSetting">;
  readonly log: Log;
  readonly bridge: Pick<HostBridge, "sendToAllAppWindows" | "showPrimaryWindowAndSend">;
  readonly stopRecording: () => Promise<unknown>;
  readonly stopComputerUse: () => Promise<unknown>;
  /** Shows its own dialogs. */
  readonly userFacingUpdatesCheck: () => Promise<void>;
}

/** The client's item in the menu bar, or in the system tray: today's meetings and the quickest ways to begin. */
export class MenuBarTray {
  readonly #options: MenuBarTrayOptions;
  /**
   * Undefined until init, so the setters use optional chaining and may be called earlier.
   */
  #item: TrayItem | undefined;
  #todaysMeetings: readonly TimedEvent[] = [];
  #isRecording = false;
  #isCheckingForUpdates = false;
  #menuBarMeetingsEnabled = true;
  #computerUseActivity: ComputerUseActivity | null = null;
  #cancelRefresh: Unsubscribe | undefined;

  constructor(options: MenuBarTrayOptions) {
    this.#options = options;
  }

  init(): void {
    // A second call adds no second item; it just draws again.
    if (!this.#item) {
      const { platform, settings } = this.#options;
      this.#menuBarMeetingsEnabled = settings.getSetting("menuBarMeetingsEnabled");
      this.#item = platform.menus.addTrayItem(this.#image());
      this.#item.setTooltip("Korvel");
    }
    this.#draw();
  }

  setUpcomingMeetings(events: readonly CalendarEvent[]): void {
    this.#todaysMeetings = meetingsOfToday(events, this.#options.platform.clock.now());
    this.#draw();
    this.#scheduleRefresh();
  }

  /**
   * The image depends on the platform and this flag alone, so it is set here and not at every
   * draw.
   */
  setIsRecording(isRecording: boolean): void {
    this.#isRecording = isRecording;
    this.#item?.setImage(this.#image());
    this.#draw();
  }

  setComputerUseActivity(activity: ComputerUseActivity | null): void {
    this.#computerUseActivity = activity;
    this.#draw();
  }

  setMenuBarMeetingsEnabled(isEnabled: boolean): void {
    this.#menuBarMeetingsEnabled = isEnabled;
    this.#draw();
  }

  /**
   * The recording image exists for macOS alone; on Windows the flag changes nothing in the icon,
   * and other systems keep the normal one.
   */
  #image(): TrayImage {
    const { name } = this.#options.platform.system;
    if (name === "windows") return "application";
    return name === "macos" && this.#isRecording ? "recording" : "normal";
  }

  #draw(): void {
    const { platform } = this.#options;
    // Read once, so that the title and the menu speak of the same moment.
    const now = platform.clock.now();
    const title = menuBarTitle(meetingsAt(this.#todaysMeetings, now), now);
    // Switching the meetings off clears the title, but the menu still receives the meetings
    // together with the flag.
    this.#item?.setTitle(this.#menuBarMeetingsEnabled ? title : "");
    const state = {
      now,
      isWindows: platform.system.name === "windows",
      isProduction: env.PROD,
      todaysMeetings: this.#todaysMeetings,
      isRecording: this.#isRecording,
      isCheckingForUpdates: this.#isCheckingForUpdates,
      menuBarMeetingsEnabled: this.#menuBarMeetingsEnabled,
      computerUseActivity: this.#computerUseActivity,
    };
    this.#item?.setMenu(menuBarMenu(state, this.#commands()));
  }

  /** The times that it shows change with the minutes of the clock, for as long as a meeting runs or comes. */
  #scheduleRefresh(): void {
    // New meetings can arrive while a timer waits. Without this, each arrival would start another
    // chain of redraws.
    this.#cancelRefresh?.();
    this.#cancelRefresh = undefined;
    const { clock } = this.#options.platform;
    const now = clock.now();
    // With no meeting running or ahead the chain ends; the next setUpcomingMeetings call can start
    // it again.
    if (!meetingsAt(this.#todaysMeetings, now).featured) return;
    // Waits for the turn of the minute: at 20 seconds past, 60000 - 20000 gives 40000 ms. Exactly
    // on the minute it waits a full one, never zero.
    this.#cancelRefresh = clock.after(MINUTE_MS - (now % MINUTE_MS), () => {
      this.#draw();
      this.#scheduleRefresh();
    });
  }

  #commands(): MenuBarCommands {
    const { bridge, log, stopComputerUse, stopRecording } = this.#options;
    // The spread brings showMainWindow and confirmQuit. It must come first, because the entries
    // below replace its raw stopRecording and stopComputerUse with ones that log a rejection.
    return {
      ...this.#options,
      tellPage: (channel) => void bridge.showPrimaryWindowAndSend(channel),
      openMeeting: ({ event }) =>
        void bridge.showPrimaryWindowAndSend("open-calendar-event", {
          calendarEventId: event.id,
          calendarEventCalendarId: event.calendar_id ?? null,
          canvasId: event.canvases?.[0]?.id,
        }),
      stopRecording: () =>
        void stopRecording().catch((error) =>
          log.error("Failed to stop the recording from the menu bar", error),
        ),
      stopComputerUse: () =>
        void stopComputerUse().catch((error) =>
          log.error("Could not confirm Computer Use stopped from the tray", error),
        ),
      checkForUpdates: () => void this.#checkForUpdates(),
      toggleMeetings: () => this.#toggleMeetings(),
    };
  }

  #toggleMeetings(): void {
    const { settings, bridge } = this.#options;
    const enabled = !this.#menuBarMeetingsEnabled;
    // The setter also redraws, so the menu shows the new choice before it is stored and the
    // windows hear of it.
    this.setMenuBarMeetingsEnabled(enabled);
    settings.setSetting("menuBarMeetingsEnabled", enabled);
    bridge.sendToAllAppWindows("menu-bar-meetings-changed", { enabled });
  }

  async #checkForUpdates(): Promise<void> {
    const { log, userFacingUpdatesCheck } = this.#options;
    // Set before drawing, so the menu can show the check while it runs.
    this.#isCheckingForUpdates = true;
    this.#draw();
    try {
      await userFacingUpdatesCheck();
    } catch (error) {
      log.error("Checking for updates from the menu bar failed", error);
    }
    // Reached after a failure too, since the catch doesn't rethrow; otherwise the menu would stay
    // in its checking state.
    this.#isCheckingForUpdates = false;
    this.#draw();
  }
}

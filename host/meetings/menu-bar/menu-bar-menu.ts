/*
 * Builds the menu of the tray item from a snapshot of state, with the commands that its entries
 * run. Nothing is kept between calls: a change shows once the menu is built again. Control of the
 * desktop comes first, then the meetings of today, then the fixed entries; the first two groups
 * bring their own closing separator and vanish whole when they have nothing to say.
 */
import type { TimedEvent } from "@/host/meetings/calendar/calendar-events";
import { type PageCommand, QUIT_LABEL } from "@/host/menu/application-menu";
import type { MenuItem } from "@/host/platform/menu";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";
import { formatEventTimeRange, formatRelativeStart, shortTitle } from "./meeting-texts";
import { meetingsAt } from "./todays-meetings";

/**
 * Counts the "…" of a shortened title.
 */
const TITLE_LENGTH = 35;

export interface MenuBarState {
  /**
   * In milliseconds, like the start and end of the meetings.
   */
  readonly now: number;
  readonly isWindows: boolean;
  /**
   * Changes just the label of the entry that opens the app.
   */
  readonly isProduction: boolean;
  /**
   * The menu keeps this order. Meetings that are over may be among them and are left out.
   */
  readonly todaysMeetings: readonly TimedEvent[];
  readonly isRecording: boolean;
  readonly isCheckingForUpdates: boolean;
  /**
   * Just the check mark: the menu lists the meetings either way.
   */
  readonly menuBarMeetingsEnabled: boolean;
  /** Given while a chat controls the desktop. */
  readonly computerUseActivity: ComputerUseActivity | null;
}

/**
 * Some of these are handed on as bare functions, so an implementation must not rely on `this`.
 */
export interface MenuBarCommands {
  stopComputerUse(): void;
  openMeeting(meeting: TimedEvent): void;
  showMainWindow(): void;
  /** Tells the main window's page. */
  tellPage(channel: PageCommand): void;
  stopRecording(): void;
  checkForUpdates(): void;
  toggleMeetings(): void;
  /** Quits once the user has agreed. */
  confirmQuit(): void;
}

const SEPARATOR: MenuItem = { kind: "separator" };

/**
 * While a recording runs, stopping it takes the place of "New Canvas". The entry for updates
 * exists on Windows alone, and is a dead line during a check.
 */
export function menuBarMenu(state: MenuBarState, commands: MenuBarCommands): MenuItem[] {
  const { isWindows, isCheckingForUpdates, isRecording } = state;
  const { tellPage } = commands;
  return [
    ...computerUseItems(state, commands),
    ...meetingItems(state, commands),
    command(state.isProduction ? "Open Korvel" : "Open Korvel (DEV)", commands.showMainWindow),
    command("New Chat", () => tellPage("new-chat"), "CmdOrCtrl+N"),
    isRecording
      ? command("Stop recording", commands.stopRecording)
      : command("New Canvas", () => tellPage("new-memo"), "Alt+CmdOrCtrl+N"),
    command("New Canvas with Recording", () => tellPage("new-memo-with-recording"), "Shift+CmdOrCtrl+N"),
    command("New Automation", () => tellPage("new-agent"), "Shift+CmdOrCtrl+A"),
    SEPARATOR,
    command("Settings", () => tellPage("open-settings"), "CmdOrCtrl+,"),
    ...(isWindows
      ? [
          isCheckingForUpdates
            ? line("Checking for Updates...")
            : command("Check for Updates...", commands.checkForUpdates),
        ]
      : []),
    {
      kind: "command",
      label: `Show next meeting in ${isWindows ? "system tray" : "menu bar"}`,
      checked: state.menuBarMeetingsEnabled,
      run: commands.toggleMeetings,
    },
    SEPARATOR,
    command(QUIT_LABEL, commands.confirmQuit),
  ];
}

function computerUseItems({ computerUseActivity }: MenuBarState, commands: MenuBarCommands): MenuItem[] {
  if (!computerUseActivity) return [];
  // After a failed stop the control may go on, so the entry stays and offers another try. Other
  // phases read as active.
  const hasStopFailed = computerUseActivity.phase === "stop_failed";
  return [
    line(hasStopFailed ? "Computer control may still be active" : "Computer control is active"),
    command(hasStopFailed ? "Retry stopping Computer Use" : "Stop Computer Use", commands.stopComputerUse),
    SEPARATOR,
  ];
}

function meetingItems({ todaysMeetings, now }: MenuBarState, commands: MenuBarCommands): MenuItem[] {
  // The two can differ: at 10:21 a meeting until 10:30 is active, while the one that starts at
  // 10:30 may already be featured.
  const { active, featured } = meetingsAt(todaysMeetings, now);
  if (!featured) return [];
  const entry = (meeting: TimedEvent, suffix = "") =>
    command(`${shortTitle(meeting, TITLE_LENGTH)}  —  ${formatEventTimeRange(meeting)}${suffix}`, () =>
      commands.openMeeting(meeting),
    );
  const { meeting, isActive } = featured;
  // Compares objects, not ids, so the featured meeting has to be the very one from the list, or it
  // would appear twice. One that ends right now is over.
  const others = todaysMeetings.filter((other) => other !== meeting && other.end > now);
  return [
    line(
      isActive
        ? `Ends ${formatRelativeStart(meeting.end, now)}`
        : `Starts ${formatRelativeStart(meeting.start, now)}`,
    ),
    entry(meeting),
    SEPARATOR,
    ...(others.length > 0
      ? [
          line("Today"),
          ...others.map((other) => entry(other, other === active ? " (in progress)" : "")),
          SEPARATOR,
        ]
      : []),
  ];
}

/**
 * Leaves `enabled` unset; just `line` makes an entry that can't be chosen.
 */
function command(label: string, run: () => void, accelerator?: string): MenuItem {
  return { kind: "command", label, run, accelerator };
}

/** Says something and does nothing. */
function line(label: string): MenuItem {
  return { kind: "command", label, enabled: false };
}

/*
 * Constructs the host's long-lived objects in order of dependency and returns them as one object,
 * which also defines the `Host` type. Several of them need each other, so an earlier one gets an
 * arrow function that looks up a later one when called. Such a function must not run while
 * `createHost` is still working its way down to that declaration. The `parts` object gathers the
 * pieces that a caller may replace through `givenParts`.
 */
import { join } from "node:path";
import { createAccounts } from "@/host/accounts/user-services";
import { HeldBytes } from "@/host/bridge-channels/held-bytes";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { createProcessLogger } from "@/host/logging/process-logger";
import { NotificationWindow } from "@/host/meetings/notification-window/notification-window";
import { createTranscriptionWindow } from "@/host/meetings/pill-window/transcription-window";
import { MeetingPreferences } from "@/host/meetings/preferences/meeting-preferences";
import type { Platform } from "@/host/platform/platform";
import { GlobalAskWindow } from "@/host/quick-ask/global-ask-window";
import { openSettingsStore } from "@/host/settings/settings-store";
import type { GlobalShortcut } from "@/host/shortcuts/global-shortcut";
import { UpdateManager } from "@/host/updates/manager/update-manager";
import { AppWindowRegistry } from "@/host/windows/app-window-registry";
import { MainWindow } from "@/host/windows/main-window/main-window";
import { PopoutWindows } from "@/host/windows/popouts/popout-windows";
import { Activation } from "./activation";
import { createComputerUseRooms } from "./computer-use-rooms";
import { absentParts, type HostParts } from "./host-parts";
import { logAppLifecycle } from "./lifecycle-log";
import { createMeetingRooms } from "./meeting-rooms";
import { createProcessFailureHandler } from "./process-failures";
import { QuitHandling } from "./quit-handling";
import { createRecordingRooms } from "./recording-rooms";

/** Windows groups the client's windows and notifications by it. */
const USER_MODEL_ID = "com.korvel.korvel";

/** What stands before the platform is ready. Nothing of it opens a window or talks to the service. */
export function createHost(platform: Platform, givenParts: Partial<HostParts> = {}) {
  // Done before anything else is built, so that the objects below already find the id set.
  if (platform.system.name === "windows") platform.application.setUserModelId(USER_MODEL_ID);
  const logger = createProcessLogger("main", platform);
  const { log } = logger;
  const handleProcessFailure = createProcessFailureHandler(platform.dialogs, log);
  const settings = openSettingsStore({
    file: join(platform.application.folders.userData, "settings.json"),
    secrets: platform.secrets,
    log,
    handleProcessFailure,
  });
  const appWindows = new AppWindowRegistry(log);
  const bridge = new HostBridge(platform.windows, appWindows, log, new HeldBytes(platform));
  const mainWindow = new MainWindow({
    platform,
    settings,
    log,
    bridge,
    appWindows,
    // `popoutWindows` is declared further down and itself needs `mainWindow`. Reading it inside
    // the function breaks the circle. Passing it directly would throw, as a `const` can't be read
    // before its declaration has run.
    onClosedByUser: () => popoutWindows.rememberClosedPrimary(),
    // A quit that ended in the background has closed them.
    onShow: () => void popoutWindows.restorePopoutWindows(),
  });
  const popoutWindows = new PopoutWindows({
    platform,
    settings,
    log,
    bridge,
    appWindows,
    mainWindow,
    // Asked anew on each call, so the answer follows a change of account. `accounts` doesn't exist
    // yet at this point.
    activeUserId: () => accounts.stored.activeId(),
  });
  // One set for the whole host. Each `GlobalShortcut` adds itself to the set it is given, and keys
  // given up by one are offered only to members of the same set. It is returned below so that
  // shortcuts made elsewhere can join.
  const globalShortcuts = new Set<GlobalShortcut>();
  const globalAskWindow = new GlobalAskWindow({
    platform,
    settings,
    log,
    bridge,
    mainWindow,
    siblings: globalShortcuts,
  });
  const transcriptionWindow = createTranscriptionWindow({
    platform,
    settings,
    log,
    bridge,
    appWindows,
    mainWindow,
  });
  const notificationWindow = new NotificationWindow({
    platform,
    log,
    bridge,
    mainWindow,
    onDismissedByUser: (type) => meetings.keepRecording(type),
  });
  // Takes three of the windows made above as values, so it has to follow them. The meeting,
  // recording and computer use rooms need its client and so come after.
  const { accounts, mainApiClient } = createAccounts({
    platform,
    settings,
    log,
    bridge,
    globalAskWindow,
    notificationWindow,
    transcriptionWindow,
  });
  const meetingPreferences = new MeetingPreferences(settings);
  const meetings = createMeetingRooms({
    platform,
    log,
    bridge,
    mainWindow,
    settings,
    accounts,
    client: mainApiClient,
    preferences: meetingPreferences,
    notificationWindow,
    transcriptionWindow,
    // The recording rooms are built from `meetings.neighbours`, so meetings must exist first and
    // can reach the transcription manager only through a function.
    recordings: () => transcriptionManager,
    showMainWindow: () => void mainWindow.show(),
    // Goes through `parts`, so that a replaced service is the one stopped.
    stopComputerUse: () => parts.computerUseService.stop(),
    userFacingUpdatesCheck: () => updateManager.userFacingUpdatesCheck(),
    confirmQuit: () => void quitHandling.confirmQuit(),
  });
  const recording = createRecordingRooms({
    neighbours: meetings.neighbours,
    platform,
    logger,
    bridge,
    appWindows,
    mainWindow,
    transcriptionWindow,
    client: mainApiClient,
    settings,
    activeUserId: () => accounts.stored.activeId(),
  });
  const { transcriptionManager } = recording;
  const computerUse = createComputerUseRooms({
    platform,
    settings,
    log,
    bridge,
    client: mainApiClient,
    menuBarTray: meetings.menuBarTray,
    activeUserId: () => accounts.stored.activeId(),
    // Returns the object rather than calling it, because `quitHandling` is created after these
    // rooms.
    restarts: () => quitHandling,
  });
  // Later entries win: the absent parts fill whatever isn't set here, and `givenParts` overrides
  // both. A part that is given replaces the one in `parts` only. The real object has still been
  // built, and whoever received it directly keeps using it.
  const parts: HostParts = {
    ...absentParts,
    menuBarTray: meetings.menuBarTray,
    startMicrophoneMonitor: () => meetings.meetingDetection.startMicrophoneMonitor(),
    startCalendarSync: () => meetings.calendar.startCalendarSync(),
    notificationWindow,
    transcriptionWindow,
    transcriptionManager,
    computerUseService: computerUse.service,
    ...givenParts,
  };

  // Undefined until the monitor is started, and again once it has been stopped. The quit handling
  // reads it and the returned `startMicrophoneMonitor` sets it.
  let microphoneMonitor: { stop(): void } | undefined;
  const quitHandling = new QuitHandling({
    platform,
    log,
    mainWindow,
    appWindows,
    parts,
    stopMonitors() {
      mainWindow.locator.stopMissionControlLocatorMonitor();
      // Quitting before the monitor was started leaves nothing to stop. Clearing the variable
      // afterwards makes a second call pass by here as well, so one monitor isn't stopped twice.
      if (!microphoneMonitor) return;
      log.info("Stopping microphone monitor on before-quit");
      microphoneMonitor.stop();
      microphoneMonitor = undefined;
    },
  });
  // Receives `quitHandling` and `parts` as values, so it is built after both. Meetings, made
  // earlier, reach it through a function.
  const updateManager = new UpdateManager({
    platform,
    log,
    crashReports: logger.crashReports,
    settings,
    bridge,
    appWindows,
    mainWindow,
    quitHandling,
    parts,
  });
  logAppLifecycle({ platform, log, mainWindow, handleProcessFailure });

  return {
    platform,
    parts,
    logger,
    settings,
    appWindows,
    bridge,
    mainWindow,
    popoutWindows,
    globalAskWindow,
    globalShortcuts,
    transcriptionWindow,
    notificationWindow,
    accounts,
    mainApiClient,
    recording,
    meetings,
    meetingPreferences,
    computerUse,
    quitHandling,
    updateManager,
    activation: new Activation({ platform, log, appWindows, parts }),
    // Keeps what the start returns, as `stopMonitors` can stop only the monitor held here.
    // Starting through `parts` directly would leave it out of the quit.
    startMicrophoneMonitor() {
      microphoneMonitor = parts.startMicrophoneMonitor();
    },
  };
}

/**
 * Derived from the returned object, so adding or removing a property there changes what functions
 * taking a `Host` can ask for.
 */
export type Host = ReturnType<typeof createHost>;

/*
 * Takes the single instance lock, brings up the components in a fixed order and then opens what
 * this start is for. Opening comes last because it shows windows and may send a message to a page,
 * which needs the channels registered before. Slow work, such as closing recordings left open or
 * setting up updates, is begun without waiting for it, so it doesn't hold up the start.
 */
import { createUserServices } from "@/host/accounts/user-services";
import { registerChannels } from "@/host/bridge-channels/register-channels";
import { registerDownloads } from "@/host/downloads/page-download";
import { registerFileScheme } from "@/host/file-scheme/file-scheme";
import { registerMeetingJoinShortcut } from "@/host/meetings/join-shortcut/meeting-join-shortcut";
import { stopForNextAccount } from "@/host/meetings/session/stop-for-next-account";
import { buildApplicationMenu } from "@/host/menu/build-application-menu";
import { rewriteRequestHeaders } from "@/host/page-session/request-headers";
import { setUpWindowsMediaPermissions } from "@/host/page-session/windows-permissions";
import { registerGlobalAskChannels } from "@/host/quick-ask/global-ask-channels";
import { LocalSkills, registerSkillChannels } from "@/host/skills/local-skills";
import { registerTabDragChannels } from "@/host/tab-drag/tab-drag-channels";
import { TabDrags } from "@/host/tab-drag/tab-drags";
import { removeLeftoverSquirrelInstall } from "@/host/updates/channels/remove-leftover-squirrel-install";
import { registerUpdateChannels } from "@/host/updates/manager/update-channels";
import { isWindowsMsixBuild } from "@/host/updates/manifest/select-release";
import { registerMainWindowChannels } from "@/host/windows/main-window/main-window-channels";
import { env } from "@/shared/env/host-env";
import { startComputerUse } from "./computer-use-rooms";
import type { Host } from "./create-host";
import { registerMeetingChannels } from "./meeting-channels";
import { openAtStart } from "./open-at-start";

/** Brings the host up once the platform is ready. False when another instance runs: this one does nothing then. */
export async function startApp(host: Host): Promise<boolean> {
  const { platform, logger } = host;
  const { log } = logger;
  const { name, architecture, release, locale } = platform.system;
  log.info("App starting", {
    version: env.VERSION,
    platform: name,
    arch: architecture,
    osRelease: release,
    locale,
  });
  // Must come before the components: a second instance that went on would set up its own windows,
  // channels and monitors beside those of the first. Only the log line above is written by both.
  if (!(await platform.application.takeInstanceLock())) {
    log.info("Stopping init: another instance holds the single instance lock");
    return false;
  }
  // Runs through in one go, though some of the work it begins goes on afterwards. An exception in
  // it rejects startApp, and then nothing is opened.
  startComponents(host);
  await openAtStart(host);
  log.info("App started");
  return true;
}

/** In this order: each may use those before it. */
function startComponents(host: Host): void {
  const { platform, parts, logger, settings, appWindows, bridge, mainWindow, quitHandling } = host;
  const { globalAskWindow, popoutWindows, updateManager, accounts, mainApiClient } = host;
  // These two are used for showing, dismissing and wiring; init and the focus handler are called
  // further down on their namesakes in parts.
  const { transcriptionWindow, notificationWindow } = host;
  const { meetingDetection, calendar } = host.meetings;
  const { transcriptionManager, computerUseService } = parts;
  const { log } = logger;
  const { name } = platform.system;

  if (isWindowsMsixBuild(platform)) {
    removeLeftoverSquirrelInstall(process.env.LOCALAPPDATA, platform.programs, log);
  }

  // Set up ahead of the windows initialised below, so that it is in place when their pages make
  // requests.
  rewriteRequestHeaders(platform.network, env);
  parts.menuBarTray.init();
  const applicationMenu = buildApplicationMenu({
    platform,
    bridge,
    appWindows,
    crashReports: logger.crashReports,
    userFacingUpdatesCheck: () => updateManager.userFacingUpdatesCheck(),
    newWindow: () => popoutWindows.openNewWindow(),
    hideApplication() {
      // Marked first, so that the mark is already there when the hiding reaches the windows.
      appWindows.markWindowsForAppHide();
      platform.application.hide();
    },
    closeApplication: () => quitHandling.closeApplication(),
    confirmQuit: () => void quitHandling.confirmQuit(),
  });
  // Made before the user services, which take the channels whole and also their notifications as a
  // feature target.
  const channels = registerChannels({
    bridge,
    platform,
    log,
    logFolder: logger.folder,
    presentNotification: ({ title, body, route }) =>
      notificationWindow.show({ type: "push-notification", title, body, route }),
  });
  // Needs the menu and the channels from above. Its event stream and its deep links are used
  // further down, so it can't move below them.
  const user = createUserServices({
    mainApiClient,
    accounts,
    platform,
    logger,
    settings,
    bridge,
    channels,
    showActiveAppWindow: () => appWindows.showActiveAppWindow(),
    restoreTabWorkspace: () => void popoutWindows.restorePopoutWindows(),
    computerUseService,
    featureTargets: {
      applicationMenu,
      globalAskWindow,
      transcriptionManager,
      transcriptionWindow,
      notificationWindow,
      registerMeetingJoinShortcut: registerMeetingJoinShortcut({
        ...{ platform, settings, log, bridge, mainWindow, siblings: host.globalShortcuts },
        ...{ notificationWindow, transcriptionWindow, meetingDetection },
        findCurrentOrNextCalendarEvent: calendar.findCurrentOrNextCalendarEvent,
        recordings: transcriptionManager,
      }),
      meetingApps: meetingDetection.apps,
      desktopNotifications: channels.notifications,
    },
  });
  // Each change of account clears the account's notifications, but meeting offers are withdrawn
  // only when no active token is left. A switch from one signed-in account to another keeps them.
  accounts.onActiveAccountChange(() => {
    notificationWindow.dismissAccountNotifications();
    if (accounts.stored.activeToken() === null) meetingDetection.withdrawOffers();
  });
  accounts.onActiveAccountChange(() => popoutWindows.showWindowsOfActiveAccount());
  // Both ways return the promise of the stop, so that the sign-out can wait for it. Making room
  // for the next account has a routine of its own; any other end stops the recording without
  // triggering the agent.
  accounts.onSignOut((end) => {
    if (end === "next-account") return stopForNextAccount(transcriptionManager, bridge, platform.clock);
    log.info("Stopping transcription. Sign out.");
    return transcriptionManager.stopTranscription({ shouldTriggerAgent: false });
  });
  const { openRecordings } = host.recording;
  accounts.onActiveAccountChange(() => void openRecordings.closeLeftOpen());
  // The listener above is for later changes of account; this call is for the account that is
  // active at the start.
  void openRecordings.closeLeftOpen();
  registerFileScheme({ platform, api: mainApiClient, serviceUrl: env.KORVEL_SERVER_BASE_URL, log });
  mainWindow.init();
  globalAskWindow.init();
  setUpWindowsMediaPermissions(platform, log);
  // Only macOS initialises both overlay windows right away. Windows initialises just the
  // transcription window, once a page reports that it has booted, and Linux neither.
  if (name === "macos") {
    parts.notificationWindow.init();
    parts.transcriptionWindow.init();
  } else {
    log.info("Skipping macOS overlay windows on non-mac platform", { platform: name });
  }
  // There its page hears the recordings: the first words don't wait until it has loaded. Nor does the main window.
  if (name === "windows") bridge.listen("app-did-boot", () => parts.transcriptionWindow.init());
  // Registered on every platform, so the handler must also bear being called where the window was
  // not initialised, or not yet.
  appWindows.onAppWindowFocusChange(() => parts.transcriptionWindow.handleTabWindowFocusChange());
  registerMainWindowChannels(bridge, mainWindow, log);
  registerTabDragChannels(
    bridge,
    new TabDrags({ platform, log, bridge, appWindows, popoutWindows, mainWindow }),
  );
  registerGlobalAskChannels(bridge, globalAskWindow, log);
  registerMeetingChannels(host);
  // Takes the event stream of the user services, so it has to come after them.
  startComputerUse(host, user.userEventStream);
  registerUpdateChannels({
    bridge,
    updateManager,
    log,
    accounts,
    // Asked anew at each use. A hidden main window still counts as present; only a destroyed one
    // doesn't.
    hasPrimaryWindow: () => !mainWindow.isDestroyed(),
  });
  registerSkillChannels(
    bridge,
    new LocalSkills({ home: platform.application.folders.home, system: name, log }),
  );
  registerDownloads(bridge, platform.clock, log);
  // Comes after the windows and channels, so that a link which is handled at once finds them in
  // place.
  user.deepLinks.setUpDeepLinks();
  if (name === "linux")
    log.info("Skipping microphone monitoring on unsupported platform", { platform: name });
  else host.startMicrophoneMonitor();
  parts.startCalendarSync();
  void updateManager.setUpAutoUpdates();
  // From here on a quit can become a life in the background, or be held back until recordings and
  // the control of the desktop have stopped. It is in place before anything is opened for the
  // user.
  quitHandling.registerQuitHandling();
  computerUseService.checkPermissionsAtStart();
}

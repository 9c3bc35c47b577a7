/*
 * Runs a whole client on an in-memory platform and follows updates from the manifest to the
 * install. start() signs a user in, starts the app and lets the first check finish; its helpers
 * then speak as the main window's page and read what that page and the dialogs were given. Client
 * time moves when a test advances the platform's clock, so a download or a timer tick happens at a
 * known point. The stubbed fetch reads the published versions at each call: set them before
 * start() to affect the first check, or later to affect the following ones.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { createMemoryPlatform, type MemoryPlatformOptions } from "@/host/platform/memory/memory-platform";
import { createHost } from "@/host/startup/create-host";
import { absentParts, type HostParts } from "@/host/startup/host-parts";
import { startApp } from "@/host/startup/start-app";
import type { HostMessage, PageMessages, Request } from "@/shared/bridge/channels";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";

/**
 * Advancing the clock by this much lets a download on the memory platform end.
 */
const DOWNLOAD_MS = 5000;
const USER = "user_ana";

let userData: string;
/** The versions on offer; null when the manifest can't be read. */
let published: { stable: string; candidate: string } | null;
/**
 * Counts refused reads of the manifest as well.
 */
let manifestFetches: number;

beforeEach(() => {
  userData = mkdtempSync(join(tmpdir(), "korvel-updates-"));
  // The tests count on both being newer than the running version, so that start() normally leaves
  // a download under way.
  published = { stable: "9.1.0", candidate: "9.2.0" };
  manifestFetches = 0;
  vi.stubGlobal("fetch", async (address: string | URL | Request) => {
    // Any other address fails as if there were no network, so nothing here depends on a real
    // server.
    if (String(address) !== env.RELEASE_MANIFEST_URL) throw new TypeError("fetch failed");
    manifestFetches += 1;
    return published ? { ok: true, json: async () => manifest() } : { ok: false, status: 404 };
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  rmSync(userData, { recursive: true });
});

function manifest() {
  // The defaults satisfy the types; with nothing published the stub answers 404 and doesn't call
  // this.
  const { stable = "", candidate = "" } = published ?? {};
  const download = (version: string) => `https://downloads.korvel.example/${version}/Korvel.zip`;
  return {
    latestVersion: stable,
    latestDownloadUrl: download(stable),
    latestReleaseNotes: "Faster",
    latestReleaseCandidateVersion: candidate,
    latestReleaseCandidateDownloadUrl: download(candidate),
    latestReleaseCandidateReleaseNotes: "Faster still",
  };
}

/** A start of the client on macOS, with somebody signed in and the first check done. */
async function start(options: MemoryPlatformOptions = {}, parts: Partial<HostParts> = {}) {
  const platform = createMemoryPlatform({ userData, ...options });
  const host = createHost(platform, parts);
  // The tokens are stored before the app starts, so USER is the active account from the beginning
  // and opt-in messages for USER are accepted.
  host.settings.setEncryptedStoreValue("accountTokens", { [USER]: "token" });
  host.settings.setEncryptedStoreValue("accessToken", "token");
  platform.application.becomeReady();
  await startApp(host);
  // Runs what is due without moving time: the first check finishes, but the download it starts
  // doesn't.
  await platform.clock.advance(0);
  const page = platform.windows.all()[0]?.page ?? expect.fail("There is no main window");
  const received = () => page.received.map((text) => decodeMessage<HostToPage>(text));
  return {
    platform,
    host,
    async say<C extends keyof PageMessages>(channel: C, payload?: PageMessages[C]) {
      page.say(encodeMessage({ kind: "message", channel, payload }));
      // Lets the host handle the message before the test looks at the result.
      await platform.clock.advance(0);
    },
    async ask(channel: Request) {
      // The channel's name serves as the id, so repeated questions share one. That is why the last
      // answer is taken below.
      page.say(encodeMessage({ kind: "request", id: channel, channel }));
      await platform.clock.advance(0);
      const answers = received().filter((message) => message.kind === "answer" && message.id === channel);
      return (answers.at(-1) as { payload: unknown } | undefined)?.payload;
    },
    // Gives every payload since the start, in order. Tests therefore look at the last one, or cut
    // off what came before.
    heard: (channel: HostMessage) =>
      received().flatMap((message) =>
        message.kind === "message" && message.channel === channel ? [message.payload] : [],
      ),
    dialogs: () => platform.dialogs.shown.map(({ message }) => message),
  };
}

/**
 * Matches on these two fields alone; release notes and the address don't matter.
 */
const downloaded = (version: string) =>
  expect.objectContaining({ updateDownloaded: true, availableUpdateVersion: version });
/**
 * What pages get when there is no update. Compared with toEqual, it also proves that no version is
 * left over.
 */
const NOTHING = { isUsingRC: false, updateDownloaded: false };

describe("an update", () => {
  it("is downloaded by itself, and installed when the page asks", async () => {
    const { platform, host, say, heard } = await start();
    // One message, though both startUpdateDownload and the download-started event raise the flag:
    // the second finds it raised already.
    expect(heard("update-download-state-changed")).toEqual([{ isDownloadingUpdate: true }]);
    await platform.clock.advance(DOWNLOAD_MS);
    expect(heard("update-download-state-changed").at(-1)).toEqual({ isDownloadingUpdate: false });
    expect(heard("update-available")).toEqual([downloaded("9.1.0")]);

    await say("install-update");
    expect([platform.ended, platform.installed]).toEqual([[{ relaunch: true }], ["9.1.0"]]);
    expect(host.settings.getSetting("pendingManualUpdateVersion")).toBe("9.1.0");
  });

  it("ends the client only once the recording has stopped", async () => {
    let finish = () => {};
    const stopTranscription = () =>
      new Promise<void>((resolve) => {
        finish = resolve;
      });
    // The empty recording is enough here, since the test needs one to be present and not what is
    // in it.
    const transcriptionManager = {
      ...absentParts.transcriptionManager,
      ongoingRecording: {} as RecordingData,
      stopTranscription,
    };
    const { platform, say } = await start({}, { transcriptionManager });
    await platform.clock.advance(DOWNLOAD_MS);
    await say("install-update");
    // The promise of stopTranscription is still open, so the install has to be waiting for it.
    expect(platform.ended).toEqual([]);
    finish();
    await platform.clock.advance(0);
    expect(platform.ended).toHaveLength(1);
  });

  it("that can't be installed now stays on offer, and the page hears so", async () => {
    // Fails the first time and works from then on, so the second install shows that the failed one
    // left nothing blocked.
    const shutdown = vi.fn().mockRejectedValueOnce(new Error("no answer")).mockResolvedValue(undefined);
    const { platform, say, heard } = await start(
      {},
      { computerUseService: { ...absentParts.computerUseService, shutdown } },
    );
    await platform.clock.advance(DOWNLOAD_MS);
    await say("install-update");
    expect(platform.ended).toEqual([]);
    // The first message is the finished download, the second the same offer sent again after the
    // failed install.
    expect(heard("update-available")).toEqual([downloaded("9.1.0"), downloaded("9.1.0")]);
    await say("install-update");
    expect(platform.ended).toHaveLength(1);
  });

  it("that the system refuses leaves a client that still asks before it ends", async () => {
    const { platform, host, say } = await start();
    await platform.clock.advance(DOWNLOAD_MS);
    // Throws at the last step, when the client has already prepared to end.
    vi.spyOn(platform.updates, "quitAndInstall").mockImplementation(() => {
      throw new Error("The signature doesn't fit.");
    });
    await say("install-update");
    expect(host.updateManager.isInstallingUpdate).toBe(false);
    expect(host.settings.getSetting("pendingManualUpdateVersion")).toBeUndefined();
    // Closing and quitting must behave as before the attempt: the window isn't destroyed and the
    // process doesn't end.
    host.mainWindow.getWindow()?.close();
    expect(host.mainWindow.isDestroyed()).toBe(false);
    platform.application.quit();
    await platform.clock.advance(0);
    expect(platform.ended).toEqual([]);
  });

  // 9.1.0 is downloaded when 9.1.1 is published. If the newer download finishes, 9.1.1 is
  // installed; if it fails, the install falls back to 9.1.0.
  it.each([
    { outcome: "finish", installed: "9.1.1" },
    { outcome: "fail", installed: "9.1.0" },
  ] as const)("gives way to a newer one if that can be had: $outcome", async ({ outcome, installed }) => {
    const { platform, say } = await start();
    await platform.clock.advance(DOWNLOAD_MS);
    published = { stable: "9.1.1", candidate: "9.2.0" };
    // Called before the install asks for 9.1.1, so it settles how that download ends.
    platform.updates.play(outcome);
    await say("install-update");
    await platform.clock.advance(DOWNLOAD_MS);
    expect(platform.installed).toEqual([installed]);
  });

  it("stays on offer while the manifest can't be read", async () => {
    const { platform, ask } = await start();
    await platform.clock.advance(DOWNLOAD_MS);
    published = null;
    // With no manifest entry, getCurrentVersionInfo falls back to the downloaded offer.
    expect(await ask("get-current-version-info")).toEqual(downloaded("9.1.0"));
  });

  it("that failed to download is found again", async () => {
    const { platform, heard } = await start();
    // Ends the running download at once, without any time passing.
    platform.updates.play("fail");
    expect(heard("update-download-state-changed").at(-1)).toEqual({ isDownloadingUpdate: false });
    platform.updates.play("finish");
    // The failure restarted the timer: five minutes until the next check finds 9.1.0 again, then
    // the time of a second download.
    await platform.clock.advance(5 * MINUTE_MS + DOWNLOAD_MS);
    expect(heard("update-available")).toEqual([downloaded("9.1.0")]);
  });

  it("is only announced to a macOS user who may not install, once, until they ask for it", async () => {
    // Without the admin group the user counts as one who may not install.
    const { platform, heard, say, dialogs } = await start({ userGroups: ["staff"] });
    // Long enough for four periods of five minutes, so a repeated announcement would show up as a
    // second message.
    await platform.clock.advance(20 * MINUTE_MS);
    const announced = { ...NOTHING, availableUpdateVersion: "9.1.0" };
    expect(heard("update-available")).toEqual([expect.objectContaining(announced)]);
    expect(heard("update-download-state-changed")).toEqual([]);
    // A check by the user is forced, so this time the update is downloaded and a dialog offers the
    // restart.
    await say("check-for-updates");
    await platform.clock.advance(DOWNLOAD_MS);
    expect(dialogs()).toEqual(["An update is available. Please restart the app to install it."]);
  });
});

describe("while the user is away an update", () => {
  // Starts without an opened main window, then marks the user as idle and lets the given minutes
  // pass.
  const away = async (minutes: number, parts: Partial<HostParts> = {}) => {
    const { platform, host } = await start({ wasOpenedAtLogin: true }, parts);
    platform.power.idle = 600;
    await platform.clock.advance(minutes * MINUTE_MS);
    return { platform, host };
  };

  it("installs itself after 45 minutes, not before", async () => {
    // 44 minutes and then 2 more put the checks on either side of the 45.
    const { platform, host } = await away(44);
    expect(platform.ended).toEqual([]);
    await platform.clock.advance(2 * MINUTE_MS);
    expect(platform.installed).toEqual(["9.1.0"]);
    // What is stored before the restart: neither window nor Dock icon was showing, and 9.1.0 is
    // the version expected afterwards.
    expect(host.settings.getSetting("stateBeforeBackgroundUpdate")).toEqual({
      mainWindowWasOpened: false,
      dockWasVisible: false,
      storedAt: expect.any(Number),
      expectedVersion: "9.1.0",
    });
  });

  it("waits for the end of a recording", async () => {
    const transcriptionManager = {
      ...absentParts.transcriptionManager,
      ongoingRecording: {} as RecordingData | null,
    };
    // 120 minutes are far beyond the 45, so the recording is all that holds the install back.
    const { platform } = await away(120, { transcriptionManager });
    expect(platform.ended).toEqual([]);
    // Changed on the object the host was given. One more minute is enough, so the client must look
    // again at least that often.
    transcriptionManager.ongoingRecording = null;
    await platform.clock.advance(MINUTE_MS);
    expect(platform.ended).toHaveLength(1);
  });

  it("doesn't try again for two days after one that didn't take", async () => {
    const { platform, host } = await start({ wasOpenedAtLogin: true });
    // Reported before any idle time has passed. Without it, the 120 minutes below would be enough
    // for an install.
    host.updateManager.notifyBackgroundUpdateFailed("9.1.0");
    platform.power.idle = 600;
    await platform.clock.advance(120 * MINUTE_MS);
    expect(platform.ended).toEqual([]);
  });
});

describe("a user who checks for updates", () => {
  // Equal versions mean the manifest was read and has nothing newer, which earns the toast. Null
  // means nobody knows, so a dialog says to try later and no toast claims that this is the latest.
  it.each([
    { manifest: { stable: env.VERSION, candidate: env.VERSION }, toasts: 1, shown: [] },
    { manifest: null, toasts: 0, shown: ["No update is available right now. Please try again later."] },
  ])(
    "hears that this is the latest version only when it is: $manifest",
    async ({ manifest, toasts, shown }) => {
      published = manifest;
      const { say, heard, dialogs } = await start();
      await say("check-for-updates");
      expect(heard("update-not-available")).toHaveLength(toasts);
      expect(dialogs()).toEqual(shown);
      // No download ran, yet the page is told once that there is none, as it may have assumed one
      // when the user asked.
      expect(heard("update-download-state-changed")).toEqual([{ isDownloadingUpdate: false }]);
    },
  );

  it("gets what was announced though the manifest can't be read any more", async () => {
    const { platform, say, dialogs } = await start({ userGroups: ["staff"] });
    // The offer was announced but not downloaded. A forced check falls back on it when the
    // manifest is missing, so the download still happens.
    published = null;
    await say("check-for-updates");
    await platform.clock.advance(DOWNLOAD_MS);
    expect(dialogs()).toEqual(["An update is available. Please restart the app to install it."]);
  });

  it("isn't left waiting for an announced update that was withdrawn", async () => {
    const { say, heard } = await start({ userGroups: ["staff"] });
    // The manifest can be read and no longer has 9.1.0, so the check drops the offer and sends
    // pages the empty version info.
    published = { stable: env.VERSION, candidate: env.VERSION };
    await say("check-for-updates");
    expect(heard("update-download-state-changed")).toEqual([{ isDownloadingUpdate: false }]);
    expect(heard("update-available").at(-1)).toEqual(NOTHING);
    expect(heard("update-not-available")).toHaveLength(1);
  });

  it("isn't left waiting when another check still shows its answer", async () => {
    published = null;
    const { say, heard } = await start();
    await say("check-for-updates");
    // Cuts off the messages of the first check, so that the one expected below belongs to the
    // second.
    const before = heard("update-download-state-changed").length;
    await say("check-for-updates");
    expect(heard("update-download-state-changed").slice(before)).toEqual([{ isDownloadingUpdate: false }]);
  });

  it("hears of a download that failed", async () => {
    // Nothing can be found during start(), so the download that fails later is the one the user
    // asked for.
    published = null;
    const { platform, say, dialogs } = await start();
    published = { stable: "9.1.0", candidate: "9.2.0" };
    await say("check-for-updates");
    await platform.clock.advance(0);
    platform.updates.play("fail");
    await platform.clock.advance(0);
    expect(dialogs()).toEqual(["An error occurred while downloading an update. Please try again later."]);
  });
});

it("an update that the user puts off stays ready, until there is a newer one", async () => {
  const { platform, host, heard } = await start();
  await platform.clock.advance(DOWNLOAD_MS);
  // Picks the button that postpones the install.
  platform.dialogs.answer = () => "Later";
  await host.updateManager.userFacingUpdatesCheck();
  // The timer keeps checking, but the manifest still has 9.1.0, which is downloaded already; so
  // there is neither another download nor another message.
  await platform.clock.advance(20 * MINUTE_MS);
  expect(heard("update-available")).toEqual([downloaded("9.1.0")]);
  published = { stable: "9.1.1", candidate: "9.2.0" };
  // Covers one period of five minutes and the download of 9.1.1.
  await platform.clock.advance(6 * MINUTE_MS);
  expect(heard("update-available").at(-1)).toEqual(downloaded("9.1.1"));
});

describe("the release candidate", () => {
  // Passes each test of the handler: USER is the active account, and both flags are set.
  const selection = { userId: USER, eligible: true, optedIn: true };

  it("takes the place of a stable update that was downloaded", async () => {
    const { platform, say, ask, heard } = await start();
    await platform.clock.advance(DOWNLOAD_MS);
    await say("set-rc-channel-opt-in", selection);
    // The stable 9.1.0 is dropped at once. The recheck that follows finds 9.2.0, whose download
    // needs the time advanced below.
    expect(heard("update-available").at(-1)).toEqual(NOTHING);
    expect(heard("rc-channel-selection-updated")).toEqual([selection]);
    expect(await ask("get-rc-channel-selection")).toEqual(selection);
    await platform.clock.advance(DOWNLOAD_MS);
    expect(heard("update-available").at(-1)).toEqual(downloaded("9.2.0"));
  });

  it("isn't for somebody who isn't signed in, or isn't eligible", async () => {
    const { platform, say, heard } = await start();
    await say("set-rc-channel-opt-in", { ...selection, userId: "user_ben" });
    // Accepted, stored and broadcast, but without eligibility the channel stays stable, so the
    // download of 9.1.0 goes on. The message before it is ignored, hence a single broadcast.
    await say("set-rc-channel-opt-in", { ...selection, eligible: false });
    await platform.clock.advance(DOWNLOAD_MS);
    expect(heard("rc-channel-selection-updated")).toHaveLength(1);
    expect(heard("update-available")).toEqual([downloaded("9.1.0")]);
  });

  it("ends with the sign-out of whoever chose it", async () => {
    const { platform, say, ask, heard } = await start();
    await say("set-rc-channel-opt-in", selection);
    await say("sign-out");
    // Signing out may take several rounds of asynchronous work, so the test asks until the
    // selection is gone.
    await vi.waitFor(async () => expect(await ask("get-rc-channel-selection")).toBeNull());
    // The opt-in dropped 9.1.0 during its download. That download ends after about 5 seconds and
    // restarts the timer, five minutes later a check finds 9.1.0 again, and the second download
    // fits in what remains of the six minutes.
    await platform.clock.advance(6 * MINUTE_MS);
    expect(heard("update-available").at(-1)).toEqual(downloaded("9.1.0"));
  });

  it("is asked for by any window, and decided by the main one", async () => {
    const { say, heard } = await start();
    await say("request-rc-channel-opt-in-change", { userId: USER, optedIn: true });
    // Not the active account, so this request isn't passed on and one message is expected.
    await say("request-rc-channel-opt-in-change", { userId: "user_ben", optedIn: true });
    expect(heard("rc-channel-opt-in-change-requested")).toEqual([{ userId: USER, optedIn: true }]);
    // A request alone changes no selection; that takes a set-rc-channel-opt-in from the primary
    // window.
    expect(heard("rc-channel-selection-updated")).toEqual([]);
  });
});

it("checks that overlap ask for the manifest once", async () => {
  // With nothing newer to find, start() leaves no download running. Otherwise both checks would
  // return as busy and fetch nothing.
  published = { stable: env.VERSION, candidate: env.VERSION };
  const { host } = await start();
  manifestFetches = 0;
  // The second call joins the first although it is forced. As the first finds no update, there is
  // no download to make up for, and so no second fetch.
  await Promise.all([
    host.updateManager.maybePromptForUpdate(),
    host.updateManager.maybePromptForUpdate(true),
  ]);
  expect(manifestFetches).toBe(1);
});

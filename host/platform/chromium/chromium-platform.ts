import { spawn } from "node:child_process";
import { randomBytes } from "node:crypto";
import { mkdirSync } from "node:fs";
import { homedir, tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { keyFileSecrets } from "@/shared/secrets/key-file-secrets";
import { Emitter } from "../events";
import type { Platform, Theme } from "../platform";
import { ShellApplication } from "../shell/shell-application";
import { ShellShortcuts } from "../shell/shell-shortcuts";
import { ShellUpdates } from "../shell/shell-updates";
import { ChromiumWindows } from "./chromium-windows";
import { ControlDesk, isLink } from "./control-desk";
import { DesktopDriver } from "./desktop-driver";
import { Downloads } from "./downloads";
import { GrantedPermissions } from "./granted-permissions";
import { ENDING_STATUS, takeInstanceLock } from "./instance-lock";
import { keptLoginItem } from "./login-item";
import { type PageSource, serveLoopback } from "./loopback-server";
import { BrowserDisplays, ChromiumPower, childPrograms, isOnline, processClock, systemInfo } from "./machine";
import { MicrophoneUse } from "./microphone-use";
import { openWithSystem } from "./open-outside";
import { OutsideBrowser } from "./outside-browser";
import { PageDialogs } from "./page-dialogs";
import { PageNotifications } from "./page-notifications";
import { PagePermissions } from "./page-permissions";
import type { HeaderRewrite } from "./page-requests";
import { Schemes } from "./schemes";
import { registerWithService } from "./service-registration";
import { SoundFile } from "./sound-file";
import { standardMenuItem } from "./standard-menu";
import { WindowKeys } from "./window-keys";
import { WindowsBrowser } from "./windows-browser";

export interface ChromiumPlatformOptions {
  /** The browser's program. */
  readonly program: string;
  readonly headless: boolean;
  /** A WAV file that is heard in place of the microphone and of what the system plays. */
  readonly microphoneFile?: string | undefined;
  readonly isPackaged: boolean;
  readonly userData: string;
  readonly applicationFolder: string;
  readonly serviceUrl: string;
  readonly pages: PageSource;
  /** The source that runs in each window before its page. */
  readonly bridgeScript: string;
  /** A system to behave like, whatever this machine runs. */
  readonly pretendedSystem?: string;
  /** Writes down which version an update has brought: the next start is that one. */
  readonly installVersion: (version: string) => void;
  /** What the host finishes before its process ends. */
  readonly beforeEnd?: () => Promise<void>;
  /** Ends the process. With a failure the client couldn't go on. */
  readonly exit: (failure?: unknown) => void;
}

/** What isn't finished by then doesn't keep the process from ending. */
const END_LIMIT_MS = 10_000;

/**
 * What pages store belongs to their origin, so it stays the same at every start. The browser alone finds the
 * server behind this name; its real port is whichever is free.
 */
const PAGES_HOST = "localhost:4790";
const PAGE_ORIGIN = `http://${PAGES_HOST}`;
/** Paths of the platform itself, which no page of the client has. */
const OWN_PATH = "/-/";
const OWN_PAGES = `${PAGE_ORIGIN}${OWN_PATH}`;
/** What windows open with, and what stands below a dialog without a window. */
const EMPTY_PAGE = `${OWN_PAGES}empty`;
const DIALOG_PAGE = `${OWN_PAGES}dialog`;
const SYSTEM_SETTINGS = /^(x-apple\.systempreferences|ms-settings):/i;
const EMPTY_DOCUMENT = `<!doctype html><title>Korvel</title><meta name="color-scheme" content="light dark">`;

/** The desktop on any machine that has Chromium: its windows are real, and the trial desk shows the rest. */
export async function startChromiumPlatform(
  options: ChromiumPlatformOptions,
): Promise<Platform & { application: ShellApplication; power: ChromiumPower }> {
  // Others who use this machine have no business in the log and the accounts.
  mkdirSync(options.userData, { recursive: true, mode: 0o700 });
  const system = systemInfo(options.pretendedSystem);
  // Known to the client's own pages and processes only.
  const secret = randomBytes(16).toString("hex");
  const schemes = new Schemes(PAGE_ORIGIN);
  const headerRewrites: HeaderRewrite[] = [];
  const displays = new BrowserDisplays([]);
  const power = new ChromiumPower();
  const theme = new BrowserTheme();
  const granted = new GrantedPermissions(options.userData);
  const driver = new DesktopDriver(options);
  const permissions = new PagePermissions(PAGE_ORIGIN, granted);
  const shortcuts = new ShellShortcuts(system.name);
  const keys = new WindowKeys(
    system.name,
    shortcuts,
    (item) => standardMenuItem(item, { application, dialogs, windows }),
    () => {
      for (const window of windows.all()) window.page.refreshKeys();
    },
  );

  const port = await serveLoopback(
    (own) => [PAGES_HOST, `127.0.0.1:${own}`],
    options.pages,
    (request) => {
      const { pathname } = new URL(request.url);
      if (!pathname.startsWith(OWN_PATH)) return undefined;
      const [, kind, given, rest = ""] = pathname.slice(1).split("/");
      if (kind === "empty" || kind === "dialog") return Promise.resolve(htmlResponse(EMPTY_DOCUMENT));
      if (given !== secret) return Promise.resolve(new Response(null, { status: 404 }));
      if (isEnding) return Promise.resolve(new Response(null, { status: ENDING_STATUS }));
      return kind === "scheme" ? schemes.answer(rest, request) : controlDesk.answer(request);
    },
  );
  const controlAddress = `http://127.0.0.1:${port}${OWN_PATH}control/${secret}`;

  let isEnding = false;
  let failure: unknown;
  let stopRegistration = () => {};

  /** Only the instance that holds the lock starts it: two can't share a profile. */
  const browser = new WindowsBrowser({
    program: options.program,
    folder: join(options.userData, "windows"),
    headless: options.headless,
    flags: [
      `--host-resolver-rules=MAP ${PAGES_HOST} 127.0.0.1:${port}`,
      ...microphoneFlags(options),
      ...userAgentFlags(options),
    ],
    emptyPage: EMPTY_PAGE,
    onStart(session, screens) {
      permissions.applyTo(session);
      displays.update(screens);
    },
  });

  const windows = new ChromiumWindows({
    displays,
    pageOrigin: PAGE_ORIGIN,
    browser,
    onScreens: (screens) => displays.update(screens),
    giveUp(error) {
      if (isEnding) return;
      failure ??= error;
      power.emit("shutdown", undefined);
      application.quit();
    },
    popUpMenu: (items) => {
      keys.popUpMenu = items;
    },
    surroundings: {
      wire: { outName: `korvelOut${secret}`, inName: `korvelIn${secret}`, ownPages: OWN_PAGES },
      emptyPage: EMPTY_PAGE,
      bridgeScript: options.bridgeScript,
      schemes: schemes.handlers,
      schemeAddress: `${OWN_PAGES}scheme/${secret}/`,
      headerRewrites,
      accelerators: () => keys.accelerators(),
      acceleratorPressed: (key) => keys.press(key),
      displayScale: () => displays.primary().scaleFactor,
      userActed: (pointer) => {
        displays.pointerPosition = pointer;
        power.noticeUser();
      },
      systemIsDark: (isDark) => theme.update(isDark),
      download: (address, page) => void downloads.start(address, page),
    },
  });
  const dialogs = new PageDialogs(windows, DIALOG_PAGE);
  const notifications = new PageNotifications(windows);
  const downloads = new Downloads(join(homedir(), "Downloads"), notifications);

  const application = new ShellApplication(
    {
      isPackaged: options.isPackaged,
      folders: {
        application: options.applicationFolder,
        applicationData: dirname(options.userData),
        userData: options.userData,
        home: homedir(),
        temporary: tmpdir(),
      },
      start: { arguments: process.argv, workingFolder: process.cwd() },
      executable: process.execPath,
      loginItem: keptLoginItem(options.userData),
      async takeInstanceLock() {
        const isFirst = await takeInstanceLock(options.userData, controlAddress, application.start);
        if (!isFirst) return false;
        stopRegistration = registerWithService(options.serviceUrl, {
          pages_origin: PAGE_ORIGIN,
          control_url: controlAddress,
        });
        await browser.start();
        // Once the client listens.
        setImmediate(() => controlDesk.openFirstLink());
        return true;
      },
      async end(relaunch) {
        isEnding = true;
        stopRegistration();
        const closed = Promise.allSettled([options.beforeEnd?.(), outside.close(), browser.close()]);
        await Promise.race([closed, setTimeout(END_LIMIT_MS)]);
        if (relaunch) {
          // The link that this start was for has been followed.
          const args = [...process.execArgv, ...process.argv.slice(1).filter((each) => !isLink(each))];
          spawn(process.execPath, args, { detached: true, stdio: "ignore" }).unref();
        }
        options.exit(failure);
      },
    },
    windows,
  );
  const outside = new OutsideBrowser({
    program: options.program,
    folder: join(options.userData, "outside-browser"),
    headless: options.headless,
    linkSchemes: application.linkSchemes,
    openLink: (address) => controlDesk.openLink(address),
  });
  const updates = new ShellUpdates({ clock: processClock, application, install: options.installVersion });
  const sound = new SoundFile(options.microphoneFile, processClock);
  const microphoneUse = new MicrophoneUse();
  const controlDesk = new ControlDesk({
    system,
    application,
    menus: keys,
    shortcuts,
    notifications,
    power,
    updates,
    windows,
    granted,
    driver,
    sound,
    microphoneUse,
  });
  application.becomeReady();

  return {
    system,
    clock: processClock,
    application,
    windows,
    dialogs,
    menus: keys,
    shortcuts,
    displays,
    power,
    theme,
    network: {
      isOnline,
      declareScheme: () => {},
      handleScheme: (scheme, answer) => void schemes.handlers.set(scheme, answer),
      rewriteHeaders: (hosts, rewrite) => void headerRewrites.push({ hosts, rewrite }),
    },
    permissions,
    sound,
    secrets: keyFileSecrets(join(options.userData, "secrets-key")),
    clipboard: {
      readText: async () => String(await runInPage("navigator.clipboard.readText()")),
      writeText: async (text) => {
        await runInPage(`navigator.clipboard.writeText(${JSON.stringify(text)})`);
      },
    },
    programs: {
      start: (program, args, startOptions) =>
        microphoneUse.isToldBy(program, args)
          ? microphoneUse.followLog()
          : childPrograms.start(program, args, startOptions),
      resolveBundledExecutable: (name) =>
        granted.resolveBundledExecutable(name) ?? driver.resolveBundledExecutable(name),
    },
    updates,
    loadNativeModule: () => microphoneUse,
    openOutside(address) {
      if (application.linkSchemes.has(new URL(address).protocol.slice(0, -1))) {
        controlDesk.openLink(address);
        return Promise.resolve();
      }
      if (/^https?:/i.test(address)) return outside.open(address);
      // What a system's settings would decide is decided there.
      if (SYSTEM_SETTINGS.test(address)) return outside.open(`${options.serviceUrl}/trial-desk#desktop`);
      return openWithSystem(address, system.name);
    },
  };

  async function runInPage(script: string): Promise<unknown> {
    const window = windows.focused() ?? windows.all()[0];
    if (!window) throw new Error("No window is open.");
    return window.page.run(script);
  }
}

class BrowserTheme extends Emitter<{ changed: undefined }> implements Theme {
  #isDark = false;
  systemUsesDarkColors = () => this.#isDark;
  setNativeTheme(): void {}

  update(isDark: boolean): void {
    if (isDark === this.#isDark) return;
    this.#isDark = isDark;
    this.emit("changed", undefined);
  }
}

function htmlResponse(document: string): Response {
  return new Response(document, { headers: { "Content-Type": "text/html; charset=utf-8" } });
}

function microphoneFlags({ microphoneFile }: ChromiumPlatformOptions): readonly string[] {
  if (!microphoneFile) return [];
  return [
    "--use-fake-device-for-media-stream",
    `--use-file-for-fake-audio-capture=${microphoneFile}`,
    // Chooses the screen by itself, whose sound is the file's too.
    "--use-fake-ui-for-media-stream",
  ];
}

/** Pages know the system by what their browser calls itself. The keyboard stays that of this machine. */
const PRETENDED_AGENTS: Readonly<Record<string, string>> = {
  windows: "Windows NT 10.0; Win64; x64",
  macos: "Macintosh; Intel Mac OS X 10_15_7",
};

function userAgentFlags({ pretendedSystem = "" }: ChromiumPlatformOptions): readonly string[] {
  const system = PRETENDED_AGENTS[pretendedSystem];
  if (!system) return [];
  return [
    `--user-agent=Mozilla/5.0 (${system}) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36`,
  ];
}

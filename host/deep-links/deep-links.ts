import { resolve } from "node:path";
import type { Accounts } from "@/host/accounts/accounts";
import type { HostBridge, Sender } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";
import { splitAccountRoute } from "@/shared/address/account-parameter";
import { clientScheme } from "@/shared/address/app-link";
import { redactAddress } from "@/shared/address/redact-address";
import { SECOND_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";
import { isNetworkError } from "@/shared/errors/network-error";
import { findDeepLink, isDeepLink, type LinkGround, readDeepLink } from "./deep-link";

export interface DeepLinksOptions {
  readonly platform: Platform;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly accounts: Accounts;
  /** Brings the client's active window to the screen, when there is one. */
  readonly showActiveAppWindow: () => Promise<NativeWindow | undefined>;
  /** Whether this page may pretend that a link came from outside. */
  readonly isDeveloper: (sender: Sender) => boolean;
}

/** How long a page may take to get where a link leads, before it is led on. */
const PAUSE_MS = SECOND_MS;

/** Takes addresses from outside into the running client: sign-ins that come back, and links to its pages. */
export class DeepLinks {
  readonly #options: DeepLinksOptions;
  readonly #scheme = clientScheme(env.PROD);
  #lastCallback: Promise<void> = Promise.resolve();
  #waiting: string | undefined;
  #isPageOnItsWay = false;

  constructor(options: DeepLinksOptions) {
    this.#options = options;
  }

  setUpDeepLinks(): void {
    const { log, platform, bridge, isDeveloper } = this.#options;
    const { application, system } = platform;
    this.registerProtocol(this.#scheme);
    application.on("open-address", ({ address }) => void this.handleDeepLink(address));
    application.on("continue-activity", (activity) => {
      if (activity.type !== "NSUserActivityTypeBrowsingWeb" || !activity.address) return;
      activity.cancel();
      void this.handleDeepLink(activity.address);
    });
    // Only macOS hands links to the running process; elsewhere they arrive as arguments of a start.
    if (system.name !== "macos") {
      application.on("second-instance", ({ arguments: args }) => void this.#handleSecondStart(args));
      const address = findDeepLink(application.start.arguments, this.#ground());
      if (address) void this.handleDeepLink(address);
    }
    bridge.listen("dev:simulate-deeplink", ({ deeplink }, sender) => {
      if (isDeveloper(sender)) return this.handleDeepLink(deeplink);
      log.warn("Rejected a developer message", { channel: "dev:simulate-deeplink" });
    });
    log.info("Deep link handlers setup completed");
  }

  registerProtocol(scheme: string): void {
    const { log, platform } = this.#options;
    const { links, isPackaged, executable, start } = platform.application;
    log.info("Configuring deep link protocol handler", {
      scheme,
      environment: env.PROD ? "production" : "development",
      isDefaultApp: !isPackaged,
      webBaseUrl: env.KORVEL_WEB_BASE_URL,
    });
    const [, program] = start.arguments;
    if (isPackaged) {
      links.register(scheme);
      log.debug("Registered deep link protocol for production", { scheme });
    } else if (program !== undefined) {
      const args = [resolve(start.workingFolder, program)];
      links.register(scheme, { executable, arguments: args });
      log.debug("Registered deep link protocol for development", { scheme, execPath: executable, args });
    }
    if (!env.PROD) {
      const removedScheme = clientScheme(true);
      links.unregister(removedScheme);
      log.debug("Removed production deep link protocol handler in dev build", { removedScheme });
    }
    log.info("Deep link protocol configuration completed", {
      scheme,
      isDefaultHandler: links.isRegistered(scheme),
    });
  }

  /**
   * Never rejects: whoever opened the link is told what failed. A page may send one link after another: the newest of
   * those that come soon after one waits, and those between lead nobody about. Every sign-in is taken.
   */
  async handleDeepLink(address: string): Promise<void> {
    if (readDeepLink(address, this.#ground()).kind === "auth-callback") return this.#follow(address);
    this.#waiting = address;
    if (!this.#isPageOnItsWay) await this.#followWaiting();
  }

  async #followWaiting(): Promise<void> {
    const address = this.#waiting;
    this.#waiting = undefined;
    this.#isPageOnItsWay = address !== undefined;
    if (address === undefined) return;
    await this.#follow(address);
    this.#options.platform.clock.after(PAUSE_MS, () => void this.#followWaiting());
  }

  async #follow(address: string): Promise<void> {
    const { log } = this.#options;
    try {
      await this.#route(address);
    } catch (error) {
      log.error("Deep link could not be handled", { error, redactedUrl: redactAddress(address) });
    }
  }

  async #route(address: string): Promise<void> {
    const { log, showActiveAppWindow } = this.#options;
    const redactedUrl = redactAddress(address);
    log.info("Deep link received", { redactedUrl, urlLength: address.length, scheme: this.#scheme });
    this.#logParts(address);
    const link = readDeepLink(address, this.#ground());
    const window = await showActiveAppWindow();
    log.debug("Active window shown for deep link handling");

    if (link.kind === "auth-callback") {
      // One after another: a link opened twice must find the first sign-in done.
      this.#lastCallback = this.#lastCallback.then(() => this.#signIn(address, link.isImpersonation));
      await this.#lastCallback;
    } else if (link.kind === "universal") {
      log.info("Universal Link received, dispatching route", { route: redactAddress(link.route) });
      await this.#dispatch(link.route, window);
    } else if (link.kind === "app") {
      const routeLength = link.route.length;
      log.info("Dispatching app deep link route", { route: redactAddress(link.route), routeLength });
      await this.#dispatch(link.route, window);
      log.debug("App deep link route dispatched to renderer");
    } else {
      const expectedPatterns = ["auth callback", `${this.#scheme}://app`];
      log.warn("Deep link does not match any known patterns", { redactedUrl, expectedPatterns });
    }
  }

  async #signIn(address: string, isImpersonation: boolean): Promise<void> {
    const { log, accounts } = this.#options;
    await accounts.whenSettled();
    const hasExistingAccessToken = accounts.stored.activeToken() !== null;
    const addingAccount = accounts.isAddingAccount;
    const impersonating = !env.PROD && isImpersonation;
    const willProcessCallback = !hasExistingAccessToken || addingAccount || impersonating;
    log.info("Deep link is auth callback", {
      hasExistingAccessToken,
      addingAccount,
      impersonating,
      willProcessCallback,
    });
    if (!willProcessCallback) {
      log.info("Skipping auth callback: user already logged in");
      return;
    }
    try {
      await accounts.handleAuthCallback(address);
      log.info("Auth callback handled successfully via deep link");
    } catch (error) {
      log.error("Auth callback failed via deep link", { error, redactedUrl: redactAddress(address) });
      this.#reportFailedSignIn(error);
    }
  }

  #reportFailedSignIn(error: unknown): void {
    const detail = isNetworkError(error)
      ? "Korvel can't be reached. Check your internet connection, then sign in again."
      : "The sign-in has expired or was used before. Please sign in again.";
    void this.#options.platform.dialogs.showMessage({
      type: "error",
      message: "You couldn't be signed in",
      detail,
    });
  }

  async #dispatch(address: string, window: NativeWindow | undefined): Promise<void> {
    const { accounts, bridge } = this.#options;
    const { route, userId } = splitAccountRoute(address);
    const other = accounts.stored.list().find(({ id, active }) => id === userId && !active);
    // The page switches: it asks first when that would end a recording or the control of the desktop.
    const link = other ? { route, userId: other.id } : { route };
    // A client that has just started has a window, but no page in it that could follow a link yet.
    if (window) bridge.sendToWindowWhenReady(window, "app-deeplink", link);
    else await bridge.showPrimaryWindowAndSend("app-deeplink", link);
  }

  async #handleSecondStart(args: readonly string[]): Promise<void> {
    const { log, showActiveAppWindow } = this.#options;
    const ground = this.#ground();
    log.info("Second instance of app received", {
      argv: args.map((argument) => (isDeepLink(argument, ground) ? redactAddress(argument) : argument)),
      webBaseUrl: ground.webBaseUrl,
    });
    const address = findDeepLink(args, ground);
    if (address) return this.handleDeepLink(address);
    await showActiveAppWindow();
    log.info("Second instance of app received, but no deeplink URL; showing app window");
  }

  #logParts(address: string): void {
    const { log } = this.#options;
    try {
      const { protocol, hostname, pathname, searchParams } = new URL(address);
      const queryParamCount = [...searchParams].length;
      const hasQueryParams = queryParamCount > 0;
      log.debug("Deep link parsed successfully", {
        protocol,
        hostname,
        pathname,
        hasQueryParams,
        queryParamCount,
      });
    } catch {
      // The failure itself quotes the whole address.
      log.error("Failed to parse deep link URL", { redactedUrl: redactAddress(address) });
    }
  }

  #ground(): LinkGround {
    return { scheme: this.#scheme, webBaseUrl: env.KORVEL_WEB_BASE_URL };
  }
}

import type { ApiError } from "@/api/types";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import { settledWithin } from "@/host/platform/waiting";
import type { NativeWindow } from "@/host/platform/window";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import type { SettingsStore } from "@/host/settings/settings-store";
import { redactAddress } from "@/shared/address/redact-address";
import type { Payload } from "@/shared/bridge/bridge";
import type { HostMessage, HostMessages } from "@/shared/bridge/channels";
import { env } from "@/shared/env/host-env";
import { SignedInAccounts } from "./signed-in-accounts";
import { currentCodeChallenge, exchangeAuthToken } from "./token-exchange";

/** A window beside the app windows, which the host tells things by itself. */
export interface SecondaryWindow {
  sendEvent<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void;
}

export interface AccountsOptions {
  readonly platform: Pick<Platform, "application" | "clock" | "windows">;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly client: MainApiClient;
  readonly globalAskWindow?: SecondaryWindow;
  readonly notificationWindow?: SecondaryWindow;
  readonly transcriptionWindow?: SecondaryWindow;
}

/** What ends the work of a user: they leave, or sign in to another account beside theirs. */
export type WorkEnd = "sign-out" | "next-account";

/** How long the next account waits for a recording and other work of the user to end well. */
const STOP_LIMIT_MS = 5000;

/** Signs people in and out of this client and tells every window who is active. */
export class Accounts {
  readonly stored: SignedInAccounts;
  /** The next sign-in adds an account, although one is signed in. */
  isAddingAccount = false;
  readonly #options: AccountsOptions;
  /** They still show the account before, until their pages have loaded anew. */
  readonly #leavingWindows = new WeakSet<NativeWindow>();
  readonly #stops = new Set<(end: WorkEnd) => void | Promise<void>>();
  readonly #activeAccountListeners = new Set<() => void>();
  #fullSignOut: Promise<void> | undefined;
  #currentSignOut: Promise<{ nextUserId: string | null }> | undefined;

  constructor(options: AccountsOptions) {
    this.#options = options;
    this.stored = new SignedInAccounts(options.settings);
  }

  /** Asked by each page once, when it loads: from then on its window works as the active account. */
  tokenFor(window: NativeWindow): string | null {
    this.#leavingWindows.delete(window);
    return this.stored.activeToken();
  }

  /** A sign-in in the browser came back by this address. */
  async handleAuthCallback(address: string): Promise<void> {
    const { log, platform, settings, bridge } = this.#options;
    const exchangeToken = this.#exchangeTokenOf(address);
    const { accessToken, userId } = await this.#exchange(exchangeToken);

    if (!settings.getSetting("hasLoggedIntoAppBefore") && env.PROD) {
      log.info("First login detected, enabling start on boot", { environment: "production" });
      settings.setSetting("hasLoggedIntoAppBefore", true);
      platform.application.loginItem.setEnabled(true);
    }

    // What still runs is the business of the account before, and ends while its token works.
    if (this.stored.activeToken() !== null) await this.#stopUserWork("next-account");
    const isAdding = this.stored.activeToken() !== null;
    // Stored before any window hears of it: pages ask for the token as soon as they do.
    this.stored.signIn(userId, accessToken);
    this.isAddingAccount = false;
    if (isAdding) {
      log.info("Auth callback added an account", { userId });
      this.broadcastAccountSwitched(null, userId);
      return;
    }
    this.#handOverToken(accessToken);
    bridge.sendToAllAppWindows("auth-callback");
    for (const window of this.#secondaryWindows()) window.sendEvent("auth-callback");
    log.info("Auth callback completed successfully");
  }

  /** False when nobody of that id is signed in. */
  switchStoredAccount(userId: string, route: string | null): boolean {
    if (!this.stored.activate(userId)) return false;
    this.broadcastAccountSwitched(route, userId);
    return true;
  }

  /** The windows reload as the account that is active now; only app windows have a route to go to. */
  broadcastAccountSwitched(route: string | null = null, userId?: string): void {
    for (const listener of this.#activeAccountListeners) listener();
    for (const window of this.#options.platform.windows.all()) this.#leavingWindows.add(window);
    const stored = this.stored.find(userId);
    const account = stored
      ? { userId: stored.id, email: stored.email, organizationName: stored.organizationName }
      : null;
    this.#options.bridge.sendToAllAppWindows("account-switched", { route, account });
    for (const window of this.#secondaryWindows()) {
      window.sendEvent("account-switched", { route: null, account });
    }
  }

  /** Signs the active account out and goes on as the next one, if there is one. */
  signOutCurrentAccount(): Promise<{ nextUserId: string | null }> {
    this.#currentSignOut ??= this.#signOutCurrent().finally(() => {
      this.#currentSignOut = undefined;
    });
    return this.#currentSignOut;
  }

  /**
   * Signs everybody out and resolves when this client has forgotten them. The service hears of it afterwards, so that
   * nobody waits for a service that is away.
   */
  signOutAllAccounts(cause?: ApiError): Promise<void> {
    this.#fullSignOut ??= this.#signOutAll(cause).finally(() => {
      this.#fullSignOut = undefined;
    });
    return this.#fullSignOut;
  }

  /** Resolves when no full sign-out runs. */
  async whenSettled(): Promise<void> {
    await this.#fullSignOut;
  }

  /**
   * Called before a sign-out, and before a sign-in adds an account, while the token still works: what works for a user
   * stops here.
   */
  onSignOut(stop: (end: WorkEnd) => void | Promise<void>): Unsubscribe {
    this.#stops.add(stop);
    return () => void this.#stops.delete(stop);
  }

  /** Hears of every sign-in, switch and sign-out, once the token in use is another. */
  onActiveAccountChange(listener: () => void): Unsubscribe {
    this.#activeAccountListeners.add(listener);
    return () => void this.#activeAccountListeners.delete(listener);
  }

  async #signOutCurrent(): Promise<{ nextUserId: string | null }> {
    const { log } = this.#options;
    const token = this.stored.activeToken();
    if (token === null) {
      log.info("Sign out of current account called but no access token found in store");
      return { nextUserId: null };
    }
    log.info("Signing out current account", { userId: this.stored.activeId() });
    await this.#stopUserWork("sign-out");
    const hasSwitched = this.stored.activeToken() !== token;
    this.stored.removeStoredAccount(token);
    void this.#logOut(token, "current");
    if (hasSwitched) return { nextUserId: this.stored.activeId() ?? null };
    this.stored.deactivate();
    const next = this.stored.list()[0];
    if (next) this.switchStoredAccount(next.id, null);
    else this.#handOverToken(null);
    return { nextUserId: next?.id ?? null };
  }

  async #signOutAll(cause: ApiError | undefined): Promise<void> {
    const { log, bridge } = this.#options;
    const token = this.stored.activeToken();
    if (token !== null) {
      const otherAccounts = this.stored.list().filter(({ active }) => !active).length;
      log.info("Starting user sign out", { hasAccessToken: true, tokenLength: token.length, otherAccounts });
      bridge.sendToAllAppWindows("sign-out", cause);
    }
    await this.#stopUserWork("sign-out");
    const tokens = this.stored.tokens();
    this.stored.clear();
    this.isAddingAccount = false;
    if (token === null) {
      log.info("Sign out called but no access token found in store");
      return;
    }
    this.#handOverToken(null);
    log.info("Access tokens cleared from store and windows notified");
    for (const each of tokens) void this.#logOut(each);
    log.info("User sign out completed successfully");
  }

  async #stopUserWork(end: WorkEnd): Promise<void> {
    const { clock } = this.#options.platform;
    const stopped = Promise.allSettled([...this.#stops].map(async (stop) => stop(end)));
    await settledWithin(clock, STOP_LIMIT_MS, stopped);
  }

  /** The service refused a token. A late answer to a request of the account before says nothing about this one. */
  handleRefusedToken(token: string | undefined): void {
    if ((token ?? null) === this.stored.activeToken()) this.#endRefusedSession();
  }

  /** The service refused a page's token. */
  handlePageSignOut(window: NativeWindow, cause?: ApiError): void {
    if (!this.#leavingWindows.has(window)) this.#endRefusedSession(cause);
  }

  /** The other accounts have sessions of their own, which go on. */
  #endRefusedSession(cause?: ApiError): void {
    const hasOthers = this.stored.list().some(({ active }) => !active);
    void (hasOthers ? this.signOutCurrentAccount() : this.signOutAllAccounts(cause));
  }

  currentCodeChallenge(): string {
    return currentCodeChallenge(this.#options.settings);
  }

  async #logOut(token: string, scope?: "current"): Promise<void> {
    const { log, client } = this.#options;
    try {
      await client.logOut(token, scope);
      log.info("Backend logout API call successful");
    } catch (error) {
      log.error("Backend logout API call failed, continuing with local cleanup", { error });
    }
  }

  #exchange(exchangeToken: string) {
    const { platform, bridge, notificationWindow, transcriptionWindow, ...rest } = this.#options;
    return exchangeAuthToken(exchangeToken, {
      ...rest,
      clock: platform.clock,
      onCodeChallenge(challenge) {
        bridge.sendToAllAppWindows("code-challenge-updated", challenge);
        notificationWindow?.sendEvent("code-challenge-updated", challenge);
        transcriptionWindow?.sendEvent("code-challenge-updated", challenge);
      },
    });
  }

  #exchangeTokenOf(address: string): string {
    const { log } = this.#options;
    const urlLength = address.length;
    const hasQueryParams = address.includes("?");
    log.info("Starting auth callback handler", { urlLength, hasQueryParams });
    const query = new URLSearchParams(address.slice(address.indexOf("?") + 1));
    const token = hasQueryParams ? query.get("exchange_token") : null;
    if (!token) {
      const queryParamKeys = hasQueryParams ? [...query.keys()] : [];
      log.error("Exchange token missing in auth callback URL", { urlLength, hasQueryParams, queryParamKeys });
      throw new Error(`Exchange token not present in auth callback URL: ${redactAddress(address)}`);
    }
    log.debug("Exchange token extracted from callback", { tokenLength: token.length });
    return token;
  }

  #handOverToken(token: string | null): void {
    for (const listener of this.#activeAccountListeners) listener();
    this.#options.bridge.sendToAllAppWindows("access-token-changed", token);
    for (const window of this.#secondaryWindows()) window.sendEvent("access-token-changed", token);
  }

  #secondaryWindows(): SecondaryWindow[] {
    const { globalAskWindow, transcriptionWindow, notificationWindow } = this.#options;
    return [globalAskWindow, transcriptionWindow, notificationWindow].filter(
      (window) => window !== undefined,
    );
  }
}

/*
 * Tests signing in, switching and signing out with the account code and a running test service, on
 * a platform held in memory. Each startHost builds a host with one window over the current test's
 * userData folder, so a second call within a test acts as a restart on the same settings. Messages
 * go in through say and are read back through heard, both in the bridge's encoded form. Part of a
 * sign-out goes on after the call that caused it, which is why some expectations are polled.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { openSettingsStore } from "@/host/settings/settings-store";
import { absentParts } from "@/host/startup/host-parts";
import { startTestService, type TestService } from "@/service/testing";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { getEnvOverrides } from "@/shared/env/host-env";
import { createAccounts, createUserServices } from "./user-services";

let service: TestService;
let userData: string;

beforeAll(async () => {
  service = await startTestService();
  getEnvOverrides().KORVEL_API_BASE_URL = `${service.address}/api`;
});
afterAll(() => service.stop());
beforeEach(() => {
  // A new folder for each test keeps stored accounts from reaching the next one; the service is
  // shared by them all.
  userData = mkdtempSync(join(tmpdir(), "korvel-accounts-"));
});
afterEach(() => rmSync(userData, { recursive: true }));

function startHost() {
  const platform = createMemoryPlatform({ userData });
  const log = recordingLog();
  const window = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
  window.page.load(platform.windows.pageAddress("index.html"));
  const bridge = new HostBridge(
    platform.windows,
    { all: () => [window], primary: () => window, showPrimary: async () => {} },
    log,
  );
  const settings = openSettingsStore({
    file: join(userData, "settings.json"),
    secrets: platform.secrets,
    log,
  });
  const restoreTabWorkspace = vi.fn();
  const { mainApiClient, accounts } = createAccounts({ platform, settings, log, bridge });
  const { deepLinks } = createUserServices({
    mainApiClient,
    accounts,
    platform,
    logger: { log, setUser() {} },
    settings,
    bridge,
    channels: { isDeveloper: () => true, notifications: { show() {} } },
    showActiveAppWindow: async () => window,
    restoreTabWorkspace,
    computerUseService: absentParts.computerUseService,
    featureTargets: {},
  });

  // Returns nothing to wait for: a test has to poll for whatever the host does asynchronously with
  // the message.
  const say = (channel: string, payload?: unknown) =>
    window.page.say(encodeMessage({ kind: "message", channel, payload }));
  const heard = () => window.page.received.map((text) => decodeMessage<HostToPage>(text));
  return {
    ...{ platform, log, mainApiClient, accounts, deepLinks, restoreTabWorkspace },
    heard,
    /** The channels of what the page was told, oldest first. */
    told: () => heard().flatMap((message) => (message.kind === "message" ? [message.channel] : [])),
    say,
    /** The window has loaded anew, as it does after a switch. */
    reload: () => accounts.tokenFor(window),
    /** Signs in on the service's login page, as the system browser would. */
    async signIn(personId: string) {
      await deepLinks.handleDeepLink(await callbackAddress(accounts.currentCodeChallenge(), personId));
      // The host asks with the token it has just stored, and the answer goes back in as the page's
      // own report. If the request is refused, no user is reported.
      const { data } = await mainApiClient.GET("/users/me");
      if (data) say("user-loaded", data.data);
    },
  };
}

/**
 * The redirect is not followed, because its location header carries the result: the last path
 * segment, percent-decoded and then base64-decoded, becomes the exchange token in the app's own
 * address.
 */
async function callbackAddress(challenge: string, personId: string): Promise<string> {
  const answer = await fetch(`${service.address}/auth/login?flow=app&code_challenge=${challenge}`, {
    method: "POST",
    headers: { Origin: service.address },
    body: new URLSearchParams({ user_id: personId }),
    redirect: "manual",
  });
  const payload = decodeURIComponent(answer.headers.get("location")?.split("/").at(-1) ?? "");
  return `korvel-dev://auth/callback?exchange_token=${Buffer.from(payload, "base64")}`;
}

/**
 * Asks the service and not the host, so it shows whether the session itself is still alive.
 */
const tokenWorks = async (token: string | null) =>
  (await fetch(`${service.address}/api/users/me`, { headers: { Authorization: `Bearer ${token}` } })).ok;

test("a person signs in through the browser and is still signed in after a restart", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  // The order is that of handleAuthCallback: the exchange announces a fresh challenge, then the
  // token goes out, and auth-callback comes last.
  expect(host.told()).toEqual(["code-challenge-updated", "access-token-changed", "auth-callback"]);
  const token = host.accounts.stored.activeToken();
  expect(await tokenWorks(token)).toBe(true);

  // This host shares nothing with the first but the folder, so it can know Ana only from what was
  // stored there.
  const restarted = startHost();
  expect(restarted.accounts.stored.list()).toMatchObject([{ id: "user_ana", active: true }]);
  expect(JSON.stringify(host.log.lines)).not.toContain(token);
  expect(readFileSync(join(userData, "settings.json"), "utf8")).not.toContain(token);
});

test("a link opened twice signs in once, and a stranger's link changes nothing", async () => {
  const host = startHost();
  const address = await callbackAddress(host.accounts.currentCodeChallenge(), "user_ana");
  // Both calls begin before either is awaited, so this covers links that overlap and not just one
  // that is repeated later.
  await Promise.all([host.deepLinks.handleDeepLink(address), host.deepLinks.handleDeepLink(address)]);
  expect(host.log.lines.at(-1)?.message).toBe("Skipping auth callback: user already logged in");

  // Without this the next link would be skipped because Ana is signed in, and its foreign
  // challenge would never be put to the test.
  host.say("begin-add-account");
  const strangersVerifier = "A".repeat(43);
  await host.deepLinks.handleDeepLink(await callbackAddress(strangersVerifier, "user_ben"));
  expect(host.accounts.stored.activeId()).toBe("user_ana");
  expect(host.platform.dialogs.shown).toHaveLength(1);
  expect(JSON.stringify(host.log.lines)).not.toContain(address.split("=")[1]);
});

test("accounts are added, switched and signed out one by one", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  const anasToken = host.accounts.stored.activeToken();
  host.say("begin-add-account");
  await host.signIn("user_ana_halden");
  // A star marks the active account, so one comparison covers both the order and who is active.
  const list = () => host.accounts.stored.list().map(({ id, active }) => (active ? `${id}*` : id));
  expect(list()).toEqual(["user_ana", "user_ana_halden*"]);

  expect(host.accounts.switchStoredAccount("user_ana", "/m/memo_1")).toBe(true);
  expect(list()).toEqual(["user_ana*", "user_ana_halden"]);
  expect(host.heard().at(-1)).toMatchObject({
    channel: "account-switched",
    payload: { route: "/m/memo_1", account: { userId: "user_ana" } },
  });

  expect(await host.accounts.signOutCurrentAccount()).toEqual({ nextUserId: "user_ana_halden" });
  // The service is told of the sign-out without anybody waiting for it, so the end of the old
  // token has to be polled for.
  await vi.waitFor(async () => expect(await tokenWorks(anasToken)).toBe(false));
  // The window still shows Ana's first account: being refused, or telling of her, says nothing about the second.
  host.say("sign-out");
  // The sign-out above is ignored because the window counts as leaving until it asks for a token;
  // this refusal is ignored because the token is no longer the active one.
  host.accounts.handleRefusedToken(anasToken ?? undefined);
  host.say("user-loaded", { id: "user_ana" });
  expect(list()).toEqual(["user_ana_halden*"]);
});

test("a link for another account is left to the page, which asks before it switches", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  host.say("begin-add-account");
  await host.signIn("user_ana_halden");
  host.say("app-did-boot");
  const follow = async (userId: string) => {
    await host.deepLinks.handleDeepLink(`korvel-dev://app/m/memo_1?account=${userId}`);
    // Moves the clock past the pause between links, so that the next one is not held back by this
    // one.
    await host.platform.clock.advance(1000);
    return host.heard().at(-1);
  };
  const link = { kind: "message", channel: "app-deeplink" };
  expect(await follow("user_ana")).toEqual({ ...link, payload: { route: "/m/memo_1", userId: "user_ana" } });
  expect(host.accounts.stored.activeId()).toBe("user_ana_halden");
  // For the account in use, or one that nobody is signed in to, it is a link as any other.
  for (const userId of ["user_ana_halden", "user_ben"]) {
    expect(await follow(userId)).toEqual({ ...link, payload: { route: "/m/memo_1" } });
  }
});

test("a page that sends one link after another leads nobody about", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  host.say("app-did-boot");
  const routes = () =>
    host
      .heard()
      .flatMap((message) =>
        "channel" in message && message.channel === "app-deeplink" ? [message.payload] : [],
      );
  for (let index = 0; index < 50; index++) {
    await host.deepLinks.handleDeepLink(`korvel-dev://app/m/memo_${index}`);
  }
  // The first link goes through at once. The clock stands still for the other 49, and of those
  // only the last is kept: memo_0 now, memo_49 after a second.
  expect(routes()).toEqual([{ route: "/m/memo_0" }]);
  await host.platform.clock.advance(1000);
  expect(routes()).toEqual([{ route: "/m/memo_0" }, { route: "/m/memo_49" }]);
});

test("a switch brings back the other account's tabs, although pages know nobody on the way", async () => {
  const host = startHost();
  host.say("user-loaded", null);
  await host.signIn("user_ana");
  host.say("user-loaded", null);
  host.say("user-loaded", { id: "user_ana" });
  // Going from Ana to nobody and back to Ana is no change of account, so there are no other tabs
  // to bring back.
  expect(host.restoreTabWorkspace).not.toHaveBeenCalled();

  host.say("begin-add-account");
  host.say("user-loaded", null);
  await host.signIn("user_ana_halden");
  host.say("user-loaded", { id: "user_ana_halden" });
  // Nobody was reported in between, yet Halden still counts as following Ana. The second report of
  // Halden adds no further call.
  expect(host.restoreTabWorkspace).toHaveBeenCalledOnce();

  await host.accounts.signOutAllAccounts();
  host.say("user-loaded", null);
  await host.signIn("user_ana");
  // After everybody has signed out, the next person starts afresh: Ana coming after Halden is no
  // switch, and the count stays at one.
  expect(host.restoreTabWorkspace).toHaveBeenCalledOnce();
});

test("what runs for a person ends as theirs before another account is added", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  const endedFor: (string | undefined)[] = [];
  host.accounts.onSignOut(async () => {
    // Puts the reading of the id after anything the host does without waiting. If the new account
    // were stored before this work had ended, the id would be user_ana_halden.
    await null;
    endedFor.push(host.accounts.stored.activeId());
  });
  host.say("begin-add-account");
  await host.signIn("user_ana_halden");
  expect([endedFor, host.accounts.stored.activeId()]).toEqual([["user_ana"], "user_ana_halden"]);
});

test("an account whose session has ended makes way for the next one, which stays signed in", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  const anasToken = host.accounts.stored.activeToken();
  host.say("begin-add-account");
  await host.signIn("user_ana_halden");
  const haldensToken = host.accounts.stored.activeToken() ?? "";
  const stopped = vi.fn();
  host.accounts.onSignOut(stopped);

  // Ends the session on the service only; the host still stores the token and has to learn of it
  // through refusals.
  await host.mainApiClient.logOut(haldensToken);
  // The host and its window hear of it at the same time.
  host.reload();
  host.say("sign-out");
  await host.mainApiClient.GET("/users/me");
  // While a sign-out runs, signOutCurrentAccount hands out the same promise, and after the switch
  // the window counts as leaving. Either way a repeated report doesn't sign Ana out in her turn.
  host.say("sign-out");
  await vi.waitFor(() => expect(host.accounts.stored.activeToken()).toBe(anasToken));
  host.say("sign-out");
  host.accounts.handleRefusedToken(haldensToken);
  expect(host.accounts.stored.list()).toMatchObject([{ id: "user_ana", active: true }]);
  expect(await tokenWorks(anasToken)).toBe(true);
  expect(stopped).toHaveBeenCalledOnce();
});

test("a session that ended on the service signs the client out, after the user's work has stopped", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  const stopped = vi.fn(async () => expect(host.accounts.stored.activeToken()).not.toBeNull());
  host.accounts.onSignOut(stopped);
  await host.mainApiClient.logOut(host.accounts.stored.activeToken() ?? "");
  // Two refusals of one token must end in a single sign-out. Ana is the only account, so both take
  // the path of signOutAllAccounts, which shares the run in progress.
  await Promise.all([host.mainApiClient.GET("/users/me"), host.mainApiClient.GET("/users/me")]);
  await vi.waitFor(() => expect(host.accounts.stored.activeToken()).toBeNull());
  expect(stopped).toHaveBeenCalledOnce();
  // Windows hear of the sign-out before the user's work is stopped, and of the missing token only
  // after the store is cleared.
  expect(host.told().slice(-2)).toEqual(["sign-out", "access-token-changed"]);
  expect(readFileSync(join(userData, "settings.json"), "utf8")).not.toMatch(/accessToken|accountTokens/);
});

test("all windows hear why the service ended a session", async () => {
  const host = startHost();
  await host.signIn("user_ana");
  const cause = { detail: "Your account has been disabled.", status_code: 401, code: "account_disabled" };
  // The cause is passed on because Ana is the only account. With a second one stored, the host
  // would switch to it by signOutCurrentAccount, which takes no cause.
  host.say("sign-out", cause);
  await vi.waitFor(() => {
    expect(host.heard()).toContainEqual({ kind: "message", channel: "sign-out", payload: cause });
  });
});

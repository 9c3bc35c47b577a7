/*
 * Runs the session code against a fake desktop host and a fake service, to check a window whose
 * tokens, challenges and account changes come from the host. The answer method of desktopHost sets
 * what the host replies to a call, tell sends an event to the window, and heard lists what the
 * window sent. Each test starts from the same answers, with ana's token active. The last one
 * mounts the loaders and follows a window from signed out, through a sign-in, to a sign-out that
 * the host orders.
 */
import "@/client/testing/desktop-host";

import { getDefaultStore } from "jotai";
import { beforeEach, expect, test } from "vitest";
import type { CurrentUser } from "@/api/types";
import { buildLoginUrl } from "@/client/core/accounts/login-url";
import { apiClient } from "@/client/core/api/api-client";
import { appEvents } from "@/client/core/api/app-events";
import { getSocketCredential } from "@/client/core/api/credentials";
import { appQueryClient } from "@/client/core/api/queries";
import { DEFAULT_FEATURES_CONFIG } from "@/client/core/features/features-config";
import { FeaturesConfigLoader } from "@/client/core/features/features-config-loader";
import { featuresConfigAtom } from "@/client/core/features/features-store";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { bootAuth } from "./boot-auth";
import { sessionAtom } from "./session";
import { SessionLoader } from "./session-loader";

const ana: CurrentUser = {
  id: "ana",
  email: "ana@northwind.example",
  role: "admin",
  organization_id: "org_1",
};
const features = { ...DEFAULT_FEATURES_CONFIG, features: { staff: true } };

beforeEach(async () => {
  localStorage.clear();
  appQueryClient.clear();
  desktopHost.answer("get-access-token", () => "token_ana");
  desktopHost.answer("get-code-challenge", () => "challenge_1");
  desktopHost.answer("get-features-config", () => null);
  // The challenge in boot-auth is a module variable that outlives a test, and loading fills it
  // just while it is empty. Once a test has told challenge_2, this call doesn't bring challenge_1
  // back.
  await bootAuth({ initCodeChallenge: true });
});

test("requests carry the active account's token, and a late refusal of the one before signs nobody out", async () => {
  let signOuts = 0;
  const end = appEvents.on("sign-out", () => signOuts++);
  const service = fakeService({
    "GET /users/me": () => {
      // The account changes while the first request, sent with token_ana, is under way. Its 401
      // concerns a token that is no longer active and signs nobody out; the second 401 is for
      // token_ben and does.
      if (service.requests.length === 1) desktopHost.tell("access-token-changed", "token_ben");
      return refuse(401);
    },
  });
  await apiClient.GET("/users/me");
  expect(signOuts).toBe(0);
  await apiClient.GET("/users/me");
  expect(signOuts).toBe(1);
  end();

  expect(service.requests.map(({ headers }) => headers.get("Authorization"))).toEqual([
    "Bearer token_ana",
    "Bearer token_ben",
  ]);
  expect(getSocketCredential()).toBe("token_ben");
  expect(JSON.stringify({ ...localStorage, ...sessionStorage })).not.toContain("token_");
});

test("the login address carries the challenge whose verifier the host holds", () => {
  expect(buildLoginUrl("unused", "sign-up")).toBe(
    `${location.origin}/auth/login?flow=app&code_challenge=challenge_1&code_challenge_method=S256&screen_hint=sign-up`,
  );
  desktopHost.tell("code-challenge-updated", "challenge_2");
  expect(buildLoginUrl("unused", null, { addAccount: true })).toContain("code_challenge=challenge_2");
});

test("a window follows the host: who signed in, which switches apply, and the end of the session", async () => {
  const service = fakeService({ "GET /users/me": () => refuse(401) });
  const { address } = await openView(
    <>
      <SessionLoader isMainWindow />
      <FeaturesConfigLoader isOwner={false} />
    </>,
    { address: "/canvases" },
  );
  const store = getDefaultStore();
  await expect.poll(() => store.get(sessionAtom).isLoading).toBe(false);

  service.answers["GET /users/me"] = { data: ana };
  desktopHost.tell("auth-callback");
  await expect.poll(() => store.get(sessionAtom).user?.id).toBe("ana");
  await expect.poll(() => desktopHost.heard("user-loaded").at(-1)?.id).toBe("ana");

  desktopHost.tell("features-config-updated", { userId: "ana", featuresConfig: features });
  await expect
    .poll(() => store.get(featuresConfigAtom))
    .toMatchObject({ snapshot: features, verified: true });
  // Switches that name another user must not apply to ana, so the window falls back to none.
  desktopHost.tell("features-config-updated", { userId: "ben", featuresConfig: features });
  await expect.poll(() => store.get(featuresConfigAtom).snapshot.features).toEqual({});

  // The count may be above zero already, because a 401 with nobody signed in also ends in a
  // sign-out sent to the host. An order from the host must not add to it.
  const toldBefore = desktopHost.heard("sign-out").length;
  const detail = "Your account has been disabled.";
  desktopHost.tell("sign-out", { detail, status_code: 401, code: "account_disabled" });
  await expect.poll(address).toBe("/");
  expect(store.get(sessionAtom).disabledNotice).toBe(detail);
  expect(desktopHost.heard("user-loaded").at(-1)).toBeNull();
  expect(desktopHost.heard("sign-out")).toHaveLength(toldBefore);
  // On desktop signOut skips the logout request, which is for browser sessions.
  expect(service.asked()).not.toContain("POST /auth/logout");
});

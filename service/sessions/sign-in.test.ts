/*
 * Tests signing in over HTTP against one running test service, from the posted login form to what
 * the resulting cookie or access token gives access to. submitLogin sends the form; cookieOf and
 * exchangeTokenFor take from its answer what the next request needs. The tests share the service
 * and its records, so people who sign up or are disabled in one test stay so for those after it.
 */
import { createHash } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const VERIFIER = "a-verifier-of-forty-three-characters-or-more-0";
/**
 * Computed as a desktop client would: the SHA-256 digest has 32 bytes, which make 43 base64url
 * characters, the length that CODE_CHALLENGE requires.
 */
const CHALLENGE = createHash("sha256").update(VERIFIER).digest("base64url");

/**
 * Redirects aren't followed, because the tests read location and set-cookie from the 303 itself.
 * The service's own origin is sent by default; headers are spread after it, so a test can replace
 * it.
 */
function submitLogin(query: Record<string, string>, form: Record<string, string>, headers = {}) {
  return fetch(`${service.address}/auth/login?${new URLSearchParams(query)}`, {
    method: "POST",
    redirect: "manual",
    headers: { origin: service.address, ...headers },
    body: new URLSearchParams(form),
  });
}

function cookieOf(response: Response): string {
  // Drops Path, HttpOnly and the other attributes and leaves the name=value pair that a Cookie
  // header takes. Without a cookie the result is an empty string.
  return response.headers.get("set-cookie")?.split(";", 1)[0] ?? "";
}

async function exchangeTokenFor(userId: string): Promise<string> {
  const answer = await submitLogin(
    { flow: "app", code_challenge: CHALLENGE, code_challenge_method: "S256" },
    { user_id: userId },
  );
  // Undoes the steps of the redirect in reverse: first the percent-encoding, then the base64.
  const payload = decodeURIComponent(answer.headers.get("location")?.replace("/auth_callback/", "") ?? "");
  return Buffer.from(payload, "base64").toString();
}

test("somebody who signs in in a browser returns to the client as themselves", async () => {
  const answer = await submitLogin(
    { flow: "web", redirect_uri: `${service.address}/home?tab=1` },
    { user_id: "user_ana" },
  );
  expect(answer.headers.get("location")).toBe(`${service.address}/home?tab=1`);
  expect(answer.headers.get("set-cookie")).toContain("HttpOnly");
  const me = await service.client(cookieOf(answer)).GET("/users/me");
  expect(me.data?.data).toMatchObject({
    full_name: "Ana Ruiz",
    role: "admin",
    organization: { name: "Northwind" },
  });
});

// Covers a foreign host, a host that merely begins with localhost, a script address, one without a
// scheme and another port of localhost. The sign-in itself goes through; only the return address
// falls back to /.
test.each([
  "https://elsewhere.example/home",
  "http://localhost.elsewhere.example/",
  "javascript:alert(1)",
  "//elsewhere.example",
  "http://localhost:1/",
])("a sign-in never leads on to %s", async (address) => {
  const answer = await submitLogin({ flow: "web", redirect_uri: address }, { user_id: "user_ana" });
  expect(answer.headers.get("location")).toBe("/");
});

test("a form on somebody else's page signs nobody in", async () => {
  const answer = await submitLogin(
    { flow: "web" },
    { user_id: "user_ana" },
    { origin: "http://localhost:9" },
  );
  // The origin is checked before the form is read, so the valid user_id makes no difference.
  expect(answer.status).toBe(403);
  expect(answer.headers.get("set-cookie")).toBeNull();
});

test("an exchange token works once, and only with the verifier that began the sign-in", async () => {
  const token = await exchangeTokenFor("user_ben");
  const body = { token, code_verifier: VERIFIER };
  const nobody = service.client();
  const first = await nobody.POST("/auth/exchange_token", { body });
  expect(first.data?.data.user_id).toBe("user_ben");
  const headers = { authorization: `Bearer ${first.data?.data.access_token}` };
  const me = await nobody.GET("/users/me", { headers });
  expect(me.data?.data.email).toBe("ben.okafor@northwind.example");

  // The body is unchanged, verifier included, so only the earlier use of the token can be the
  // reason for the refusal.
  const second = await nobody.POST("/auth/exchange_token", { body });
  expect(second.error).toMatchObject({
    status_code: 400,
    detail: [{ msg: expect.stringContaining("sign in again") }],
  });

  // Takes a fresh token, since a used one would be refused with any verifier. The replacement
  // changes just the first letter, from a-verifier to b-verifier.
  const stolen = { token: await exchangeTokenFor("user_ben"), code_verifier: VERIFIER.replace("a-", "b-") };
  expect((await nobody.POST("/auth/exchange_token", { body: stolen })).response.status).toBe(400);
});

test("a browser holds several accounts, switches between them and falls back to the next on sign-out", async () => {
  const first = await submitLogin({ flow: "web" }, { user_id: "user_ana" });
  // Two things keep Ana's first account: add_account asks for it, and the first cookie says which
  // sessions are meant.
  const second = await submitLogin(
    { flow: "web", add_account: "true" },
    { user_id: "user_ana_halden" },
    { cookie: cookieOf(first) },
  );
  const browser = service.client(cookieOf(second));
  const names = async () => {
    const { data } = await browser.GET("/auth/sessions");
    return data?.data.map((each) => `${each.organization.name}${each.active ? " *" : ""}`);
  };
  expect(await names()).toEqual(["Northwind", "Halden Freight *"]);
  // The second sign-in moved the first session to the new cookie's digest, so the old cookie no
  // longer finds any.
  expect((await service.client(cookieOf(first)).GET("/users/me")).response.status).toBe(401);

  const activated = await browser.POST("/auth/sessions/activate", { body: { user_id: "user_ana" } });
  expect(activated.data?.data.changed).toBe(true);
  expect(await names()).toEqual(["Northwind *", "Halden Freight"]);

  // Northwind is the active account here, so ending it makes the remaining Halden Freight active.
  const left = await browser.POST("/auth/logout", { body: { scope: "current" } });
  expect(left.data?.data.active_session?.organization.name).toBe("Halden Freight");
  // Only one account is left by now, so after this logout the cookie stands for nobody.
  await browser.POST("/auth/logout");
  expect((await browser.GET("/users/me")).response.status).toBe(401);
});

test("somebody new joins the workspace of their company, or gets one of their own", async () => {
  const sign = (name: string, email: string) =>
    submitLogin({ flow: "web", screen_hint: "sign-up" }, { name, email });
  // An address at northwind.example leads into the existing Northwind as a plain member, while
  // poe.example below leads to a new workspace with Sam as its admin.
  const joined = await service
    .client(cookieOf(await sign("Kim Lee", "kim@northwind.example")))
    .GET("/users/me");
  expect(joined.data?.data).toMatchObject({
    role: "member",
    onboarding_completed_at: null,
    organization: { name: "Northwind" },
  });
  const alone = await service.client(cookieOf(await sign("Sam Poe", "sam@poe.example"))).GET("/users/me");
  expect(alone.data?.data).toMatchObject({ role: "admin", organization: { name: "Sam's workspace" } });
  // Kim signed up with this address above, so the second attempt gets the page with a message
  // instead of a redirect.
  expect(await (await sign("Kim Lee", "kim@northwind.example")).text()).toContain("Sign in instead");
  expect(await (await sign("K".repeat(300), "k@northwind.example")).text()).toContain("a shorter name");
});

test("whoever is disabled while they work is told why their session is over", async () => {
  const params = { path: { user_id: "user_mila" } };
  await service.as("user_ana").PATCH("/users/{user_id}", { params, body: { status: "disabled" } });
  const { error } = await service.as("user_mila").GET("/users/me");
  // The code matters as much as the status: a 401 alone wouldn't tell a disabled account from a
  // missing session.
  expect(error).toMatchObject({ status_code: 401, code: "account_disabled" });
});

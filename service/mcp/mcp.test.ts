/*
 * Runs the MCP server through the SDK's own client, over HTTP against a started test service, from
 * registration and sign-in to tool calls, renewal and refusal. A pretended tool keeps its
 * registration, verifier and tokens in memory, while a helper posts the person's answer as a
 * browser would; together they yield a connected client. All tests but the last, which takes the
 * rate limiter alone with a clock of its own, share one service, so what one test stores is still
 * there for the next.
 */
import type { OAuthClientProvider } from "@modelcontextprotocol/sdk/client/auth.js";
import { UnauthorizedError } from "@modelcontextprotocol/sdk/client/auth.js";
import { Client } from "@modelcontextprotocol/sdk/client/index.js";
import { StreamableHTTPClientTransport } from "@modelcontextprotocol/sdk/client/streamableHttp.js";
import type { OAuthClientInformationMixed, OAuthTokens } from "@modelcontextprotocol/sdk/shared/auth.js";
import { afterAll, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { createClock } from "@/shared/clock";
import { HOUR_MS, MINUTE_MS } from "@/shared/durations";
import { connectWindow } from "../documents/testing";
import { people } from "../records/people";
import { LAUNCH_PLAN, PRESS_KIT, SALARY_REVIEW } from "../seeds/library";
import { startTestService, type TestService } from "../testing";
import { limitRate } from "./limit-rate";

let service: TestService;
/**
 * Added to the real time at each reading of the clock, so that raising it makes tokens expire
 * without waiting.
 */
let later = 0;
beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => Date.now() + later) });
});
afterAll(() => service.stop());
beforeEach(() => {
  later = 0;
});

/**
 * No test opens this address: the code is read from the redirect that points to it.
 */
const CALLBACK = "http://localhost:41999/callback";

/** An AI tool on this machine, which keeps what it is given as a real one does. */
function newTool() {
  // While this is undefined, the SDK registers the tool before it asks for a sign-in.
  let client: OAuthClientInformationMixed | undefined;
  let tokens: OAuthTokens | undefined;
  let verifier = "";
  const asked: URL[] = [];
  const provider: OAuthClientProvider = {
    redirectUrl: CALLBACK,
    clientMetadata: { client_name: "Shelf <Reader>", redirect_uris: [CALLBACK] },
    // The space shows whether the state survives being encoded on the way there and back.
    state: () => "as sent",
    clientInformation: () => client,
    saveClientInformation(information) {
      client = information;
    },
    tokens: () => tokens,
    saveTokens(given) {
      tokens = given;
    },
    // Stands in for opening a browser: the address is only noted, for askForSignIn to hand out.
    redirectToAuthorization: (address) => void asked.push(address),
    saveCodeVerifier(text) {
      verifier = text;
    },
    codeVerifier: () => verifier,
    // Without tokens the next attempt begins with a new sign-in, not with a renewal that would
    // fail again.
    invalidateCredentials(scope) {
      if (scope === "all") client = undefined;
      if (scope === "all" || scope === "tokens") tokens = undefined;
    },
  };
  // Each connection gets a new transport. What has to outlast it, such as the verifier between
  // redirect and finish, lives in the variables above.
  const transport = () =>
    new StreamableHTTPClientTransport(new URL(`${service.address}/mcp`), { authProvider: provider });
  const connect = async () => {
    const connected = new Client({ name: "shelf-reader", version: "1.0.0" });
    await connected.connect(transport());
    return connected;
  };
  /** Where the tool sends the person, once it has been told to sign in. */
  const askForSignIn = async () => {
    // Without tokens the server answers 401. The SDK then finds the metadata, registers, passes on
    // the sign-in address and gives up with this error.
    await expect(connect()).rejects.toBeInstanceOf(UnauthorizedError);
    return asked.at(-1) ?? new URL("about:blank");
  };
  return {
    connect,
    askForSignIn,
    finish: (code: string) => transport().finishAuth(code),
    // A function, because renewal replaces the tokens; a copied value would stay the first one.
    tokens: () => tokens,
  };
}

async function allow(page: URL, personId: string, { answer = "allow", origin = service.address } = {}) {
  // Following the redirect would lead to the callback, where the code could no longer be read from
  // the location header.
  const response = await fetch(page, {
    method: "POST",
    redirect: "manual",
    headers: { cookie: service.signIn(personId), origin },
    body: new URLSearchParams({ answer, user_id: personId }),
  });
  // Refusals such as 400 and 403 carry no location, so their address becomes about:blank.
  return { status: response.status, back: new URL(response.headers.get("location") ?? "about:blank") };
}

async function signedInTool(personId: string) {
  const tool = newTool();
  const { back } = await allow(await tool.askForSignIn(), personId);
  await tool.finish(back.searchParams.get("code") ?? "");
  return { ...tool, client: await tool.connect() };
}

async function call(client: Client, name: string, input: Record<string, unknown>) {
  const { content, isError = false } = await client.callTool({ name, arguments: input });
  // Takes the first part of the answer only; an answer without parts gives an empty text.
  const [{ text = "" } = {}] = content as { text?: string }[];
  return { text, isError };
}

test("a tool signs in by itself, and people see who asks, and for whom, before they allow it", async () => {
  const tool = newTool();
  const page = await tool.askForSignIn();
  // Without a cookie the page asks for a sign-in first. The tool's name must arrive escaped, here
  // and on the page after it.
  expect(await (await fetch(page)).text()).toContain("Sign in to connect Shelf &lt;Reader&gt;");
  const shown = await fetch(page, { headers: { cookie: service.signIn("user_mila") } });
  expect(await shown.text()).toMatch(/Allow Shelf &lt;Reader&gt; to use Korvel\?[\s\S]*Mila Novak/);

  // A refusal doesn't use the page up: the same address is answered again with a yes just below.
  const denied = await allow(page, "user_mila", { answer: "deny" });
  expect(denied.back.search).toBe("?error=access_denied&state=as+sent");
  const { back } = await allow(page, "user_mila");
  expect(back.href.startsWith(`${CALLBACK}?code=`)).toBe(true);
  expect(back.searchParams.get("state")).toBe("as sent");
  const code = back.searchParams.get("code") ?? "";
  await tool.finish(code);
  const client = await tool.connect();
  expect((await client.listTools()).tools.map(({ name }) => name)).toEqual([
    "search",
    "read_canvas",
    "create_canvas",
    "append_to_canvas",
  ]);
  // redeemCode removes the code at the first attempt, so a second one finds nothing.
  await expect(tool.finish(code)).rejects.toThrow();

  // Records are kept under digests, so neither token may appear in the collection as the tool
  // holds it.
  const kept = JSON.stringify(service.store.collection("mcp-credentials").list());
  expect(kept).not.toContain(tool.tokens()?.access_token);
  expect(kept).not.toContain(tool.tokens()?.refresh_token);
});

test("what a tool writes is found, read and seen at once by whoever has the canvas open", async () => {
  const { client } = await signedInTool("user_ana");
  const created = await call(client, "create_canvas", {
    title: "Ferry times",
    content: "The *Marguerite* sails at six.",
  });
  expect((await call(client, "search", { query: "marguerite" })).text).toContain("canvas “Ferry times”");

  const id = /memo_\w+/.exec(created.text)?.[0] ?? "";
  const { openText, socket } = await connectWindow(service, "user_ana");
  const editor = openText(id);
  const text = () => editor.document.getXmlFragment("default").toString();
  // Waiting for the first text makes sure that the later line reaches an editor already in step,
  // and doesn't just come with its first load.
  await vi.waitFor(() => expect(text()).toContain("sails at six"));
  // The whole answer of create_canvas is passed here, not the bare id, and has to do as well.
  expect(
    await call(client, "append_to_canvas", { canvas: created.text, content: "- Back at nine" }),
  ).toMatchObject({
    isError: false,
  });
  await vi.waitFor(() => expect(text()).toContain("Back at nine"));
  editor.destroy();
  socket.destroy();
  expect((await call(client, "read_canvas", { canvas: id })).text).toBe(
    "# Ferry times\n\nThe *Marguerite* sails at six.\n\n- Back at nine",
  );
});

test("a tool reaches no more than the person who allowed it", async () => {
  const { client } = await signedInTool("user_mila");
  for (const [name, input] of [
    ["read_canvas", { canvas: SALARY_REVIEW }],
    ["append_to_canvas", { canvas: SALARY_REVIEW, content: "More for all" }],
  ] as const) {
    expect(await call(client, name, input)).toEqual({
      text: "You don't have access to this canvas",
      isError: true,
    });
  }
  // Search gives no error for a closed canvas; it has to leave it out.
  expect((await call(client, "search", { query: "salary review" })).text).not.toContain(SALARY_REVIEW);
  expect((await call(client, "read_canvas", { canvas: LAUNCH_PLAN })).isError).toBe(false);

  // Of another organisation, with no more than the link.
  const reader = await signedInTool("user_ana_halden");
  expect((await call(reader.client, "read_canvas", { canvas: PRESS_KIT })).text).toContain(
    "what they decide",
  );
  expect(await call(reader.client, "append_to_canvas", { canvas: PRESS_KIT, content: "More" })).toEqual({
    text: "You can view this canvas, not change it",
    isError: true,
  });
});

test("tokens are renewed, and end with a sign-out everywhere and with the membership", async () => {
  const { client, tokens } = await signedInTool("user_ben");
  const first = tokens()?.access_token;
  // Access tokens last one hour, so after two the client has to renew before its call goes
  // through.
  later = 2 * HOUR_MS;
  await client.listTools();
  expect(tokens()?.access_token).not.toBe(first);

  // Signing out of the current session leaves the tool connected; the sign-out without a scope,
  // below, ends its allowance.
  await service.as("user_ben").POST("/auth/logout", { body: { scope: "current" } });
  await client.listTools();
  await service.as("user_ben").POST("/auth/logout");
  await expect(client.listTools()).rejects.toBeInstanceOf(UnauthorizedError);

  const next = await signedInTool("user_ben");
  const params = { path: { user_id: "user_ben" } };
  await service.as("user_ana").PATCH("/users/{user_id}", { params, body: { status: "disabled" } });
  // find refuses anybody who isn't active. Making him active again shows that the credentials
  // themselves are gone, and not merely blocked by his status.
  people(service.store).patch("user_ben", { status: "active" });
  await expect(next.client.listTools()).rejects.toBeInstanceOf(UnauthorizedError);
});

test("nobody but the tool that asked gets in", async () => {
  const tool = newTool();
  const page = await tool.askForSignIn();
  expect((await allow(page, "user_ana", { origin: "https://elsewhere.example" })).status).toBe(403);
  // The address isn't among those registered, so readAllowRequest gives undefined and nobody is
  // sent there.
  const elsewhere = new URL(page);
  elsewhere.searchParams.set("redirect_uri", "https://elsewhere.example/callback");
  expect((await allow(elsewhere, "user_ana")).status).toBe(400);

  const { back } = await allow(page, "user_ana");
  const token = (verifier: string) =>
    fetch(`${service.address}/mcp/token`, {
      method: "POST",
      body: new URLSearchParams({
        grant_type: "authorization_code",
        client_id: page.searchParams.get("client_id") ?? "",
        redirect_uri: CALLBACK,
        code: back.searchParams.get("code") ?? "",
        code_verifier: verifier,
      }),
    });
  // All but the verifier is right here, so the refusal comes from meetsChallenge.
  expect((await token("guessed")).status).toBe(400);

  const register = (redirectUri: string, headers = {}) =>
    fetch(`${service.address}/mcp/register`, {
      method: "POST",
      headers,
      body: JSON.stringify({ redirect_uris: [redirectUri] }),
    });
  expect((await register("http://elsewhere.example/callback")).status).toBe(400);
  expect((await register("javascript:alert(1)")).status).toBe(400);
  // The same callback registers without trouble when no origin is sent; only the foreign origin
  // makes the difference.
  expect((await register(CALLBACK, { origin: "https://elsewhere.example" })).status).toBe(403);
});

test("bodies of unknown length are read, as far as they are short", async () => {
  const register = (name: string) => {
    // A stream has no known length, so no content-length is sent; fetch then demands the duplex
    // option.
    const body = new Blob([JSON.stringify({ client_name: name, redirect_uris: [CALLBACK] })]).stream();
    return fetch(`${service.address}/mcp/register`, { method: "POST", body, duplex: "half" } as RequestInit);
  };
  expect((await register("Reader")).status).toBe(201);
  // The length of the body is what fails: the schema alone would turn a name of over 200
  // characters into "An AI tool".
  expect((await register("R".repeat(20_000))).status).toBe(400);
  expect((await fetch(`${service.address}/mcp`, { method: "POST" })).status).toBe(401);
});

test("a tool that runs in a circle has to wait, and others don't", () => {
  let now = 0;
  const waitFor = limitRate(
    createClock(() => now),
    2,
    MINUTE_MS,
  );
  // With room for two, the third call at time 0 waits ceil((60000 - 0) / 1000) = 60 seconds. The
  // other key has its own count.
  expect([waitFor("one"), waitFor("one"), waitFor("one"), waitFor("other")]).toEqual([
    undefined,
    undefined,
    60,
    undefined,
  ]);
  // The stretch ends at exactly this moment, since 60000 >= 60000 clears the counts.
  now = MINUTE_MS;
  expect(waitFor("one")).toBeUndefined();
});

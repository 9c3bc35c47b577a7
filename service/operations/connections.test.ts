/*
 * Tests connections end to end against a running test service: sign-ins at other services, API
 * keys, custom MCP servers, shares, calendars and the organisation's e-mail address. Requests go
 * in over HTTP on behalf of sample people, and the store is read directly where an answer couldn't
 * show what is kept. The tests share one service, its records and its clock, so what one adds or
 * patches can still be there for the next. Tests that count entries therefore rely on what the
 * earlier ones left behind.
 */
import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { createClock } from "@/shared/clock";
import { MASKED_VALUE } from "@/shared/connections/masked-value";
import { HOUR_MS } from "@/shared/durations";
import { connectionAccounts } from "../records/connection-accounts";
import { sharesOfOwner } from "../records/connection-shares";
import { mcpServers } from "../records/mcp-servers";
import { organizations } from "../records/organizations";
import { sampleServerAddress } from "../samples/sample-address";
import { SAMPLE_HEADER, sampleKey } from "../samples/sample-key";
import { startTestService, type TestService } from "../testing";

let service: TestService;
/**
 * Milliseconds by which the service's clock runs ahead. One test sets it to two hours and must put
 * it back, since the whole file shares the clock.
 */
let later = 0;
beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => Date.now() + later) });
});
afterAll(() => service.stop());

/**
 * An answer without data becomes an empty list. For a service like notion the offer to connect
 * comes first and the connected accounts follow, which is why the tests read index 1.
 */
async function entriesOf(personId: string, slug: string) {
  const { data } = await service
    .as(personId)
    .GET("/connections/{slug}", { params: { path: { slug }, query: { flow: "web" } } });
  return data?.data ?? [];
}

/**
 * Looks in the person's whole list, so undefined tells that they don't see the connection.
 */
async function entryOf(personId: string, id: string) {
  const { data } = await service.as(personId).GET("/connections");
  return data?.data.find((connection) => connection.id === id);
}

describe("connecting an account", () => {
  /** What a browser does: it keeps its cookie, and asks for one page after the other. */
  const open = (address: string, cookie: string, init: RequestInit = {}) =>
    fetch(address, { ...init, redirect: "manual", headers: { cookie, ...init.headers } });

  // Redirects aren't followed, so the address of the page that asks for consent can be read from
  // the location header. It is empty when the service answers with a page or an error of its own.
  async function begin(personId: string, name: string, query: string) {
    const cookie = service.signIn(personId);
    const response = await open(`${service.address}/integrations/${name}/connect?${query}`, cookie);
    return { cookie, response, allowPage: response.headers.get("location") ?? "" };
  }

  // Takes the part of the title before the dot and turns an escaped apostrophe back, so that
  // "isn't" can be compared as plain text.
  const titleOf = async (page: Response) =>
    /<title>(.*?) · /.exec(await page.text())?.[1]?.replace("&#39;", "'");

  // Returns the callback address without opening it, which lets a test choose whose cookie it is
  // opened with. The workspace name goes along each time, though only the Slack test looks for it.
  async function answer(allowPage: string, choice: string): Promise<string> {
    const body = new URLSearchParams({ answer: choice, workspace: "Northwind Labs" });
    const response = await fetch(allowPage, { method: "POST", body, redirect: "manual" });
    return response.headers.get("location") ?? "";
  }

  test("who approves there finds it connected, and the token isn't kept in the clear", async () => {
    expect((await entriesOf("user_mila", "notion")).map(({ connected }) => connected)).toEqual([false]);
    const [offer] = await entriesOf("user_mila", "notion");
    // The query comes from the offer itself, so the address that people are given is tested too.
    // slice(1) drops the question mark, which begin adds again.
    const { cookie, allowPage } = await begin(
      "user_mila",
      "notion",
      new URL(offer?.connect_redirect_url ?? "").search.slice(1),
    );
    expect(await (await fetch(allowPage)).text()).toContain("Allow Korvel to use Notion?");
    const callback = await answer(allowPage, "approve");
    expect(await titleOf(await open(callback, cookie))).toBe("Notion is connected");
    const [, account] = await entriesOf("user_mila", "notion");
    expect(account).toMatchObject({
      connected: true,
      connected_account_label: "mila.novak@northwind.example",
    });
    // Read from the store, because the answers wouldn't show how the credentials are kept.
    expect(connectionAccounts(service.store).get(account?.id ?? "")?.encrypted_credentials).not.toContain(
      "notion.",
    );

    // The same address again, as from the browser's history.
    expect((await open(callback, cookie)).status).toBe(400);
    const gone = await service.as("user_ben").DELETE("/connections/{connection_id}/account", {
      params: { path: { connection_id: account?.id ?? "" } },
    });
    expect(gone.response.status).toBe(404);
    // The owner disconnects through the address in the entry, with the browser's cookie. One entry
    // is then left, the offer.
    await fetch(account?.disconnect_url ?? "", { method: "DELETE", headers: { cookie } });
    expect(await entriesOf("user_mila", "notion")).toHaveLength(1);
  });

  test("who uses a colleague's account finds it again once that one has connected anew", async () => {
    const { store } = service;
    const seen = async () => {
      const entry = (await entriesOf("user_ben", "sentry")).find(
        ({ share }) => share?.owner.id === "user_ana",
      );
      return entry && { name: entry.name, connected: entry.connected, available: entry.share?.available };
    };
    const shares = () => sharesOfOwner(store, "user_ana").filter(({ id }) => id.includes("sentry"));
    const [before] = shares();
    const disconnect = { params: { path: { connection_id: before?.connection_id ?? "" } } };
    await service.as("user_ana").DELETE("/connections/{connection_id}/account", disconnect);
    // The entry stays in Ben's list as connected; it is available that tells that the account
    // behind it is gone.
    expect(await seen()).toEqual({ name: "Sentry", connected: true, available: false });

    const { cookie, allowPage } = await begin("user_ana", "sentry", "type=user&flow=web&user_id=user_ana");
    await open(await answer(allowPage, "approve"), cookie);
    expect(await seen()).toEqual({ name: "Sentry", connected: true, available: true });
    // The new account may have another id and the share another version, so these two are left
    // out. Everything else, grantees and installed people included, has to be the same, and there
    // has to be just one such share.
    const { connection_id: _, version: __, ...kept } = before ?? {};
    expect(shares()).toMatchObject([kept]);
  });

  test("an address with somebody else's id asks for a sign-in as them", async () => {
    const { response } = await begin("user_ben", "notion", "type=user&flow=web&user_id=user_mila");
    expect(await response.text()).toContain("Sign in as Mila Novak");
  });

  test("nobody ends in their browser what another one began", async () => {
    // Ben begins and approves, then Mila's browser opens his callback. Neither may gain an
    // account, so each is left with the offer alone.
    const { allowPage } = await begin("user_ben", "notion", "type=user&flow=web&user_id=user_ben");
    const callback = await answer(allowPage, "approve");
    expect((await open(callback, service.signIn("user_mila"))).status).toBe(400);
    expect(await entriesOf("user_mila", "notion")).toHaveLength(1);
    expect(await entriesOf("user_ben", "notion")).toHaveLength(1);
  });

  test.each([
    ["user_ben", true],
    // Onboarding goes on in another page.
    ["user_tomas", false],
  ])("the page that ends it for %s leads back to the connectors: %s", async (personId, isLedBack) => {
    // Denying is enough here, as it also ends on the page in question, and it adds no account that
    // other tests would count.
    const { cookie, allowPage } = await begin(personId, "notion", `type=user&flow=web&user_id=${personId}`);
    const page = await open(await answer(allowPage, "deny"), cookie);
    expect((await page.text()).includes("/customize/connectors")).toBe(isLedBack);
  });

  test("who denies it stays without", async () => {
    const { cookie, allowPage } = await begin("user_ben", "notion", "type=user&flow=web&user_id=user_ben");
    const callback = await answer(allowPage, "deny");
    expect(await titleOf(await open(callback, cookie))).toBe("Notion isn't connected");
    expect(await entriesOf("user_ben", "notion")).toHaveLength(1);
  });

  test("admins connect a second workspace for everyone, and members can't", async () => {
    // flow=app connects for the organisation, so a member is turned away at the start, before any
    // consent page.
    const member = await begin("user_ben", "slack", "flow=app&user_id=user_ben");
    expect(member.response.status).toBe(403);
    // Goes through the whole sign-in as an admin and returns the Slack workspaces the organisation
    // then has.
    const approve = async () => {
      const { cookie, allowPage } = await begin("user_ana", "slack", "flow=app&user_id=user_ana");
      await open(await answer(allowPage, "approve"), cookie);
      const { data } = await service.as("user_ana").GET("/integrations/org_connections");
      return data?.data.filter(({ data }) => data.type === "slack") ?? [];
    };
    const workspaces = await approve();
    expect(workspaces.map(({ data }) => data)).toMatchObject([
      { organization_name: "Northwind", is_default: true },
      { organization_name: "Northwind Support", is_default: false },
      { organization_name: "Northwind Labs", is_default: false },
    ]);
    // Whoever waits for the same one once more learns that it was approved.
    const again = await approve();
    // The second approval sends the same workspace name. It must find the existing record: id and
    // created_at stay, authorized_at moves on, and no fourth entry appears.
    expect(again.map(({ id }) => id)).toEqual(workspaces.map(({ id }) => id));
    expect(again[2]?.created_at).toBe(workspaces[2]?.created_at);
    expect(again[2]?.authorized_at).not.toBe(workspaces[2]?.authorized_at);
  });

  test("codes go to Korvel's own pages only", async () => {
    const { allowPage } = await begin("user_ben", "notion", "type=user&flow=web&user_id=user_ben");
    // Takes a valid consent address and swaps in a foreign place to return to. It is refused when
    // the page is opened, before anybody can answer.
    const elsewhere = new URL(allowPage);
    elsewhere.searchParams.set("redirect_uri", "https://elsewhere.example/integrations/callback");
    expect((await fetch(elsewhere)).status).toBe(400);
  });
});

test("an API key connects, and is answered and kept nowhere in the clear", async () => {
  const add = (body: { type: string; key: string; domain?: string }) =>
    service.as("user_ben").POST("/user_api_keys", { body });
  expect((await add({ type: "mintlify", key: "key-of-ben" })).response.status).toBe(422);
  // The spaces around the key don't weaken the check below, which looks for the part between them.
  await add({ type: "mintlify", key: " key-of-ben ", domain: "docs.northwind.example" });
  const entries = await entriesOf("user_ben", "mintlify");
  expect(entries[1]).toMatchObject({ connected: true, data: { type: "api_key" } });
  expect(JSON.stringify([entries, connectionAccounts(service.store).list()])).not.toContain("key-of-ben");
});

describe("custom MCP servers", () => {
  const add = (
    personId: string,
    body: { name?: string; url: string; custom_headers?: Record<string, string> },
  ) => service.as(personId).POST("/mcp/servers", { body: { name: "Shelves", ...body } });
  const details = (personId: string, server_id: string) =>
    service.as(personId).GET("/mcp/servers/{server_id}/details", { params: { path: { server_id } } });
  const warehouse = () => sampleServerAddress(service, "warehouse");
  // Takes the last record in the list as the one just added. Read it before another server is
  // added if the id is needed later.
  const newest = () => mcpServers(service.store).list().at(-1)?.id ?? "";

  test("a server with the right header tells its tools to its owner only, and never the key", async () => {
    // A wrong key fails with an error, while a missing one, as in the tests further down, is
    // answered with connected false.
    const refused = await add("user_ben", { url: warehouse(), custom_headers: { [SAMPLE_HEADER]: "wrong" } });
    expect(refused.error).toMatchObject({ detail: "The server refuses the key or wants a sign-in." });
    const key = sampleKey(service.store);
    const added = await add("user_ben", { url: warehouse(), custom_headers: { [SAMPLE_HEADER]: key } });
    expect(added.data?.data).toEqual({ connected: true });
    const id = newest();
    const { data } = await details("user_ben", id);
    expect(data?.data.tools?.map(({ name }) => name)).toContain("warehouse_read_boxes");
    expect(data?.data.instructions).toContain("**boxes**");
    expect((await details("user_mila", id)).response.status).toBe(404);

    const entry = await entryOf("user_ben", id);
    expect(JSON.stringify([entry, mcpServers(service.store).get(id)])).not.toContain(key);
    // A rename sends the headers as the form read them.
    const params = { path: { server_id: id } };
    // The form shows a mask for the stored key. Sent back, the mask must count as unchanged: if it
    // were saved as the key, the server would refuse it and should_reauthorize would turn true.
    const body = { name: "Boxes", custom_headers: { [SAMPLE_HEADER]: MASKED_VALUE } };
    await service.as("user_ben").PATCH("/mcp/servers/{server_id}", { params, body });
    expect(await entryOf("user_ben", id)).toMatchObject({ name: "Boxes", should_reauthorize: false });

    const elsewhere = await service.as("user_ben").PATCH("/mcp/servers/{server_id}", {
      params,
      body: { name: "Boxes", url: "https://elsewhere.example" },
    });
    expect(elsewhere.response.status).toBe(409);
    // Ana is an admin, and still gets 404 for a server that Ben keeps to himself.
    expect(
      (await service.as("user_ana").DELETE("/mcp/servers/{server_id}", { params })).response.status,
    ).toBe(404);
    await service.as("user_ben").DELETE("/mcp/servers/{server_id}", { params });
    expect(await entryOf("user_ben", id)).toBeUndefined();
  });

  test("a server that is down when it is added says so until it answers", async () => {
    organizations(service.store).patch("org_northwind", { allowed_url_patterns: "127.0.0.1" });
    // Port 0 lets the system pick a free port, which is known only once the server is listening.
    const server = createServer((_, response) => response.writeHead(503).end()).listen(0, "127.0.0.1");
    await once(server, "listening");
    await add("user_ben", { url: `http://127.0.0.1:${(server.address() as AddressInfo).port}` });
    server.close();
    expect(await entryOf("user_ben", newest())).toMatchObject({
      should_reauthorize: true,
      reauthorize_description: "The server doesn't answer as expected.",
    });
  });

  test("a server that was added without its key works once it is given it", async () => {
    expect((await add("user_ben", { url: warehouse() })).data?.data.connected).toBe(false);
    // Each call patches the same server, as nothing is added in between. A wrong key first and
    // then the right one shows that a failure can be mended without adding the server again.
    const change = async (value: string) => {
      const { data } = await service.as("user_ben").PATCH("/mcp/servers/{server_id}", {
        params: { path: { server_id: newest() } },
        body: { name: "Shelves", custom_headers: { [SAMPLE_HEADER]: value } },
      });
      return data?.data;
    };
    await change("wrong");
    expect(await entryOf("user_ben", newest())).toMatchObject({ should_reauthorize: true });
    expect(await change(sampleKey(service.store))).toEqual({ connected: true });
    expect(await entryOf("user_ben", newest())).toMatchObject({ connected: true, should_reauthorize: false });
  });

  test("a server that wants a sign-in says itself where, and its token is renewed when it runs out", async () => {
    const { data } = await add("user_ben", { url: warehouse() });
    expect(data?.data.connected).toBe(false);
    const cookie = service.signIn("user_ben");
    const open = (address: string) => fetch(address, { redirect: "manual", headers: { cookie } });
    // From here the steps are those of a browser: connect address, consent page, approval,
    // callback. The approval is sent without the cookie.
    const allowPage = (await open(data?.data.redirect_url ?? "")).headers.get("location") ?? "";
    const body = new URLSearchParams({ answer: "approve" });
    const approved = await fetch(allowPage, { method: "POST", body, redirect: "manual" });
    const end = await open(approved.headers.get("location") ?? "");
    expect(await end.text()).toContain("Shelves is connected");
    expect((await details("user_ben", newest())).data?.data.tools).toHaveLength(4);
    // Moves the clock past the token's life, so the next details request needs a renewed one. The
    // entry must still be connected afterwards.
    later = 2 * HOUR_MS;
    await details("user_ben", newest());
    expect(await entryOf("user_ben", newest())).toMatchObject({ connected: true, should_reauthorize: false });
    later = 0;
  });

  test("colleagues learn neither that a server exists nor the key in the address of one for everyone", async () => {
    const url = `${warehouse()}?key=1234`;
    await add("user_ben", {
      name: "Ben's shelf",
      url,
      custom_headers: { [SAMPLE_HEADER]: sampleKey(service.store) },
    });
    const server_id = newest();
    const seenByMila = async () => {
      const params = { path: { user_id: "user_ben" } };
      const { data } = await service.as("user_mila").GET("/users/{user_id}/connections", { params });
      return data?.data.some(({ id }) => id === server_id);
    };
    expect(await seenByMila()).toBe(false);
    await service.as("user_ben").PATCH("/mcp/servers/{server_id}", {
      params: { path: { server_id } },
      body: { name: "Ben's shelf", shared_with_org: true },
    });
    expect(await seenByMila()).toBe(true);
    // Ben still sees the address with its key, since it is his; Mila's entry must not contain it,
    // though the server is now shared with everyone.
    expect(JSON.stringify(await entryOf("user_ben", server_id))).toContain("1234");
    expect(JSON.stringify(await entryOf("user_mila", server_id))).not.toContain("1234");
  });

  test("no description is so long that everybody's list of connectors is busy with it", async () => {
    const body = { name: "Shelves", url: "https://shelves.example", description_custom: "[".repeat(4001) };
    expect((await service.as("user_ben").POST("/mcp/servers", { body })).response.status).toBe(422);
  });

  test("what a sign-in brought goes to no other token endpoint", async () => {
    const endpoints = {
      custom_oauth_client_id: "korvel",
      custom_oauth_authorization_endpoint: "https://id.example/authorize",
      custom_oauth_token_endpoint: "https://id.example/token",
    };
    const body = { name: "Shelves", url: "https://shelves.example/mcp", shared_with_org: true, ...endpoints };
    await service.as("user_ben").POST("/mcp/servers", { body });
    const server_id = newest();
    // Written straight into the store to save a sign-in. The value serves as a marker for whether
    // the token survives.
    mcpServers(service.store).patch(server_id, { encrypted_token: "token" });
    const change = (personId: string, body: object = {}) =>
      service.as(personId).PATCH("/mcp/servers/{server_id}", {
        params: { path: { server_id } },
        body: { name: "Racks", ...body },
      });
    const token = () => mcpServers(service.store).get(server_id)?.encrypted_token;
    const elsewhere = { custom_oauth_token_endpoint: "https://elsewhere.example/token" };
    // A rename by an admin is allowed, and leaves the token endpoint as it is.
    expect((await change("user_ana")).response.status).toBe(200);
    // An admin may edit it, and would be given what its creator signs in with.
    expect((await change("user_ana", elsewhere)).response.status).toBe(403);
    expect(token()).toBe("token");
    // The creator may change the endpoint, but the token obtained through the old one is dropped
    // with it.
    await change("user_ben", elsewhere);
    expect(token()).toBeNull();
  });

  test("nothing that a server says of its tools' output is built here, where it could take minutes", async () => {
    const tool = { name: "count", inputSchema: { type: "object" } };
    // The reference leads nowhere, so whoever tried to build something from this schema would
    // fail. The tool still has to be listed.
    const outputSchema = { type: "object", properties: { count: { $ref: "#/nowhere" } } };
    const answers: Readonly<Record<string, object>> = {
      initialize: {
        protocolVersion: "2025-06-18",
        capabilities: { tools: {} },
        serverInfo: { name: "odd", version: "1" },
      },
      // More than anybody keeps follows, page after page.
      "tools/list": {
        tools: [
          { ...tool, outputSchema },
          { ...tool, name: "long", description: "", title: "x".repeat(1_100_000) },
        ],
        nextCursor: "more",
      },
    };
    // Answers JSON-RPC by method name. A GET, or a method without an entry such as a notification,
    // gets an empty 202.
    const server = createServer(async (request, response) => {
      const { id, method } = request.method === "POST" ? JSON.parse(await text(request)) : {};
      response.writeHead(answers[method] ? 200 : 202, { "content-type": "application/json" });
      response.end(answers[method] && JSON.stringify({ jsonrpc: "2.0", id, result: answers[method] }));
    }).listen(0, "127.0.0.1");
    await once(server, "listening");
    organizations(service.store).patch("org_northwind", { allowed_url_patterns: "127.0.0.1" });
    const { port } = server.address() as AddressInfo;
    await add("user_ben", { url: `http://127.0.0.1:${port}` });
    const { data } = await details("user_ben", newest());
    // The title of 1.1 million characters is too much to keep, so the second tool is missing. Each
    // page names a further one, so the reading has to stop by itself, and count must not appear
    // twice.
    expect(data?.data.tools?.map(({ name }) => name)).toEqual(["count"]);
    // Connections that the client keeps open would hold up close, so they are ended first.
    server.closeAllConnections();
    server.close();
  });

  test("servers are no way to Korvel itself, whatever the allowlist names", async () => {
    // The reason expected for the first two rows isn't the allowlist, which names this machine;
    // the third row's address isn't on it.
    organizations(service.store).patch("org_northwind", { allowed_url_patterns: "localhost\n127.0.0.1" });
    for (const [url, reason] of [
      [`${service.address}/trial-desk`, "Korvel isn't reached this way."],
      [`${service.contentAddress}/v1/listen`, "Korvel isn't reached this way."],
      ["http://10.0.0.1/mcp", "allowlist doesn't name it"],
      ["file:///etc/passwd", "must begin with https://"],
    ] as const) {
      const { response, error } = await add("user_ben", { url });
      expect(response.status, url).toBe(422);
      expect(JSON.stringify(error)).toContain(reason);
    }
  });
});

describe("sharing", () => {
  const shareWith = (shareId: string, userId: string) =>
    service.as("user_ana").PATCH("/connection_shares/{share_id}", {
      params: { path: { share_id: shareId } },
      body: { add_grantees: [{ grantee_type: "user", grantee_user_id: userId }] },
    });
  // Without a third argument people add the share for themselves; with one, for somebody else.
  const install = (personId: string, shareId: string, userId = personId) =>
    service.as(personId).PUT("/users/{user_id}/connection_shares/{share_id}/installation", {
      params: { path: { user_id: userId, share_id: shareId } },
    });
  const received = async (personId: string, shareId: string) => {
    const params = { path: { user_id: personId } };
    const { data } = await service.as(personId).GET("/users/{user_id}/connection_shares", { params });
    return data?.data.find(({ id }) => id === shareId);
  };

  test("a colleague adds what is shared, reads only, and loses it when it is taken back", async () => {
    const body = { connection_id: "mcp_s_warehouse", grantees: [] };
    expect((await service.as("user_ben").POST("/connection_shares", { body })).response.status).toBe(404);
    const { data } = await service.as("user_ana").POST("/connection_shares", { body });
    const share = data?.data;
    const id = share?.id ?? "";
    // Nobody asked for read_only: the service sets this policy itself.
    expect(share?.policy.system_overrides).toMatchObject([
      { key: "mcp_s_warehouse", access: { key: "read_only" } },
    ]);
    // Not granted yet, so for Mila the share doesn't exist: 404, not 403.
    expect((await install("user_mila", id)).response.status).toBe(404);

    // Created as version 1, and each update adds one.
    expect((await shareWith(id, "user_mila")).data?.data).toMatchObject({ version: 2 });
    expect(await received("user_mila", id)).toMatchObject({ installable: true, installed: false });
    await install("user_mila", id);
    // The owner looked at the share before: its tools are known.
    await service
      .as("user_ana")
      .GET("/mcp/servers/{server_id}/details", { params: { path: { server_id: "mcp_s_warehouse" } } });
    // tool_names holds the one tool that a read-only share may offer. Without the details request
    // before, the service might have no description to list tools from.
    expect(await received("user_mila", id)).toMatchObject({
      installed: true,
      tool_names: ["warehouse_read_boxes"],
    });
    expect(await entryOf("user_mila", id)).toMatchObject({ connected: true, share: { granted: true } });

    await service.as("user_ana").PATCH("/connection_shares/{share_id}", {
      params: { path: { share_id: id } },
      body: { remove_grantees: [{ grantee_type: "user", grantee_user_id: "user_mila" }] },
    });
    // Taking the grant back leaves the installation on record, so Mila can still see and remove
    // the share but not add it again.
    expect(await received("user_mila", id)).toMatchObject({
      granted: false,
      installable: false,
      installed: true,
    });
  });

  test("a server that everybody had for a while is then shared with the same people as before", async () => {
    const params = { path: { server_id: "mcp_s_warehouse" } };
    const share = (shared_with_org: boolean) =>
      service
        .as("user_ana")
        .PATCH("/mcp/servers/{server_id}", { params, body: { name: "Warehouse", shared_with_org } });
    const id = "share_mcp_s_warehouse";
    // Grant and installation come first, so that there is something to lose and to find again.
    await shareWith(id, "user_mila");
    await install("user_mila", id);
    await share(true);
    // They have it as everybody does, and once.
    expect(await received("user_mila", id)).toBeUndefined();
    // Nothing is granted or installed anew here; both have to come back from what was there
    // before.
    await share(false);
    expect(await received("user_mila", id)).toMatchObject({ granted: true, installed: true });
  });

  test("a share's policy speaks of its own connection only", async () => {
    const { data } = await service
      .as("user_ana")
      .GET("/connection_shares", { params: { query: { connection_id: "mcp_s_warehouse" } } });
    const params = { path: { share_id: data?.data.shares[0]?.id ?? "" } };
    // The override is well formed but names another system, so the 422 comes from the comparison
    // with the share's own system key.
    const override = { system: "slack", access: "full_access", resource_overrides: [] as never[] } as const;
    const policy = { version: 1, default_access: "no_access", system_overrides: [override] } as const;
    const { response } = await service.as("user_ana").PATCH("/connection_shares/{share_id}", {
      params,
      body: { policy: { ...policy, system_overrides: [override] } },
    });
    expect(response.status).toBe(422);
  });

  test("admins add a share for a bot, and nobody for other people", async () => {
    const id = "share_mcp_s_warehouse";
    // Being an admin doesn't help here: Ben is a person, and people add shares themselves.
    expect((await install("user_ana", id, "user_ben")).response.status).toBe(403);
    const { data } = await service
      .as("user_ana")
      .GET("/users", { params: { query: { type: "bot" } as object } });
    const bot = data?.data.find(({ type }) => type === "bot")?.id ?? "";
    // The bot needs the grant first, as an installation without one would be refused.
    await shareWith(id, bot);
    // Ben is no admin, so he is refused for the same bot and share that then work for Ana.
    expect((await install("user_ben", id, bot)).response.status).toBe(403);
    expect((await install("user_ana", id, bot)).response.status).toBe(200);
  });
});

test("the calendars that are synced are the ones that were sent last", async () => {
  const query = { account_id: "native_google_calendar_user_ana" };
  const ana = service.as("user_ana");
  const body = { calendar_ids: ["calendar_holidays"] };
  await ana.PUT("/calendar/configured_calendars", { params: { query }, body });
  const { data } = await ana.GET("/calendar/configured_calendars", { params: { query } });
  // The sent list replaces the selection: of four calendars just the third, calendar_holidays, is
  // left on.
  expect(data?.data.map(({ selected }) => selected)).toEqual([false, false, true, false]);
  const other = await service.as("user_ben").GET("/calendar/configured_calendars", { params: { query } });
  expect(other.response.status).toBe(404);
});

test("admins switch the e-mail address on and off", async () => {
  // Read as Ben, because members see the installations too although they can't change them.
  const installations = async () =>
    (await service.as("user_ben").GET("/integrations/org_connections")).data?.data ?? [];
  expect((await service.as("user_ben").POST("/integrations/ingress-email/connect")).response.status).toBe(
    403,
  );
  await service.as("user_ana").POST("/integrations/ingress-email/connect");
  const email = (await installations()).find(({ data }) => data.type === "ingress_email");
  expect(email).toMatchObject({
    editable: false,
    data: { ingress_email: "northwind@inbound.korvel.example" },
  });
  const params = { path: { integration_id: email?.id ?? "" } };
  expect(
    (await service.as("user_ben").DELETE("/integrations/org_connections/{integration_id}", { params }))
      .response.status,
  ).toBe(403);
  await service.as("user_ana").DELETE("/integrations/org_connections/{integration_id}", { params });
  expect((await installations()).map(({ id }) => id)).not.toContain(email?.id);
});

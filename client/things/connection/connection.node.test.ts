/*
 * Checks the connector helpers and `splitByOwner` on hand-made records, without rendering a view
 * or sending a request. Most cases lay a small difference over one enabled, unconnected record, so
 * a row shows just what decides its result.
 */
import { expect, test } from "vitest";
import type { Connection, McpConnectionData } from "@/api/types";
import {
  buildConnectorLink,
  formatReauthorizeDescription,
  getConnectionAccountFields,
  getConnectorKind,
} from "./connection";
import { splitByOwner } from "./use-connection-lists";

const linear: Connection = { name: "Linear", slug: "linear", enabled: true, connected: false };

/**
 * Either right alone makes `getConnectorKind` answer "details"; `isOwn` sets both. The spread
 * stands last so that a case can add a `listing_id`.
 */
function mcp(server: Partial<McpConnectionData["mcp_server"]> = {}, isOwn = false): McpConnectionData {
  const mcp_server = { id: "mcp_1", name: "Server", protocol: "streamable_http", ...server };
  return { type: "mcp", mcp_server, can_edit: isOwn, can_delete: isOwn };
}

// These rows pin the order of the checks: `connected` outranks `enabled`, and `enabled` outranks
// the kind of data. The first row has no data, so it ends at "details" before its redirect address
// is looked at.
test.each<[string, Partial<Connection>, string]>([
  ["a sign-in elsewhere", { connect_redirect_url: "https://korvel.example/connect" }, "details"],
  ["a sign-in to an MCP server", { data: mcp(), connect_redirect_url: "https://korvel.example" }, "details"],
  ["a key", { data: { type: "api_key", api_key: {} } }, "api_key"],
  ["a server with a key", { data: mcp() }, "custom_mcp"],
  ["Datadog's server", { data: mcp({ listing_id: "datadog" }) }, "datadog_mcp"],
  ["one's own server that isn't signed in", { data: mcp({}, true) }, "details"],
  ["what the organization has disabled", { enabled: false, data: mcp() }, "disabled"],
  ["what was disabled after it was connected", { enabled: false, connected: true }, "details"],
  ["a connected key", { connected: true, data: { type: "api_key", api_key: {} } }, "details"],
])("%s is set up in its own way", (_, difference, kind) => {
  expect(getConnectorKind({ ...linear, ...difference })).toBe(kind);
});

// `_expired_` loses its underscores because each touches a non-word character, while `my_app`
// keeps the one between letters. The last full stop goes only if the text has no other, so two
// sentences keep theirs.
test.each([
  ["Your **Linear** token has _expired_.", "Your Linear token has expired"],
  ["[Sign in](https://x.example) again.\n\n- Then reload `my_app`.", "Sign in again. Then reload my_app."],
  [null, ""],
])("what must be done stands on one plain line", (markdown, text) => {
  expect(formatReauthorizeDescription(markdown)).toBe(text);
});

test("a link names the connector, and an account's label is shown once", () => {
  // Unescaped, the `&` would end the parameter after "a".
  expect(new URL(buildConnectorLink({ ...linear, slug: "a&b" })).searchParams.get("connect")).toBe("a&b");
  const user = { name: "Ana Ruiz", email: "ana@x.example" };
  const native = { ...linear, data: { type: "native", user } as const };
  expect(getConnectionAccountFields({ ...native, connected_account_label: user.email })).toEqual({
    account: user.email,
    name: user.name,
    email: undefined,
  });
});

test("one's own connections stand apart from those that others lend", () => {
  const owner = { id: "ben" };
  const { personalConnections, sharedConnections } = splitByOwner(
    [
      { ...linear, name: "Own", connection_owner_id: "ana" },
      { ...linear, name: "From Ben", share: { owner, granted: true, available: true } },
      { ...linear, name: "For all", connection_owner_id: "ben" },
      { ...linear, name: "Catalogue" },
    ],
    "ana",
  );
  // "Catalogue" has neither share nor owner and so counts as personal; sorting by name puts it
  // before "Own".
  expect(personalConnections.map(({ name }) => name)).toEqual(["Catalogue", "Own"]);
  expect(sharedConnections.map(({ via, connection }) => [via, connection.name])).toEqual([
    ["org", "For all"],
    ["share", "From Ben"],
  ]);
});

/*
 * Checks the plain functions behind the MCP server form without rendering anything: how a stored
 * server becomes form state, how form state becomes a request body, and how listing patterns are
 * parsed and filled. The edit cases open one stored server, lay a change over its form and compare
 * the whole resulting body, so an unchanged field that gets sent with a value makes them fail. The
 * remaining cases call the helpers directly with small literals.
 */
import { expect, test } from "vitest";
import type { McpServer } from "@/api/types";
import { MASKED_VALUE } from "@/shared/connections/masked-value";
import { type KeyValueEntry, valuesOf, withEntry, withValue } from "./key-value-entries";
import { headerTemplateOf, storeName, urlTemplateOf } from "./listing-templates";
import {
  changedServerBody,
  type McpServerForm,
  newServerBody,
  newServerForm,
  serverFormOf,
} from "./mcp-server-form";

/**
 * Masked values turn into empty entries marked as stored. Sharing isn't given, so the form reads
 * it as true, which is why switching it to false counts as a change.
 */
const stored: McpServer = {
  id: "mcp_1",
  name: "Warehouse",
  protocol: "streamable_http",
  url: "https://warehouse.example/mcp",
  custom_headers: { "X-Key": MASKED_VALUE, "X-Site": MASKED_VALUE },
  custom_env: { REGION: MASKED_VALUE },
  custom_oauth_client_id: "korvel",
  custom_oauth_authorization_endpoint: "https://warehouse.example/authorize",
  custom_oauth_token_endpoint: "https://warehouse.example/token",
  has_custom_oauth_client_secret: true,
};
/**
 * Entries keep the order of the object's keys, so index 1 below is `X-Site`.
 */
const { oauth, headers } = serverFormOf(stored);
/**
 * Leaves out the secret on purpose: an empty secret field means "keep it" and adds no key to the
 * body. A field of blanks isn't empty, so it trims to nothing and is sent as null.
 */
const sentClient = {
  custom_oauth_client_id: "korvel",
  custom_oauth_authorization_endpoint: "https://warehouse.example/authorize",
  custom_oauth_token_endpoint: "https://warehouse.example/token",
  custom_oauth_scopes: "boxes",
};

test.each<[string, Partial<McpServerForm>, object]>([
  ["a new name", { name: " Depot " }, { name: "Depot" }],
  ["an end of sharing", { isSharedWithOrg: false }, { shared_with_org: false }],
  ["a description", { description: " Boxes " }, { description_custom: "Boxes" }],
  [
    "one header's value",
    { headers: withEntry(headers, 1, { value: " north " }) },
    { custom_headers: { "X-Key": MASKED_VALUE, "X-Site": "north" } },
  ],
  ["an end of all headers", { headers: [] }, { custom_headers: null }],
  ["other scopes, and the same secret", { oauth: { ...oauth, scopes: "boxes" } }, sentClient],
  [
    "a secret of blanks",
    { oauth: { ...oauth, scopes: "boxes", clientSecret: "  " } },
    { ...sentClient, custom_oauth_client_secret: null },
  ],
  [
    "an end of the client",
    { oauth: { ...oauth, isOn: false } },
    {
      custom_oauth_client_id: null,
      custom_oauth_client_secret: null,
      custom_oauth_authorization_endpoint: null,
      custom_oauth_token_endpoint: null,
      custom_oauth_scopes: null,
    },
  ],
])("of a server, %s is sent and nothing else is touched", (_, changes, sent) => {
  // The spread replaces whole top-level fields. A row that changes one OAuth value therefore has
  // to carry the rest of `oauth` along, or the others would count as changed too.
  const body = changedServerBody({ ...serverFormOf(stored), ...changes }, stored);
  // The name goes into the body even when it wasn't changed; a row with a name of its own
  // overrides it here.
  expect(body).toEqual({ name: "Warehouse", ...sent });
});

test("a new server is sent as its kind wants it", () => {
  // Fills in more than any one kind takes, so the expected bodies also show what is dropped: a
  // command server loses the URL and the headers, a remote one the command and the variables.
  const filled = {
    name: "Depot",
    url: " https://depot.example/mcp ",
    command: " npx depot ",
    headers: [{ key: "X-Key", value: "1" }],
    variables: [{ key: "REGION", value: "north" }],
  };
  const common = { name: "Depot", shared_with_org: false, description_custom: null };
  const remote = { ...common, listing_id: null, url: "https://depot.example/mcp" };
  expect(newServerBody({ ...newServerForm(undefined, "remote"), ...filled }, undefined)).toEqual({
    ...remote,
    custom_headers: { "X-Key": "1" },
  });
  expect(newServerBody({ ...newServerForm(undefined, "stdio"), ...filled }, undefined)).toEqual({
    ...common,
    command: "npx depot",
    custom_env: { REGION: "north" },
  });
  // A remote server configured by its environment sends the variables in place of the headers,
  // though both are filled in.
  const listed = { ...stored, listing_id: "postgres", configured_by_env: true };
  expect(newServerBody({ ...newServerForm(listed, "remote"), ...filled }, listed)).toEqual({
    ...remote,
    listing_id: "postgres",
    custom_env: { REGION: "north" },
  });
});

test("incomplete entries aren't sent, and of two with one name the later one is", () => {
  const entries: KeyValueEntry[] = [
    { key: "X-Key", value: "1" },
    { key: " X-Key ", value: " 2 " },
    { key: "X-Site", value: "  " },
    { key: " ", value: "3" },
  ];
  // Both `X-Key` entries have the same name once trimmed, and the later one wins with "2". The
  // blank value isn't marked as stored, so that entry drops out, as does the one with a blank
  // name.
  expect(valuesOf(entries)).toEqual({ "X-Key": "2" });
  expect(valuesOf(entries.slice(2))).toBeNull();
  // The lookup compares names untrimmed, so the first entry is changed and ` X-Key ` keeps its
  // value.
  expect(withValue(entries, "X-Key", "4").map(({ value }) => value)).toEqual(["4", " 2 ", "  ", "3"]);
  expect(withValue([], "X-Key", "4")).toEqual([{ key: "X-Key", value: "4" }]);
});

test("the patterns of a listing say what is to be filled in", () => {
  const listed = { ...stored, custom_headers_template: { Authorization: "Bearer {API key}" } };
  expect(headerTemplateOf(listed)).toEqual({
    header: "Authorization",
    prefix: "Bearer ",
    placeholder: "API key",
    suffix: "",
  });
  expect(headerTemplateOf(stored)).toBeUndefined();
});

test.each([
  ["https://{your-store}.shops.example/mcp", "  My-Shop ", "my-shop"],
  ["https://{your-store}.shops.example/mcp", "https://my-shop.shops.example/admin?x=1", "my-shop"],
  ["https://{shop.example.com}/wp-json/mcp", "http://shop.example/", "shop.example"],
  ["https://{shop.example.com}/wp-json/mcp", "https://", ""],
])("for %s, %j is the store %j", (url_template, typed, store) => {
  const template = urlTemplateOf({ ...stored, url_template });
  expect(template && storeName(typed, template)).toBe(store);
});

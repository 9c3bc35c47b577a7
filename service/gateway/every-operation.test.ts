/*
 * Asks a running test service for the contract's operations as people who lack the rights to most
 * of them, and checks that exactly the expected few get an answer. For each row the test signs the
 * person in, collects the ids they know of and picks the operations worth asking. The requests are
 * made by ask, which puts known ids into the path and fills the rest with values that leastOf
 * derives from the contract's schemas. The rows share one service, so whatever an answered
 * operation changes is still there for those after it.
 */
import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type ContractOperation, loadContract } from "../contract/contract";
import { versionsOf } from "../documents/versions";
import { files } from "../files/files";
import { attachmentsOf } from "../records/canvas-attachments";
import { entriesOf } from "../records/chat-log";
import { chatsOf } from "../records/chats";
import { dataRows } from "../records/data-stores";
import { LAUNCH_PLAN, PRESS_KIT, SALARY_REVIEW } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

/**
 * Holds the JSON Schema keywords that leastOf reads. Others, such as a minimum length, have no
 * effect on the values it makes.
 */
interface Schema {
  readonly $ref?: string;
  readonly type?: string | readonly string[];
  readonly format?: string;
  readonly const?: unknown;
  readonly enum?: readonly unknown[];
  readonly required?: readonly string[];
  readonly properties?: Readonly<Record<string, Schema>>;
  readonly items?: Schema;
  readonly allOf?: readonly Schema[];
  readonly oneOf?: readonly Schema[];
  readonly anyOf?: readonly Schema[];
}

interface Described {
  readonly parameters?: readonly { name: string; in: string; required?: boolean; schema: Schema }[];
  readonly requestBody?: { content: Record<string, { schema: Schema }> };
}

interface Contract {
  readonly paths: Record<string, Record<string, Described>>;
  readonly components: { readonly schemas: Record<string, Schema> };
}

/**
 * Read as plain JSON beside loadContract: that one says which operations there are, this one what
 * to send them.
 */
const contract: Contract = JSON.parse(
  readFileSync(new URL("../../api/generated/openapi.json", import.meta.url), "utf8"),
);

const TEXTS: Record<string, string> = {
  "date-time": "2027-01-02T10:00:00.000Z",
  email: "ada@northwind.example",
  icon: "IconSearch",
  uuid: "6f9619ff-8b86-4d01-b42d-00cf4fc964ff",
};

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/** The least that the contract takes, so that a request gets as far as the question who may ask. */
function leastOf(schema: Schema, within: readonly string[] = []): unknown {
  // Takes one argument only, so that map can call it without its index ending up as within.
  const least = (part: Schema = {}) => leastOf(part, within);
  if (schema.$ref) {
    const name = schema.$ref.split("/").at(-1) ?? "";
    // Remembers each reference on the way down, so that a schema which holds itself can be left at
    // its next choice.
    return leastOf(contract.components.schemas[name] ?? {}, [...within, schema.$ref]);
  }
  if (schema.const !== undefined) return schema.const;
  if (schema.enum) return schema.enum[0];
  // The parts give objects whose fields are merged; for a name that occurs twice the later part
  // counts.
  if (schema.allOf) return Object.assign({}, ...schema.allOf.map(least));
  // Some hold themselves.
  const choice = (schema.oneOf ?? schema.anyOf)?.find(({ $ref = "" }) => !within.includes($ref));
  // Inside a schema A, a choice between A and null gives null, where taking A would go round
  // forever. A choice without a reference always qualifies.
  if (choice) return least(choice);
  // A type can be a list, whose first entry decides: string with null gives a text.
  switch ([schema.type].flat()[0]) {
    case "object": {
      // Optional fields are left out, and a required one without a schema of its own gets the
      // default text.
      const fields = (schema.required ?? []).map((name) => [name, least(schema.properties?.[name])]);
      return Object.fromEntries(fields);
    }
    case "array":
      return schema.items ? [least(schema.items)] : [];
    case "integer":
    case "number":
      return 1;
    case "boolean":
      return true;
    case "null":
      return null;
    default:
      return TEXTS[schema.format ?? ""] ?? "a_text_of_more_than_forty_three_characters_in_all";
  }
}

async function ask(operation: ContractOperation, ids: Record<string, string>, cookie: string) {
  const { parameters = [], requestBody } = contract.paths[operation.path]?.[operation.method] ?? {};
  const needed = parameters.filter(({ required }) => required);
  const values = Object.fromEntries(needed.map(({ name, schema }) => [name, String(leastOf(schema))]));
  const query = needed.filter((parameter) => parameter.in === "query");
  const search = new URLSearchParams(query.map(({ name }) => [name, values[name] ?? ""]));
  // A known id wins over the made-up value, so that the path leads to something that exists and a
  // refusal is about rights.
  const path = operation.path.replaceAll(/\{(\w+)\}/g, (_, name) => {
    return encodeURIComponent(ids[name] ?? values[name] ?? "");
  });
  const schema = requestBody?.content["application/json"]?.schema;
  const body = schema && JSON.stringify(leastOf(schema));
  // Redirects aren't followed: one counts with its own status, below 400, and not with that of the
  // page it leads to.
  const answer = await fetch(`${service.address}/api${path}?${search}`, {
    method: operation.method.toUpperCase(),
    headers: { cookie },
    redirect: "manual",
    ...(body && { body }),
  });
  // Only the status matters. An unread answer, above all an endless stream, would keep its
  // connection open.
  await answer.body?.cancel();
  return answer.status;
}

/** What stands on a canvas and beside it. */
function partsOf(canvas_id: string): Record<string, string | undefined> {
  const [chat] = chatsOf(service.store, canvas_id);
  const [attachment] = attachmentsOf(service.store, canvas_id);
  return {
    canvas_id,
    chat_id: chat?.id,
    message_id: chat && entriesOf(service.store, chat.id)[0]?.id,
    canvas_attachment_id: attachment?.id,
    revision_id: attachment && `${attachment.id}_v1`,
    history_id: versionsOf(service.store, canvas_id)[0]?.id,
  };
}

/**
 * A function, because the table of rows is built when the tests are collected, before beforeAll
 * has started the service whose store this reads.
 */
const northwind = () => ({
  ...partsOf(LAUNCH_PLAN),
  app_id: "app_launchcountdown",
  binding_id: "binding_launchcountdown",
  blueprint_id: "blueprint_syncerrors",
  bot_id: "user_bot_triage",
  connection_id: "mcp_s_warehouse",
  domain_id: "domain_northwind.example",
  file_id: files(service.store)
    .list()
    .find(({ owner_id }) => owner_id === "user_ana")?.id,
  folder_id: "folder_product",
  group_id: "group_product",
  installation_id: "connection_northwind_slack",
  integration_id: "connection_northwind_slack",
  invitation_id: "invitation_kim",
  item_id: "feed_ana_0",
  pinned_item_id: `pin_user_ana_${LAUNCH_PLAN}`,
  publication_id: "publication_callbrief_1",
  recording_id: "recording_launch_sync",
  row_id: dataRows(service.store).list("table_launchsteps")[0]?.id,
  saved_canvas_list_view_id: "view_ana_1",
  secret_id: "secret_deploy_token",
  server_id: "mcp_s_warehouse",
  share_id: "share_mcp_s_warehouse",
  store_id: "store_launch",
  table_id: "table_launchsteps",
  transcript_item_id: "transcript_item_launch_sync_0",
  user_id: "user_ana",
});

test.each([
  {
    who: "nobody who signed in",
    personId: undefined,
    ids: northwind,
    mayAsk: ["getFeatures", "listTrustedSources"],
  },
  {
    who: "an admin of another organisation",
    personId: "user_halden_1",
    ids: northwind,
    // Asks what the person used in the admin's own organisation: nothing.
    mayAsk: ["getMemberUsageBreakdown", "requestCanvasAccess"],
  },
  {
    who: "a colleague with whom a canvas isn't shared",
    personId: "user_mila",
    ids: () => partsOf(SALARY_REVIEW),
    mayAsk: ["requestCanvasAccess"],
  },
  {
    who: "whoever only has a canvas's link",
    personId: "user_halden_1",
    ids: () => partsOf(PRESS_KIT),
    mayAsk: [
      "duplicateCanvas",
      "getCanvas",
      "getDefaultChat",
      "listWikiClaimReferences",
      "markCanvasViewed",
      "requestCanvasAccess",
    ],
  },
])("of all operations $who may ask few", async ({ personId, ids, mayAsk }) => {
  const cookie = personId ? service.signIn(personId) : "";
  // Ids that weren't found are dropped here, so that no operation is picked because of them.
  const known = Object.fromEntries(Object.entries(ids()).flatMap(([name, id]) => (id ? [[name, id]] : [])));
  // Without a person each operation that has no base is asked. With one, only those whose path
  // names a known id, say {canvas_id}: the others don't touch what belongs to somebody else.
  const isMeant = ({ base, path }: ContractOperation) =>
    !base && (!personId || Object.keys(known).some((name) => path.includes(`{${name}}`)));
  const answered: string[] = [];
  for (const operation of loadContract().filter(isMeant)) {
    const status = await ask(operation, known, cookie);
    // A request that isn't understood was refused for nothing but that.
    expect([422, 500], operation.id).not.toContain(status);
    if (status < 400) answered.push(operation.id);
  }
  // The answered ids are sorted, so each mayAsk has to be in alphabetical order. An operation that
  // newly answers fails the test until it is listed there.
  expect(answered.sort()).toEqual(mayAsk);
});

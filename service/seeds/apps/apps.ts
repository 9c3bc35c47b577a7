/*
 * Fills the store with three apps, a data store with three tables, and rows that people have
 * entered. Two of the apps reach the data store through bindings, one to read and one to read and
 * write. All of it is written in one transaction, in which the records made first lend their ids
 * to the later ones. Nothing here checks rows against the schema or limits of their table, so the
 * constants must agree with each other.
 */
import { readFileSync } from "node:fs";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../../context";
import { type AppRecord, apps, dataStoreBindings } from "../../records/apps";
import { type DataTableRecord, dataRows, dataStores, dataTables } from "../../records/data-stores";
import { creatorGrant } from "../../records/grants";
import { grantTo } from "../canvas-seed";
import { NORTHWIND } from "../northwind";

const LAUNCH_DATA = "store_launch";

const text = { type: "string", minLength: 1, maxLength: 200 };

const STEPS = {
  type: "object",
  properties: { title: text, done: { type: "boolean" } },
  required: ["title", "done"],
  additionalProperties: false,
};
const HELPERS = {
  type: "object",
  properties: { post: { enum: ["Welcome desk", "Live questions", "Status page", "Coffee"] } },
  required: ["post"],
  additionalProperties: false,
};

/**
 * The first entry of each is a key of `tables` below. Each person has one row at most in
 * `helpers`, as its `max_rows_per_person` of 1 demands, and no more than three in `wishes`.
 */
const SAID: readonly [table: string, person: string, data: Record<string, unknown>][] = [
  ["steps", "user_ana", { title: "Send the invitations", done: true }],
  ["steps", "user_ben", { title: "Try the status page with forty teams", done: false }],
  ["steps", "user_ana", { title: "Translate the welcome mail", done: false }],
  ["helpers", "user_ana", { post: "Welcome desk" }],
  ["helpers", "user_ben", { post: "Status page" }],
  ["helpers", "user_freya", { post: "Welcome desk" }],
  ["wishes", "user_ana", { text: "A quiet hour after lunch" }],
  ["wishes", "user_leila", { text: "No speeches" }],
];

/** Two apps that share their data, and one that needs none. */
export function seedApps({ store }: ServiceContext): void {
  // The page is read from beside this module, so a missing file throws and breaks off the seeding.
  const sowApp = (
    id: string,
    name: string,
    creator_id: string,
    updated_at: string,
    page: string,
  ): AppRecord =>
    apps(store).put({
      ...{ id, organization_id: NORTHWIND, name, creator_id, grants: [creatorGrant(creator_id)] },
      ...{ permissions_revision: 1, current_revision: 1, updated_at },
      page: readFileSync(new URL(page, import.meta.url), "utf8"),
    });
  // `rules` is spread last and so replaces the defaults: a table is readable by all, open,
  // unlimited and without a schema unless told otherwise.
  const sowTable = (name: string, rules: Partial<DataTableRecord>) =>
    dataTables(store).put({
      ...{ id: `table_launch${name}`, organization_id: NORTHWIND, store_id: LAUNCH_DATA, name },
      read_scope: "all",
      max_rows_per_person: null,
      closed_at: null,
      schema_version: 1,
      json_schema: null,
      ...rules,
    });

  store.transaction(() => {
    // The date goes into the text as it is, without padding: it needs two digits to make a valid
    // time.
    const day = (date: number) => `2026-12-${date}T10:00:00.000Z`;
    const countdown = sowApp(
      "app_launchcountdown",
      "Launch countdown",
      "user_ana",
      day(21),
      "launch-countdown.html",
    );
    const helpers = sowApp("app_launchhelpers", "Launch helpers", "user_ben", day(28), "launch-helpers.html");
    sowApp("app_tideclock", "Tide clock", "user_mila", day(11), "tide-clock.html");

    dataStores(store).put({
      ...{ id: LAUNCH_DATA, organization_id: NORTHWIND, name: "Launch" },
      grants: [creatorGrant("user_ana"), grantTo("user_ben", "editor"), grantTo("user_freya", "viewer")],
      ...{ permissions_revision: 1, rules_revision: 1 },
    });
    const binding = { organization_id: NORTHWIND, store_id: LAUNCH_DATA, revision: 1 };
    dataStoreBindings(store).put({
      ...binding,
      ...{ id: "binding_launchcountdown", app_id: countdown.id, access: "read" },
    });
    dataStoreBindings(store).put({
      ...binding,
      ...{ id: "binding_launchhelpers", app_id: helpers.id, access: "read_write" },
    });
    // `wishes` closes on the 20th, two days after its rows were written on the 18th.
    const tables = {
      steps: sowTable("steps", { json_schema: STEPS }),
      helpers: sowTable("helpers", { json_schema: HELPERS, max_rows_per_person: 1 }),
      wishes: sowTable("wishes", { read_scope: "own", max_rows_per_person: 3, closed_at: day(20) }),
    };
    for (const [name, user_id, data] of SAID) {
      // Unlike the records above, rows get a new id on each run.
      dataRows(store).put({
        ...{ id: createId("row"), organization_id: NORTHWIND, data, version: 1 },
        ...{ table_id: tables[name as keyof typeof tables].id, user_id, editor_id: user_id },
        ...{ schema_version: 1, idempotency_key: null, created_at: day(18), updated_at: day(18) },
      });
    }
  });
}

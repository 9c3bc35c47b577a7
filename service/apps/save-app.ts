import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { type AppRecord, apps, bindingOf, dataStoreBindings } from "../records/apps";
import { canvasAttachments } from "../records/canvas-attachments";
import { type DataStoreRecord, dataStores, dataTables, dataTablesOf } from "../records/data-stores";
import { creatorGrant } from "../records/grants";
import type { Person } from "../records/people";
import { dataStoreFor } from "../rights/apps";

/** What an app is made of. */
export interface AppContent {
  readonly name: string;
  /** One HTML page with all that belongs to it. */
  readonly page: string;
  /** The tables that it needs by their names. Those that are there already stay as they are. */
  readonly tables: readonly NewTable[];
}

interface NewTable {
  readonly name: string;
  readonly read_scope: "own" | "all";
  readonly max_rows_per_person: number | null;
}

/** Makes an app, or a new revision of one that the person may change. */
export function saveApp(
  service: ServiceContext,
  person: Person,
  { name, page, tables }: AppContent,
  earlier?: AppRecord,
): AppRecord {
  const { store, clock } = service;
  const updated_at = clock.iso();
  return store.transaction(() => {
    const app = apps(store).put({
      id: createId("app"),
      organization_id: person.organization_id,
      creator_id: person.id,
      grants: [creatorGrant(person.id)],
      permissions_revision: 1,
      ...earlier,
      ...{ name, page, updated_at },
      current_revision: (earlier?.current_revision ?? 0) + 1,
    });
    if (tables.length > 0) addTables(service, person, app, tables);
    if (earlier && earlier.name !== name) renameAttachments(service, earlier, name);
    return app;
  });
}

/** Beside canvases the app keeps the name that people gave it there. */
function renameAttachments({ store }: ServiceContext, earlier: AppRecord, name: string): void {
  for (const attachment of canvasAttachments(store).listBy("thing.app.id", earlier.id)) {
    if (attachment.name !== earlier.name) continue;
    const thing = { type: "app", app: { id: earlier.id, name } } as const;
    canvasAttachments(store).patch(attachment.id, { name, thing });
  }
}

function addTables(
  service: ServiceContext,
  person: Person,
  app: AppRecord,
  tables: readonly NewTable[],
): void {
  const { store } = service;
  const binding = bindingOf(service, app);
  const known = new Set(binding && dataTablesOf(store, binding.store_id).map(({ name }) => name));
  // A table that is named twice is one.
  const asked = new Map(tables.map((table) => [table.name, table]));
  const missing = [...asked.values()].filter(({ name }) => !known.has(name));
  if (missing.length === 0) return;
  const dataStore = binding
    ? dataStoreFor(store, person, binding.store_id, "owner")
    : addDataStore(service, person, app);
  for (const { name, read_scope, max_rows_per_person } of missing) {
    dataTables(store).put({
      ...{ id: createId("table"), organization_id: app.organization_id, store_id: dataStore.id },
      ...{ name, read_scope, max_rows_per_person, closed_at: null, schema_version: 1, json_schema: null },
    });
  }
}

/** Only who built the app has its data, until they let others in. */
function addDataStore({ store }: ServiceContext, person: Person, app: AppRecord): DataStoreRecord {
  const dataStore = dataStores(store).put({
    ...{ id: createId("store"), organization_id: app.organization_id, name: app.name },
    ...{ grants: [creatorGrant(person.id)], permissions_revision: 1, rules_revision: 1 },
  });
  dataStoreBindings(store).put({
    ...{ id: createId("binding"), organization_id: app.organization_id, app_id: app.id },
    ...{ store_id: dataStore.id, access: "inherit", revision: 1 },
  });
  return dataStore;
}

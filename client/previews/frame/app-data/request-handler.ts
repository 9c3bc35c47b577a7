/*
 * Turns an app's request for its data into calls of the service, and cuts the answers down to the
 * fields the app may see. `handleRequest` first gets the app's resolved store, from a map of
 * promises that is shared by the requests of one handler, then `runOperation` chooses the endpoint
 * and takes the store's and table's ids from that store. Refusals and failed calls become a
 * `DataStoreRequestError` in `contentOf`. `reset` must be called when the viewer changes: it
 * empties the map and raises `session`, which ends requests still waiting for their store.
 */
import type {
  ApiError,
  ResolvedDataStore,
  ResolvedDataStoreTable,
  DataStoreRow as ServiceRow,
  User,
} from "@/api/types";
import type {
  DataOperation,
  DataStoreRow,
  DataStoreUser,
  RequestPayload,
} from "@/shared/previews/app-data-messages";
import type { FetchClient } from "@/shared/service-client/create-api-client";
import { DataStoreRequestError, refusedRequest } from "./data-store-request-error";

/** How long an app's tables are known without asking again. */
const STORE_LIFETIME_MS = 30_000;

interface KnownStore {
  /**
   * In milliseconds, taken before the fetch begins, so the time of loading counts towards the
   * lifetime.
   */
  readonly createdAt: number;
  /**
   * The promise is kept and not its result, so that requests which come during the loading share
   * one call.
   */
  readonly store: Promise<ResolvedDataStore>;
}

export interface DataStoreRequestHandler {
  /** The payload has what the operation needs. */
  readonly handleRequest: (op: DataOperation, payload: RequestPayload, appId: string) => Promise<unknown>;
  /** Somebody else is signed in from now on, or nobody. */
  readonly reset: () => void;
}

/** Carries out what apps ask of their data stores, as the signed-in person and on behalf of the one app. */
export function createDataStoreRequestHandler(client: FetchClient): DataStoreRequestHandler {
  const stores = new Map<string, KnownStore>();
  let session = 0;

  async function handleRequest(op: DataOperation, payload: RequestPayload, appId: string): Promise<unknown> {
    // These two drop the known store, so they bring a fresh one for the operations after them too.
    // `me` uses nothing of the store, yet it waits for it and fails if it can't be resolved.
    if (op === "store" || op === "me") stores.delete(appId);
    // Must be read before the `await`. If `reset` runs during the wait, 0 here meets 1 below, and
    // the request throws before an operation runs as somebody else.
    const startedIn = session;
    const store = await resolveStore(appId);
    if (session !== startedIn) {
      throw new DataStoreRequestError("The viewer changed during this request", { code: "session_changed" });
    }
    return runOperation(client, op, payload, store, appId);
  }

  function resolveStore(appId: string): Promise<ResolvedDataStore> {
    const now = Date.now();
    // Goes through the entries of all apps, so that those of apps no longer in use don't pile up.
    // One made at 10,000 ms is still used at 39,999 and dropped at 40,000.
    for (const [id, { createdAt }] of stores) {
      if (now - createdAt >= STORE_LIFETIME_MS) stores.delete(id);
    }
    const known = stores.get(appId);
    if (known) return known.store;
    const entry: KnownStore = { createdAt: now, store: fetchStore(client, appId) };
    stores.set(appId, entry);
    // Without this a failed fetch would be handed out until its lifetime ends. The caller still
    // gets the rejection, as it holds `entry.store` itself.
    entry.store.catch(() => {
      // A newer entry may stand here by now, after `reset` or a `store` request; the failure of
      // the old one mustn't remove it.
      if (stores.get(appId) === entry) stores.delete(appId);
    });
    return entry.store;
  }

  return {
    handleRequest,
    reset() {
      // Emptying the map isn't enough: a request that already waits holds its promise and would go
      // on with the former viewer's store.
      session += 1;
      stores.clear();
    },
  };
}

async function fetchStore(client: FetchClient, appId: string): Promise<ResolvedDataStore> {
  const answer = client.GET("/data_stores/app/{app_id}", { params: { path: { app_id: appId } } });
  return contentOf(answer, "Could not resolve this app's data store");
}

async function runOperation(
  client: FetchClient,
  op: DataOperation,
  payload: RequestPayload,
  store: ResolvedDataStore,
  appId: string,
): Promise<unknown> {
  if (op === "store") return storeForApp(store);
  if (op === "me")
    return userForApp(await contentOf(client.GET("/users/me"), "Could not resolve the current user"));

  // An app names its table, and the id comes from its own store. An unknown name throws here,
  // before a call for the operation goes out.
  const path = { store_id: store.store_id, table_id: findTable(store, payload.table).id };
  const query = { app_id: appId };
  // The defaults are there for the types: operations that use these three are let through by
  // `isRequestMessage` only if the payload has them.
  const { rowId = "", data = {}, version = 0 } = payload;
  const rowPath = { ...path, row_id: rowId };
  switch (op) {
    case "access": {
      const answer = client.GET("/data_stores/{store_id}/tables/{table_id}/access", {
        params: { path, query },
      });
      return pick(await contentOf(answer, "Could not resolve access for this table"), ACCESS_FIELDS);
    }
    case "list": {
      const { cursor, limit, mine } = payload;
      const answer = client.GET("/data_stores/{store_id}/tables/{table_id}/rows", {
        params: { path, query: { ...query, cursor, limit, mine } },
      });
      const page = await contentOf(answer, "Could not read rows");
      // The app may hand a null cursor back as it is, since `requestMessage` leaves nulls out of
      // the payload.
      return { rows: page.rows.map(rowForApp), next_cursor: page.next_cursor ?? null };
    }
    case "get": {
      const answer = client.GET("/data_stores/{store_id}/tables/{table_id}/rows/{row_id}", {
        params: { path: rowPath, query },
      });
      return rowForApp(await contentOf(answer, "Could not read that row"));
    }
    case "create": {
      const answer = client.POST("/data_stores/{store_id}/tables/{table_id}/rows", {
        params: { path, query },
        body: { data, idempotency_key: payload.idempotencyKey },
      });
      return rowForApp(await contentOf(answer, "Could not save that row"));
    }
    case "save": {
      const answer = client.PUT("/data_stores/{store_id}/tables/{table_id}/own-row", {
        params: { path, query },
        body: { data },
      });
      return rowForApp(await contentOf(answer, "Could not save your row"));
    }
    case "update": {
      const answer = client.PUT("/data_stores/{store_id}/tables/{table_id}/rows/{row_id}", {
        params: { path: rowPath, query },
        body: { data, version },
      });
      return rowForApp(await contentOf(answer, "Could not update that row"));
    }
    case "remove": {
      // The version is optional here, so it is read from the payload: the default of 0 above would
      // name a version that the app never gave.
      const answer = client.DELETE("/data_stores/{store_id}/tables/{table_id}/rows/{row_id}", {
        params: { path: rowPath, query: { ...query, version: payload.version } },
      });
      // Awaited only so that a refusal throws; the content isn't used.
      await contentOf(answer, "Could not remove that row");
      return null;
    }
  }
}

/**
 * Names must match exactly. The error lists the tables there are, or "none" for a store without
 * tables.
 */
function findTable({ tables }: ResolvedDataStore, name: string | undefined): ResolvedDataStoreTable {
  const table = tables.find((candidate) => candidate.name === name);
  if (table) return table;
  const available = tables.map((candidate) => candidate.name).join(", ") || "none";
  throw new DataStoreRequestError(`No table named "${name}". Available: ${available}`, {
    code: "invalid_payload",
  });
}

interface ServiceAnswer<Content> {
  /**
   * The outer `data` is the body of the answer, the inner one the content within it.
   */
  readonly data?: { readonly data?: Content };
  readonly error?: ApiError;
}

/** `failure` is what the app hears where the service gives no reason, or no answer at all. */
async function contentOf<Content>(asked: Promise<ServiceAnswer<Content>>, failure: string): Promise<Content> {
  // A call that rejects, as without a network, becomes an answer with neither part, and so ends in
  // the `failure` message below.
  const { data, error } = await asked.catch((): ServiceAnswer<Content> => ({}));
  if (error) throw refusedRequest(error, failure);
  if (!data) throw new DataStoreRequestError(failure);
  return data.data as Content;
}

// Apps get these fields and no other: the service's records may hold more than an app should know.

const STORE_FIELDS = ["app_id", "store_id", "store_name", "access"] as const;
const TABLE_FIELDS = [
  "id",
  "name",
  "read_scope",
  "max_rows_per_person",
  "closed",
  "schema_version",
  "json_schema",
] as const;
const ACCESS_FIELDS = [
  "level",
  "read_scope",
  "can_read",
  "can_write",
  "reads_all",
  "through_binding",
  "closed",
  "max_rows_per_person",
  "schema_version",
  "json_schema",
] as const;
/**
 * `user` and `editor` are left out on purpose: `rowForApp` cuts them down by themselves.
 */
const ROW_FIELDS = ["id", "data", "version", "schema_version", "created_at", "updated_at"] as const;

function storeForApp(store: ResolvedDataStore) {
  return { ...pick(store, STORE_FIELDS), tables: store.tables.map((table) => pick(table, TABLE_FIELDS)) };
}

function rowForApp(row: ServiceRow): DataStoreRow {
  // A row without a user or an editor gets null in that place, so both fields are there in each
  // row.
  const [user, editor] = [row.user, row.editor].map((person) => (person ? userForApp(person) : null));
  return { ...pick(row, ROW_FIELDS), user: user ?? null, editor: editor ?? null };
}

/**
 * Takes the people in rows as well as the answer for `me`. What is missing becomes null, so apps
 * find the same five fields each time.
 */
function userForApp(user: Partial<User>): DataStoreUser {
  return {
    id: user.id ?? null,
    first_name: user.first_name ?? null,
    last_name: user.last_name ?? null,
    full_name: user.full_name ?? null,
    profile_picture_url: user.profile_picture_url ?? null,
  };
}

/**
 * A name that the source lacks stays as a key with undefined. Values aren't copied, so nested
 * objects are those of the source.
 */
function pick<Source extends object, Name extends keyof Source>(source: Source, names: readonly Name[]) {
  return Object.fromEntries(names.map((name) => [name, source[name]])) as Pick<Source, Name>;
}

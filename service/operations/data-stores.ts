/*
 * Shows a data store and its tables, and lets owners decide who may use it, how apps are bound to
 * it and what rules its tables follow. Each operation gets the store through dataStoreFor at the
 * level it needs: viewer for the store and its tables, owner for the rest. Bindings and tables are
 * then fetched by their own id and matched against that store. Permissions, bindings and table
 * rules each have a revision that goes up when they are changed.
 */
import type { DataStore, DataStoreBinding } from "@/api/types";
import type { ServiceContext } from "../context";
import { notFound } from "../contract/service-error";
import { bindingsOf, type DataStoreBindingRecord, dataStoreBindings } from "../records/apps";
import {
  type DataStoreRecord,
  dataStores as dataStoresOf,
  dataTableAnswer,
  dataTables,
  dataTablesOf,
} from "../records/data-stores";
import type { Person } from "../records/people";
import { permissionAnswers } from "../records/permission-answers";
import { pick } from "../records/pick";
import { checkIsOwned, DATA_STORE_LEVELS, dataStoreFor } from "../rights/apps";
import { levelOf } from "../rights/levels";
import { withSentGrants } from "../rights/sent-grants";
import { checkRevision } from "./apps";
import { operations } from "./operations";

export const dataStores = operations({
  getDataStore: ({ user, path, store, service }) => ({
    data: dataStoreAnswer(service, user, dataStoreFor(store, user, path.store_id, "viewer")),
  }),

  replaceDataStorePermissions({ user, path, body, store, service }) {
    const dataStore = dataStoreFor(store, user, path.store_id, "owner");
    // Compares the revision the client started from with the stored one before any grants are
    // worked out or written.
    checkRevision(dataStore.permissions_revision, body.expected_revision);
    const grants = withSentGrants(service, user, dataStore.grants, body.permissions, DATA_STORE_LEVELS);
    // Runs on a copy that carries the new grants, ahead of the patch, so that a refusal leaves the
    // stored grants as they were.
    checkIsOwned(store, { ...dataStore, grants });
    const permissions_revision = dataStore.permissions_revision + 1;
    const changed = dataStoresOf(store).patch(dataStore.id, { grants, permissions_revision }) ?? dataStore;
    return { data: dataStoreAnswer(service, user, changed) };
  },

  listDataStoreBindings({ user, path, store }) {
    const { id } = dataStoreFor(store, user, path.store_id, "owner");
    return { data: bindingsOf(store, id).map(bindingAnswer) };
  },

  updateDataStoreBinding({ user, path, body, store }) {
    const { id } = dataStoreFor(store, user, path.store_id, "owner");
    const binding = dataStoreBindings(store).get(path.binding_id);
    // Covers a missing binding as well as one of another store: owning one store gives no hold on
    // the bindings of others.
    if (binding?.store_id !== id) throw notFound("App", "not_found");
    // Asking for the access that is already set writes nothing, so the revision doesn't move.
    if (binding.access === body.access) return { data: bindingAnswer(binding) };
    const changes = { access: body.access, revision: binding.revision + 1 };
    return { data: bindingAnswer(dataStoreBindings(store).patch(binding.id, changes) ?? binding) };
  },

  listDataStoreTables({ user, path, store }) {
    const { id } = dataStoreFor(store, user, path.store_id, "viewer");
    return { data: dataTablesOf(store, id).map(dataTableAnswer) };
  },

  updateDataStoreTable({ user, path, body, store, service }) {
    const dataStore = dataStoreFor(store, user, path.store_id, "owner");
    const table = dataTables(store).get(path.table_id);
    if (table?.store_id !== dataStore.id) throw notFound("Table", "not_found");
    const now = service.clock.iso();
    // The revision lives on the store and the rules on the table, so both are written in one
    // transaction; otherwise changed rules could stand under an old revision.
    const changed = store.transaction(() => {
      dataStoresOf(store).patch(dataStore.id, { rules_revision: dataStore.rules_revision + 1 });
      // With closed left out, closed_at stays untouched. Closing a table that is already closed
      // keeps its first time, and closed: false sets null, which opens it again.
      return dataTables(store).patch(table.id, {
        ...pick(body, "read_scope", "max_rows_per_person"),
        ...(body.closed !== undefined && { closed_at: body.closed ? (table.closed_at ?? now) : null }),
      });
    });
    return { data: dataTableAnswer(changed ?? table) };
  },
});

/**
 * The level is worked out from the record passed in, so after a change of permissions people see
 * the level the new grants give them.
 */
function dataStoreAnswer(service: ServiceContext, person: Person, dataStore: DataStoreRecord): DataStore {
  const { id, name, permissions_revision } = dataStore;
  return {
    ...{ id, name, permissions_revision },
    your_level: levelOf(service.store, person, dataStore) ?? "viewer",
    permissions: permissionAnswers(service, person, dataStore),
  };
}

/**
 * Picks the fields by name, which keeps the revision and the store's id out of the answer.
 */
function bindingAnswer({ id, app_id, access }: DataStoreBindingRecord): DataStoreBinding {
  return { id, app_id, access };
}

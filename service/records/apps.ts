import type { App, AppDataAccess } from "@/api/types";
import type { ServiceContext } from "../context";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";
import type { Grant } from "./grants";
import { userOf } from "./people";

/** A small tool that somebody built. Everybody in its organisation may open it. */
export interface AppRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly creator_id: string;
  /** Who may change it. */
  readonly grants: readonly Grant[];
  /** Counts the changes of `grants`. */
  readonly permissions_revision: number;
  /** Counts the changes of `page`. */
  readonly current_revision: number;
  /** The whole app: one HTML page. */
  readonly page: string;
  readonly updated_at: string;
}

/** Lets an app use a data store. */
export interface DataStoreBindingRecord extends StoredRecord {
  readonly organization_id: string;
  readonly app_id: string;
  readonly store_id: string;
  /** What people may do with the data because they opened the app. */
  readonly access: AppDataAccess;
  /** Counts the changes of `access`. */
  readonly revision: number;
}

export const apps = collection<AppRecord>("apps");

export const dataStoreBindings = collection<DataStoreBindingRecord>("data-store-bindings");

export const bindingsOf = lookup(dataStoreBindings, ({ store_id }) => store_id);

const bindingsOfApp = lookup(dataStoreBindings, ({ app_id }) => app_id);

/** The one data store that an app uses. */
export function bindingOf({ store }: Pick<ServiceContext, "store">, app: AppRecord) {
  return bindingsOfApp(store, app.id)[0];
}

export function appAnswer(service: ServiceContext, app: AppRecord): App {
  const binding = bindingOf(service, app);
  return {
    id: app.id,
    name: app.name,
    current_revision: app.current_revision,
    creator: userOf(service, app.creator_id),
    updated_at: app.updated_at,
    url: `${service.address}/apps/${app.id}`,
    data_store: binding ? { store_id: binding.store_id, access: binding.access } : null,
  };
}

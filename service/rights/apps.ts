import type { PermissionLevel } from "@/api/types";
import { reachesLevel } from "@/shared/access/permission-level";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { type AppRecord, apps } from "../records/apps";
import { type DataStoreRecord, dataStores } from "../records/data-stores";
import { type Person, people } from "../records/people";
import type { Store } from "../store/store";
import { isOwner, levelOf, type SharedAlone } from "./levels";
import type { LevelsByGrantee } from "./sent-grants";

const CHANGE: readonly PermissionLevel[] = ["editor", "owner"];
const READ_OR_WRITE: readonly PermissionLevel[] = ["viewer", "editor"];
/** Only colleagues use apps and their data. */
const NO_OUTSIDERS = { public: [], pending_invitation: [], request_access: [] } as const;

/** Everybody in the organisation opens an app: its list only says who changes it. */
export const APP_LEVELS: LevelsByGrantee = {
  ...{ user: CHANGE, group: CHANGE, admins: CHANGE, organization: ["editor"] },
  ...NO_OUTSIDERS,
};

export const DATA_STORE_LEVELS: LevelsByGrantee = {
  ...{ user: ["viewer", "editor", "owner"], group: READ_OR_WRITE, admins: READ_OR_WRITE },
  ...{ organization: READ_OR_WRITE, ...NO_OUTSIDERS },
};

/** What somebody may do with an app; null when they may not open it. */
export function appLevelOf(store: Store, person: Person, app: AppRecord): PermissionLevel | null {
  const isColleague = person.organization_id === app.organization_id && person.status === "active";
  return isColleague ? (levelOf(store, person, app) ?? "viewer") : null;
}

/** The app, if the person may do that much with it. */
export function appFor(store: Store, person: Person, id: string, needed: PermissionLevel): AppRecord {
  const app = apps(store).get(id);
  const level = app ? appLevelOf(store, person, app) : null;
  if (!app || !level) throw notFound("App", "not_found");
  if (!reachesLevel(level, needed)) {
    throw forbidden(
      needed === "owner" ? "Only owners can do this" : "You can open this app, not change it",
      "forbidden",
    );
  }
  return app;
}

/** The data store, if the person may do that much with it directly, without any app. */
export function dataStoreFor(
  store: Store,
  person: Person,
  id: string,
  needed: PermissionLevel,
): DataStoreRecord {
  const dataStore = dataStores(store).get(id);
  if (dataStore?.organization_id !== person.organization_id) throw notFound("Data store", "not_found");
  const level = levelOf(store, person, dataStore);
  if (!level) throw forbidden("You don't have access to this data store", "forbidden");
  if (!reachesLevel(level, needed)) throw forbidden("Only owners can do this", "forbidden");
  return dataStore;
}

/** Somebody must be left who can let others in, be it by a group of theirs. */
export function checkIsOwned(store: Store, item: SharedAlone): void {
  const isOwned = people(store)
    .list()
    .some((person) => isOwner(store, person, item));
  if (!isOwned) throw new ServiceError(422, "At least one person has to stay owner");
}

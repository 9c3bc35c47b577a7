/*
 * Answers the requests about apps: listing them, reading one, reading and replacing who may use
 * it, and handing out its preview address, runtime state and data store. Each handler that is
 * given an app id begins with `appFor`, naming the level the person needs, and works on the record
 * that returns. The list has no single app to check, so it filters by `appLevelOf` instead.
 * Reading and replacing permissions share one answer, and the revision in it is what a client
 * sends back with its next replacement.
 */
import type { AppPermissions } from "@/api/types";
import { runtimeToken } from "../apps/runtime-token";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { newAppAddress } from "../previews/app-pages";
import { type AppRecord, appAnswer, apps as appsOf, bindingOf } from "../records/apps";
import { dataStores, dataTablesOf, resolvedTableAnswer } from "../records/data-stores";
import type { Person } from "../records/people";
import { permissionAnswers } from "../records/permission-answers";
import { APP_LEVELS, appFor, appLevelOf, checkIsOwned } from "../rights/apps";
import { withSentGrants } from "../rights/sent-grants";
import { operations } from "./operations";

export const apps = operations({
  listApps({ user, query, store, service }) {
    const shown = appsOf(store)
      .list()
      .filter((app) => {
        const level = appLevelOf(store, user, app);
        // An app on which the person has no level is left out. With `ownership` set to "owned"
        // both comparisons must be true, so only owners' apps stay; with another value both must
        // be false, so apps shared at a lower level stay. Without it, every level will do.
        return level && (!query.ownership || (level === "owner") === (query.ownership === "owned"));
      })
      .sort((one, other) => other.updated_at.localeCompare(one.updated_at));
    return { data: shown.map((app) => appAnswer(service, app)) };
  },

  getApp: ({ user, path, store, service }) => ({
    data: appAnswer(service, appFor(store, user, path.app_id, "viewer")),
  }),

  getAppPermissions: ({ user, path, store, service }) => ({
    data: appPermissionsAnswer(service, user, appFor(store, user, path.app_id, "viewer")),
  }),

  replaceAppPermissions({ user, path, body, store, service }) {
    const app = appFor(store, user, path.app_id, "owner");
    // Comes before the new grants are worked out. If two people both loaded revision 3, the first
    // replacement makes it 4 and the second, still expecting 3, gets a 409.
    checkRevision(app.permissions_revision, body.expected_revision);
    const grants = withSentGrants(service, user, app.grants, body.permissions, APP_LEVELS);
    // Tests a copy that already carries the new grants, so a list that is refused here leaves the
    // stored app and its revision as they were.
    checkIsOwned(store, { ...app, grants });
    const permissions_revision = app.permissions_revision + 1;
    const changed = appsOf(store).patch(app.id, { grants, permissions_revision }) ?? app;
    return { data: appPermissionsAnswer(service, user, changed) };
  },

  getAppPreviewUrl({ user, path, store, service }) {
    const app = appFor(store, user, path.app_id, "viewer");
    return { data: { ...newAppAddress(service, app), runtime_token: runtimeToken(service, app) } };
  },

  getAppRuntimeState({ user, path, store, service }) {
    const app = appFor(store, user, path.app_id, "viewer");
    return { data: { token: runtimeToken(service, app), name: app.name } };
  },

  getAppDataStore({ user, path, store, service }) {
    const app = appFor(store, user, path.app_id, "viewer");
    const binding = bindingOf(service, app);
    // An app without a binding and a binding whose store can't be found both leave this empty, and
    // so end in the same "not found" answer.
    const dataStore = binding && dataStores(store).get(binding.store_id);
    if (!dataStore) throw notFound("Data store", "not_found");
    return {
      data: {
        app_id: app.id,
        store_id: dataStore.id,
        store_name: dataStore.name,
        access: binding.access,
        tables: dataTablesOf(store, dataStore.id).map(resolvedTableAnswer),
      },
    };
  },
});

/** Refuses a list that was made from an older one: it would undo what somebody else has changed since. */
export function checkRevision(current: number, expected: number): void {
  if (current === expected) return;
  throw new ServiceError(409, "Somebody else has changed who has access. Please look again.", {
    code: "revision_conflict",
  });
}

function appPermissionsAnswer(service: ServiceContext, person: Person, app: AppRecord): AppPermissions {
  return {
    your_level: appLevelOf(service.store, person, app) ?? "viewer",
    permissions_revision: app.permissions_revision,
    grantees: permissionAnswers(service, person, app),
  };
}

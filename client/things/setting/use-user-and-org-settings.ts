import { type QueryClient, replaceEqualDeep, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { CurrentUser, CurrentUserUpdate, Organization, OrganizationUpdate } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { isClientError } from "@/client/core/api/api-error";
import { appEvents } from "@/client/core/api/app-events";
import { outlivesPage } from "@/client/core/api/outlives-page";
import { apiQueryOptions } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { updateCachedUser } from "@/client/core/queries/users";
import { changeSessionUser } from "@/client/core/session/change-session-user";
import { useSession } from "@/client/core/session/session";
import { useSetSessionOrganization } from "@/client/core/session/use-set-session-organization";
import { useLastingEffect } from "@/client/core/ui/page-view";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { createDebouncedSaver, type SendChanges } from "./debounced-saver";
import { changesAllowlist, changesModels, withOrganizationChanges } from "./organization-changes";
import { SharedCopies } from "./shared-copies";

/** Long enough for a pause between two letters. */
const SAVE_DELAY_MS = 500;

/** Fields that show wherever the person is mentioned. */
const SEEN_BY_OTHERS = [
  "avatar_file_id",
  "first_name",
  "last_name",
  "title",
  "description",
] as const satisfies (keyof CurrentUserUpdate)[];

const meKey = apiQueryOptions("get", "/users/me").queryKey;
const organizationOptions = apiQueryOptions("get", "/organization");
const modelsKey = apiQueryKey("get", "/organization/llm-models");

const users = new SharedCopies(withUserChanges);
const organizations = new SharedCopies(withOrganizationChanges);
// Also views that are out of sight hear of it.
appEvents.on("user-refreshed", ({ before, after }) => {
  users.show((current) => users.withWaiting(withDifferences(current, before, after)));
  organizations.show((current) =>
    organizations.withWaiting(withDifferences(current, organizationOf(before), organizationOf(after))),
  );
});
/** Changes of the organisation that the service has taken from this window. */
let storedOrganizations = 0;

interface SaveOptions {
  /** For changes that nobody waits for. */
  readonly failSilently?: boolean;
}

export interface UserAndOrgSettings {
  /** The signed-in user with the changes of this view, stored or not. */
  readonly user: CurrentUser;
  /** Whether the service took the change. If not, the person has been told. */
  readonly setUser: (changes: CurrentUserUpdate, options?: SaveOptions) => Promise<boolean>;
  readonly org: Organization;
  /** Whether the organisation took the change. */
  readonly setOrg: (changes: OrganizationUpdate) => Promise<boolean>;
  readonly refreshOrg: () => Promise<void>;
}

/**
 * Changes the signed-in user and the organisation: shown at once, sent after a short pause. What the service answers
 * reaches every view through the session. For views that only signed-in people see.
 */
export function useUserAndOrgSettings(): UserAndOrgSettings {
  const session = useSession();
  const queryClient = useQueryClient();
  const setSessionOrganization = useSetSessionOrganization();
  const [user, showUser] = useState(() => users.withWaiting(signedIn(session.user)));
  const [org, showOrg] = useState(() => organizations.withWaiting(organizationOf(user)));
  useLastingEffect(showUser, users.follow);
  useLastingEffect(showOrg, organizations.follow);

  // Made once: a pause is counted across renders.
  const [saveUser] = useState(() => createDebouncedSaver(sendUser(queryClient), SAVE_DELAY_MS));
  const [saveOrg] = useState(() =>
    createDebouncedSaver(sendOrganization(queryClient, setSessionOrganization), SAVE_DELAY_MS),
  );

  // Each by itself, so that it stays the same for as long as the view lives: most of a form depends on them alone.
  const setUser: UserAndOrgSettings["setUser"] = (changes, { failSilently = false } = {}) => {
    users.ask(user.id, changes);
    return saveUser({ changes, failSilently });
  };
  const setOrg: UserAndOrgSettings["setOrg"] = (changes) => {
    organizations.ask(org.id, changes);
    return saveOrg(changes);
  };
  const refreshOrg = async () => {
    const before = storedOrganizations;
    const { data } = await queryClient.fetchQuery(organizationOptions);
    // What was stored meanwhile is newer.
    if (storedOrganizations !== before) return;
    showOrg(organizations.withWaiting(data));
    setSessionOrganization(data);
  };
  return { user, setUser, org, setOrg, refreshOrg };
}

interface UserChange extends Required<SaveOptions> {
  readonly changes: CurrentUserUpdate;
}

function sendUser(queryClient: QueryClient): SendChanges<UserChange, boolean> {
  // What didn't reach the service still stands on screen, so it goes along with the next change.
  let unsent: CurrentUserUpdate = {};
  // By field: a newer value may be stored before an older one fails.
  const lastSent = new Map<string, CurrentUserUpdate>();
  return async (asked) => {
    const askedChanges = asked.map(({ changes }) => changes);
    const body = { ...unsent, ...merged(askedChanges) };
    unsent = {};
    for (const field of fieldsOf(body)) lastSent.set(field, body);
    try {
      const { data: answer, error } = await apiClient.PATCH("/users/me", {
        body,
        keepalive: outlivesPage(body),
      });
      if (error) throw error;
      const { avatar_file, profile_picture_url = null } = answer.data;
      if ("avatar_file_id" in body)
        users.show((current) => ({ ...current, avatar_file, profile_picture_url }));
      // The organisation has answers of its own. This one may be from before its latest change.
      showOthersChanges(queryClient, () =>
        changeSessionUser(queryClient, ({ organization }) => ({ ...answer.data, organization })),
      );
      if (SEEN_BY_OTHERS.some((field) => field in body)) {
        const { id, full_name, first_name, last_name, title, description } = answer.data;
        const seen = { id, full_name, first_name, last_name, title, description, profile_picture_url };
        updateCachedUser(queryClient, seen);
      }
      return true;
    } catch (error) {
      if (!isClientError(error)) {
        const { avatar_file_id: _, ...shown } = body;
        for (const field of fieldsOf(shown)) if (lastSent.get(field) !== body) delete shown[field];
        unsent = { ...unsent, ...shown };
      }
      if (!asked.every(({ failSilently }) => failSilently)) showErrorToast(error);
      return false;
    } finally {
      users.answered(askedChanges);
    }
  };
}

function sendOrganization(
  queryClient: QueryClient,
  setSessionOrganization: (organization: Organization) => void,
): SendChanges<OrganizationUpdate, boolean> {
  return async (asked) => {
    const body = merged(asked);
    try {
      const { data: answer, error } = await apiClient.PATCH("/organization", {
        body,
        keepalive: outlivesPage(body),
      });
      if (error) throw error;
      storedOrganizations++;
      organizations.answered(asked);
      if (!answer?.data) return true;
      const isAnswerShown = "icon_file_id" in body || changesAllowlist(body);
      organizations.show((current) =>
        organizations.withWaiting(
          isAnswerShown ? answer.data : asked.reduce(withOrganizationChanges, current),
        ),
      );
      showOthersChanges(queryClient, () => setSessionOrganization(answer.data));
      if (changesModels(body)) await queryClient.invalidateQueries({ queryKey: modelsKey });
      return true;
    } catch (error) {
      organizations.answered(asked);
      showErrorToast(error);
      // The session has what the service last answered; what was asked for since then may still succeed.
      const stored = queryClient.getQueryData(meKey)?.data.organization;
      if (stored) organizations.show(() => organizations.withWaiting(stored));
      return false;
    }
  };
}

/** An answer also brings what others have changed. Once the session has that, no later one brings it as news. */
function showOthersChanges(queryClient: QueryClient, store: () => void): void {
  const before = queryClient.getQueryData(meKey)?.data;
  store();
  const after = queryClient.getQueryData(meKey)?.data;
  if (before && after) appEvents.emit("user-refreshed", { before, after });
}

/** A picture shows once the service has it. */
function withUserChanges(user: CurrentUser, { avatar_file_id: _, ...shown }: CurrentUserUpdate): CurrentUser {
  return { ...user, ...shown };
}

/** Of two changes of one field the later counts. */
function merged<Changes extends object>(changes: readonly Changes[]): Changes {
  return Object.assign({}, ...changes);
}

/** Takes over only what others have changed: the service may not have the rest of what stands on screen. */
function withDifferences<Value extends object>(current: Value, before: Value, after: Value): Value {
  const now = replaceEqualDeep(before, after);
  const changed = fieldsOf(now).filter((field) => now[field] !== before[field]);
  return { ...current, ...Object.fromEntries(changed.map((field) => [field, now[field]])) };
}

function fieldsOf<Changes extends object>(changes: Changes) {
  return Object.keys(changes) as (keyof Changes & string)[];
}

function signedIn(user: CurrentUser | null): CurrentUser {
  if (!user) throw new Error("Settings are shown to signed-in people only");
  return user;
}

function organizationOf({ id, organization }: CurrentUser): Organization {
  if (!organization) throw new Error(`${id} belongs to no organisation`);
  return organization;
}

/*
 * Answers requests about people: one's own profile and navigation rail, and the colleagues one may
 * list, read or, as an admin, change. Other people are reached through colleague and colleagues,
 * which keep to the asking person's organisation. Changes run their checks first and patch the
 * record after, so a refusal leaves nothing half written. Audit events follow the patch, for
 * changes to members and to support access.
 */
import type { CurrentUserUpdate, SortDirection, UserUpdate } from "@/api/types";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { endAllowancesOf } from "../mcp/sign-in/credentials";
import { recordAuditEvent } from "../records/audit-events";
import { hasCodingAgent } from "../records/coding-agents";
import { identitiesOf } from "../records/linked-identities";
import { organizations } from "../records/organizations";
import {
  currentUserAnswer,
  fullName,
  isSynced,
  matchesPerson,
  type Person,
  people as peopleIn,
  userAnswer,
} from "../records/people";
import { pick } from "../records/pick";
import { searchWords } from "../records/search";
import { checkIsAdmin } from "../rights/admins";
import { ownFileFor } from "../rights/files";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

/** Its owner's every answer names them. There are fewer places to go. */
const MOST_RAIL_PINS = 100;

export const people = operations({
  getCurrentUser: ({ user, service }) => ({ data: currentUserAnswer(service, user) }),

  updateCurrentUser({ user, body, service }) {
    // Refusals come first: this and the checks in ownChanges throw before the patch and before any
    // audit event.
    refuseSyncedFields(service.store, user, body);
    const changed = peopleIn(service.store).patch(user.id, ownChanges(service, user, body));
    const isGranted = body.support_access_granted;
    // Withdrawing access is recorded as well as granting it; only a request that doesn't mention
    // it leaves no event.
    if (isGranted !== undefined) {
      recordAuditEvent(service, "support_access_changed", user, { support_access_granted: isGranted });
    }
    return { data: currentUserAnswer(service, changed ?? user) };
  },

  listUsers({ user, query, store, service }) {
    const words = searchWords(query.query);
    const found = colleagues(store, user).filter(
      (person) =>
        (!query.type || person.type === query.type) &&
        (!query.status || person.status === query.status) &&
        (!query.role || person.role === query.role) &&
        matchesPerson(person, words),
    );
    // Filtering and sorting come before paging, so a cursor counts places in this very list. The
    // next page needs the same filters and sorting, or its place means something else.
    return page(sorted(found, query), query, (person) => userAnswer(service, person));
  },

  listUsersByIds({ user, body, store, service }) {
    // The answer follows the order of the ids asked for, and an id given twice is answered twice.
    // Ids that are unknown or belong to another organisation are dropped below.
    const found = (body.user_ids ?? []).map((id) => colleague(store, user, id));
    return { data: found.filter((person) => person !== undefined).map((each) => userAnswer(service, each)) };
  },

  getUser({ user, path, store, service }) {
    // A person of another organisation and one who doesn't exist both come back undefined, so the
    // 404 doesn't tell which it was.
    const person = colleague(store, user, path.user_id);
    if (!person) throw notFound("User");
    return { data: userAnswer(service, person) };
  },

  listUserIdentities({ user, path, store, service }) {
    const person = colleague(store, user, path.user_id);
    if (!person) throw notFound("User");
    return { data: identitiesOf(service, person) };
  },

  updateUser({ user, path, body, store, service }) {
    const person = colleague(store, user, path.user_id);
    // Bots have operations of their own: none of them is ever an admin, and some are Korvel's.
    if (person?.type !== "user") throw notFound("User");
    // Comes after the lookup: who isn't an admin gets this refusal for a colleague, but 404 for
    // anybody they couldn't find.
    checkIsAdmin(user, "change members");
    refuseSyncedFields(store, person, body);
    // Both {role: "member"} and {status: "disabled"} would take an active admin away. For somebody
    // who isn't one, isLastAdmin is false and the change goes on.
    const losesAdmin = body.role === "member" || body.status === "disabled";
    if (losesAdmin && isLastAdmin(store, person)) {
      throw new ServiceError(409, "An organization needs at least one admin");
    }
    // Only these fields reach the record, whatever else the body carries, and the audit event
    // below names the same ones.
    const changes = pick(body, "role", "status", "first_name", "last_name", "title");
    const changed = peopleIn(store).patch(person.id, changes);
    // Looks at the record after the patch, so the allowances also end when somebody already
    // disabled gets, say, a new title.
    if (changed?.status === "disabled") endAllowancesOf(store, person.id);
    recordAuditEvent(service, "member_changed", user, {
      user_id: person.id,
      user_name: fullName(person),
      changes,
    });
    return { data: userAnswer(service, changed ?? person) };
  },

  setNavigationRailPin({ user, path, body, store, service }) {
    // The key is taken out first and put back at the end when pinning, so it can't stand in the
    // list twice. No list yet counts as an empty one.
    const others = (user.navigation_rail_pins ?? []).filter((key) => key !== path.destination_key);
    const isPinned = user.navigation_rail_pins?.includes(path.destination_key) ?? false;
    // Nothing to change means no write, and it comes before the limit, so repeating a pin on a
    // full rail isn't refused.
    if (isPinned === body.pinned) return { data: currentUserAnswer(service, user) };
    // With 99 others the new pin is the hundredth and fits; with 100 it is refused. Taking one off
    // is possible at any count.
    if (body.pinned && others.length >= MOST_RAIL_PINS) {
      throw new ServiceError(409, "The navigation rail has no room for more. Take something off first.");
    }
    const pins = body.pinned ? [...others, path.destination_key] : others;
    const changed = peopleIn(store).patch(user.id, { navigation_rail_pins: pins });
    return { data: currentUserAnswer(service, changed ?? user) };
  },
});

/**
 * Holds bots, disabled people and the asking person too; callers filter further where that
 * matters.
 */
function colleagues(store: Store, user: Person): Person[] {
  return peopleIn(store)
    .list()
    .filter((person) => person.organization_id === user.organization_id);
}

function colleague(store: Store, user: Person, id: string): Person | undefined {
  const person = peopleIn(store).get(id);
  // An unknown id has no organisation to compare, so it ends as undefined just like a person from
  // elsewhere.
  return person?.organization_id === user.organization_id ? person : undefined;
}

/**
 * The keys are also the values that sort_by may take: a new entry here widens the Sort type below.
 */
const SORT_TEXTS = {
  full_name: fullName,
  title: ({ title }: Person) => title,
  role: ({ role }: Person) => role,
};

interface Sort {
  readonly sort_by?: keyof typeof SORT_TEXTS;
  readonly sort_direction?: SortDirection;
}

function sorted(found: Person[], { sort_by, sort_direction = "asc" }: Sort): Person[] {
  // Without sort_by the order stays that of the store, even if a direction was given.
  if (!sort_by) return found;
  const textOf = SORT_TEXTS[sort_by];
  const sign = sort_direction === "desc" ? -1 : 1;
  // compare is a getter that answers a function bound to its collator, so it can be taken out and
  // called alone.
  const { compare } = new Intl.Collator();
  // A missing title counts as empty text and so comes first when ascending, last when descending.
  // The sort is stable: equal texts keep the store's order in both directions, as the sign doesn't
  // touch a zero.
  return found.toSorted((a, b) => sign * compare(textOf(a) ?? "", textOf(b) ?? ""));
}

/** Names, titles and roles that a directory keeps in step change there only: the next sync would undo anything else. */
function refuseSyncedFields(
  store: Store,
  person: Person,
  {
    first_name,
    last_name,
    title,
    role,
  }: Pick<CurrentUserUpdate, "first_name" | "last_name" | "title"> & Pick<UserUpdate, "role">,
): void {
  if (!isSynced(store, person)) return;
  const synced = organizations(store).get(person.organization_id)?.scim_synced_attributes;
  // Sending a name counts as changing it, even if it is the same one or null; only undefined means
  // untouched.
  const changesName = first_name !== undefined || last_name !== undefined;
  // Each attribute is looked at by itself: where only names are synced, {title: "Writer"} passes
  // and {first_name: "Inga"} is refused. Without any synced attributes nothing is.
  const changesSynced =
    (synced?.name && changesName) ||
    (synced?.title && title !== undefined) ||
    (synced?.role && role !== undefined);
  if (changesSynced) {
    throw new ServiceError(409, "Your directory keeps this person's details in step. Change them there.");
  }
}

function isLastAdmin(store: Store, person: Person): boolean {
  const admins = colleagues(store, person).filter(
    (each) => each.role === "admin" && each.status === "active",
  );
  // True only if this very person is the one active admin. Disabled admins don't count: with one
  // active and one disabled, the active one is the last.
  return admins.length === 1 && admins[0]?.id === person.id;
}

/**
 * Turns the request into the fields to store. It writes nothing itself, and throws if a coding
 * agent is named that this person hasn't connected.
 */
function ownChanges(service: ServiceContext, user: Person, body: CurrentUserUpdate): Partial<Person> {
  const { set_onboarding_completed, support_access_granted, avatar_file_id, default_coding_agent } = body;
  const now = service.clock.iso();
  // Called for its check alone, as its result goes unused. A null has no file to check and goes
  // into the changes below.
  if (avatar_file_id) ownFileFor(service.store, user, avatar_file_id);
  if (default_coding_agent && !hasCodingAgent(service.store, user, default_coding_agent)) {
    throw new ServiceError(422, "This coding agent isn't connected");
  }
  // A condition that fails spreads nothing, so fields that weren't sent don't appear among the
  // changes. Support access is stored as a time: true gives now, false gives null. Onboarding
  // keeps its first completion time when completed again, and false changes nothing there.
  return {
    ...pick(
      body,
      "first_name",
      "last_name",
      "title",
      "description",
      "timezone",
      "default_transcription_language",
      "use_24h_clock",
      "default_model",
      "default_coding_agent",
      "instructions",
    ),
    ...(avatar_file_id !== undefined && { avatar_file_id }),
    ...(support_access_granted !== undefined && {
      support_access_granted_at: support_access_granted ? now : null,
    }),
    ...(set_onboarding_completed && { onboarding_completed_at: user.onboarding_completed_at ?? now }),
  };
}

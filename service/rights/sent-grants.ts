import type { GranteeType, PermissionGrant, PermissionLevel } from "@/api/types";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { canvases } from "../records/canvases";
import type { Grant } from "../records/grants";
import { type GroupRecord, groups } from "../records/groups";
import { type Person, people, peopleAt } from "../records/people";
import type { Store } from "../store/store";
import type { Shared } from "./levels";
import { hasOwner } from "./owners";

const READ_OR_WRITE: readonly PermissionLevel[] = ["viewer", "editor"];
const ANY_LEVEL: readonly PermissionLevel[] = ["viewer", "editor", "owner"];

/** Which levels may be given to whom. */
export type LevelsByGrantee = Readonly<Record<GranteeType, readonly PermissionLevel[]>>;

/** Only people own a canvas, and whoever has the link only reads. */
const LEVELS: LevelsByGrantee = {
  user: ANY_LEVEL,
  request_access: ANY_LEVEL,
  group: READ_OR_WRITE,
  organization: READ_OR_WRITE,
  admins: READ_OR_WRITE,
  pending_invitation: READ_OR_WRITE,
  public: ["viewer"],
};

/** They stand with the thing in every list. Of colleagues there are only so many. */
const MOST_INVITED = 100;

/** What an access list becomes when somebody sends all of it anew that can be changed. */
export function withSentGrants(
  { store, clock }: ServiceContext,
  sender: Person,
  list: readonly Grant[],
  sent: readonly PermissionGrant[] = [],
  levels = LEVELS,
): Grant[] {
  const earlier = new Map(list.map((grant) => [granteeKey(grant), grant]));
  const next = new Map(list.filter(isFixed).map((grant) => [granteeKey(grant), grant]));
  for (const entry of sent) {
    const { permission_level = "viewer", send_invitation, ...grantee } = withAccount(store, entry);
    if (!levels[entry.grantee_type].includes(permission_level)) {
      throw new ServiceError(422, `"${permission_level}" isn't a level for "${entry.grantee_type}"`);
    }
    const key = granteeKey(grantee);
    const before = earlier.get(key);
    if (before && isFixed(before)) continue;
    // People ask for access themselves: others keep a request as it is, or leave it out.
    if (grantee.grantee_type === "request_access") {
      if (before) next.set(key, before);
      continue;
    }
    // An invitation takes nothing from somebody who is in already.
    if (entry.grantee_type === "pending_invitation" && grantee.grantee_type === "user" && next.has(key))
      continue;
    if (!before && !hasAsked(list, entry)) checkGrantee(store, sender, entry);
    const sentAt = send_invitation ? clock.iso() : before?.invitation_sent_at;
    next.set(key, { ...grantee, permission_level, source: "direct", invitation_sent_at: sentAt ?? null });
  }
  const grants = [...next.values()];
  const invited = countInvited(grants);
  if (invited > MOST_INVITED && invited > countInvited(list)) {
    throw new ServiceError(422, `No more than ${MOST_INVITED} people can be invited here by e-mail`);
  }
  return grants;
}

function countInvited(grants: readonly Grant[]): number {
  return grants.filter(({ grantee_type }) => grantee_type === "pending_invitation").length;
}

/** Somebody must be left who can let others in. */
export function checkHasOwner(store: Store, item: Shared): void {
  if (!hasOwner(store, item)) throw new ServiceError(422, "At least one person has to stay owner");
}

/** Whoever signs up finds what they were invited to. */
export function acceptInvitations(store: Store, person: Person): void {
  const isForPerson = ({ grantee_type, email }: Grant) =>
    grantee_type === "pending_invitation" && email?.toLowerCase() === person.email;
  for (const canvas of canvases(store).list()) {
    if (!canvas.grants.some(isForPerson)) continue;
    const grants = canvas.grants.map((grant) =>
      isForPerson(grant) ? ({ ...grant, ...userGrantee(person) } as const) : grant,
    );
    canvases(store).patch(canvas.id, { grants });
  }
}

/** Whoever has an account needs no invitation. */
function withAccount(store: Store, entry: PermissionGrant): PermissionGrant {
  const { grantee_type, email } = entry;
  if (grantee_type !== "pending_invitation") return entry;
  const [invited] = peopleAt(store, email?.toLowerCase() ?? "");
  return invited ? { ...entry, ...userGrantee(invited) } : entry;
}

function userGrantee({ id }: Person) {
  return { grantee_type: "user", grantee_user_id: id, email: null } as const;
}

/** The entry of whoever made the thing can't be changed. */
function isFixed({ source }: Grant): boolean {
  return source === "creator";
}

function granteeKey({ grantee_type, ...grantee }: PermissionGrant | Grant): string {
  const id = grantee.grantee_user_id ?? grantee.grantee_group_id ?? grantee.email?.toLowerCase();
  return JSON.stringify([grantee_type, id]);
}

function hasAsked(list: readonly Grant[], { grantee_type, grantee_user_id }: PermissionGrant): boolean {
  return (
    grantee_type === "user" &&
    list.some((grant) => grant.grantee_type === "request_access" && grant.grantee_user_id === grantee_user_id)
  );
}

/** Colleagues are picked by name, everyone else is invited by e-mail or has asked for access. */
function checkGrantee(store: Store, sender: Person, entry: PermissionGrant): void {
  if (!isKnownGrantee(store, sender, entry)) {
    throw new ServiceError(422, "This person or group can't be given access");
  }
}

/** Whether somebody may name this person or group: only those of their own organisation. */
export function isKnownGrantee(
  store: Store,
  sender: Person,
  entry: Omit<PermissionGrant, "permission_level">,
): boolean {
  const { grantee_type, grantee_user_id, grantee_group_id, email } = entry;
  const isOfOrganization = (record: Person | GroupRecord | undefined) =>
    record?.organization_id === sender.organization_id;
  return (
    (grantee_type !== "user" || isOfOrganization(people(store).get(grantee_user_id ?? ""))) &&
    (grantee_type !== "group" || isOfOrganization(groups(store).get(grantee_group_id ?? ""))) &&
    (grantee_type !== "pending_invitation" || Boolean(email))
  );
}

/*
 * Lets people share a connection of theirs with colleagues and groups, and lets the recipients add
 * what they were given. A share record holds two separate lists: the grantees, which its owner
 * edits, and the installed users, which change as people add or remove the share. Neither list is
 * derived from the other, so someone can stay installed after losing the grant. The record keeps a
 * policy too, limited to the shared connection's own system. Owners and recipients get different
 * answers built from the same record, with the connection looked up through sharedSource.
 */
import type {
  CanvasPermission,
  ConnectionShare,
  LabelledRestrictionPolicy,
  ReceivedConnectionShare,
  RestrictionPolicyBody,
  ShareGrantee,
} from "@/api/types";
import { createId } from "@/shared/identifiers";
import { isAvailable, logosOf } from "../connections/connection-answers";
import type { ConnectionSource } from "../connections/connection-source";
import { sharedSource } from "../connections/left-shares";
import { describeServer } from "../connections/mcp/describe-server";
import { refuseDisabled } from "../connections/refuse-disabled";
import { sharePolicy } from "../connections/share-policy";
import { mayOffer, shareAccess } from "../connections/tool-access";
import type { ServiceContext } from "../context";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import {
  type ConnectionShareRecord,
  isGranted,
  isNeeded,
  connectionShares as shares,
  sharesOfConnection,
  sharesOfOwner,
  sharesWith,
} from "../records/connection-shares";
import { connectorSetting } from "../records/connector-settings";
import { groupAnswer, groups } from "../records/groups";
import { mcpDescriptions } from "../records/mcp-descriptions";
import { type Person, people, userAnswer } from "../records/people";
import { labelledPolicy } from "../records/restrictions";
import { checkIsAdmin } from "../rights/admins";
import { isShareable, ownConnectionFor } from "../rights/connections";
import type { Store } from "../store/store";
import { operations } from "./operations";

const MOST_SHARES = 50;

export const connectionShares = operations({
  listConnectionShares({ user, query, store, service }) {
    const source = ownConnectionFor(store, user, query.connection_id);
    // The panel that opens next wants to know its tools.
    void describeServer(service, source);
    // The answer doesn't wait for describeServer, so tool titles may still be missing from the
    // policy labels on this call.
    return {
      data: {
        shares: sharesOfConnection(store, source.id).map((share) => shareAnswer(service, share)),
        restriction_system_key: source.systemKey,
      },
    };
  },

  listOwnedConnectionShares: ({ user, store, service }) => ({
    data: sharesOfOwner(store, user.id)
      .filter((share) => isNeeded(store, share))
      .map((share) => shareAnswer(service, share)),
  }),

  createConnectionShare({ user, body, store, service }) {
    const source = ownConnectionFor(store, user, body.connection_id);
    if (!isShareable(source)) throw forbidden("This connection can't be shared");
    refuseDisabled(store, user.organization_id, source.connector);
    // Counted before the new one is put: with 50 shares the next is refused, with 49 it goes
    // through.
    if (sharesOfConnection(store, source.id).length >= MOST_SHARES) {
      throw new ServiceError(409, `A connection can't have more than ${MOST_SHARES} shares`);
    }
    // withGrantees runs before put, so an unknown user or group throws and no share is stored. The
    // policy comes from the connection's system key; the request has no say in it here.
    const share = shares(store).put({
      id: createId("share"),
      organization_id: user.organization_id,
      owner_id: user.id,
      connection_id: source.id,
      label: null,
      grantees: withGrantees(store, user, [], body.grantees),
      installed_user_ids: [],
      policy: sharePolicy(source.systemKey),
      version: 1,
    });
    return { data: shareAnswer(service, share) };
  },

  updateConnectionShare({ user, path, body, store, service }) {
    const share = ownedShare(store, user, path.share_id);
    const source = sharedSource(store, share);
    // A share whose connection can't be found can't be changed, though its owner can still delete
    // it.
    if (!source) throw notFound("Connection");
    const added = body.add_grantees ?? [];
    // People can still be taken out of what the organisation has disabled.
    if (added.length > 0 || body.policy) refuseDisabled(store, user.organization_id, source.connector);
    // Removals are applied to the existing grantees and additions come after, so a grantee named
    // in both lists ends up in the share.
    const removed = new Set((body.remove_grantees ?? []).map(granteeKey));
    const kept = share.grantees.filter((grantee) => !removed.has(granteeKey(grantee)));
    // A label of nothing but spaces is stored as null, and one left out stays as it is. The
    // version goes up by one on each update, even if nothing else differs. installed_user_ids
    // isn't touched, so a removed grantee remains installed.
    const changed = shares(store).patch(share.id, {
      ...(body.label !== undefined && { label: body.label?.trim() || null }),
      grantees: withGrantees(store, user, kept, added),
      ...(body.policy && { policy: checkedPolicy(body.policy, source.systemKey) }),
      version: share.version + 1,
    });
    return { data: shareAnswer(service, changed ?? share) };
  },

  deleteConnectionShare({ user, path, store }) {
    shares(store).remove(ownedShare(store, user, path.share_id).id);
    return { data: null };
  },

  listReceivedConnectionShares({ user, path, store, service }) {
    const person = recipient(store, user, path.user_id);
    // What a bot receives can be read by anyone in its organisation; recipient has already turned
    // other organisations away.
    if (person.id !== user.id && person.type !== "bot") {
      throw forbidden("Only they can see what is shared with them");
    }
    return {
      data: sharesWith(store, person).flatMap((share) => receivedAnswer(service, person, share) ?? []),
    };
  },

  addReceivedConnectionShare({ user, path, store }) {
    const person = installer(store, user, path.user_id);
    const share = shares(store).get(path.share_id);
    // includes compares by identity, so this depends on sharesWith returning the very records that
    // get does, not copies.
    if (!share || !sharesWith(store, person).includes(share)) throw notFound("Shared connection");
    // Adding twice succeeds without a change, and skips the checks below.
    if (share.installed_user_ids.includes(person.id)) return { data: null };
    const source = sharedSource(store, share);
    if (!source || !isGranted(store, share, person)) throw forbidden("This is no longer shared");
    refuseDisabled(store, user.organization_id, source.connector);
    shares(store).patch(share.id, { installed_user_ids: [...share.installed_user_ids, person.id] });
    return { data: null };
  },

  removeReceivedConnectionShare({ user, path, store }) {
    const person = installer(store, user, path.user_id);
    const share = shares(store).get(path.share_id);
    // Its owner may have stopped sharing while somebody looked at it: it is gone, as they wish.
    if (!share?.installed_user_ids.includes(person.id)) return { data: null };
    // Just the installation goes; the grantees stay as they are, so somebody still granted can add
    // the share again.
    const installed_user_ids = share.installed_user_ids.filter((id) => id !== person.id);
    shares(store).patch(share.id, { installed_user_ids });
    return { data: null };
  },
});

function ownedShare(store: Store, user: Person, id: string): ConnectionShareRecord {
  const share = shares(store).get(id);
  // A share that doesn't exist gives the same 404 as somebody else's, because undefined also
  // differs from user.id.
  if (share?.owner_id !== user.id) throw notFound("Share");
  return share;
}

/** Somebody of the same organisation. */
function recipient(store: Store, user: Person, id: string): Person {
  const person = people(store).get(id);
  if (person?.organization_id !== user.organization_id) throw notFound("User");
  return person;
}

/** People add connections for themselves, and admins for bots. */
function installer(store: Store, user: Person, id: string): Person {
  const person = recipient(store, user, id);
  if (person.id === user.id) return person;
  if (person.type !== "bot") throw forbidden("People add shared connections themselves");
  checkIsAdmin(user, "change a bot's connections");
  return person;
}

function withGrantees(
  store: Store,
  user: Person,
  kept: readonly ShareGrantee[],
  added: readonly ShareGrantee[],
): ShareGrantee[] {
  // Keyed by type and id, so granting somebody twice leaves one entry, at the place of the first.
  const all = new Map(kept.map((grantee) => [granteeKey(grantee), grantee]));
  for (const grantee of added) {
    const { grantee_type, grantee_user_id, grantee_group_id } = grantee;
    // Granting yourself is passed over in silence. For anybody else, recipient throws when the
    // person isn't in the organisation.
    if (grantee_type === "user" && recipient(store, user, grantee_user_id ?? "").id === user.id) continue;
    if (grantee_type === "group") {
      const group = groups(store).get(grantee_group_id ?? "");
      if (group?.organization_id !== user.organization_id) throw notFound("Group");
    }
    // Rebuilt field by field so that an id which doesn't belong to the type isn't stored.
    all.set(granteeKey(grantee), {
      grantee_type,
      ...(grantee_type === "user" && { grantee_user_id }),
      ...(grantee_type === "group" && { grantee_group_id }),
    });
  }
  return [...all.values()];
}

function granteeKey({ grantee_type, grantee_user_id, grantee_group_id }: ShareGrantee): string {
  return `${grantee_type}:${grantee_user_id ?? grantee_group_id ?? ""}`;
}

function checkedPolicy(policy: RestrictionPolicyBody, systemKey: string): RestrictionPolicyBody {
  // Exactly one override is accepted, and it must name this connection's system: an empty list, a
  // second override or another system gives 422.
  const [system, ...more] = policy.system_overrides;
  if (policy.default_access !== "no_access" || system?.system !== systemKey || more.length > 0) {
    throw new ServiceError(422, "A share allows nothing but its own connection");
  }
  // The stored policy is built anew from the key and the one override; the sent object isn't kept.
  return sharePolicy(systemKey, system);
}

function shareAnswer(service: ServiceContext, share: ConnectionShareRecord): ConnectionShare {
  const { store } = service;
  // Without a source the owner still gets an answer, with the name "Connection" and no logo.
  const source = sharedSource(store, share);
  const person = (id: string) => {
    const found = people(store).get(id);
    return found ? userAnswer(service, found) : undefined;
  };
  return {
    id: share.id,
    connection_id: share.connection_id,
    name: source?.name ?? "Connection",
    label: share.label,
    logo_url: source?.connector ? logosOf(service, source.connector).logo_url : null,
    owner: person(share.owner_id) ?? { id: share.owner_id },
    grantees: [...share.grantees],
    permissions: share.grantees.map(
      ({ grantee_type, grantee_user_id, grantee_group_id }): CanvasPermission => {
        const group = groups(store).get(grantee_group_id ?? "");
        return {
          grantee_type,
          grantee_user: person(grantee_user_id ?? "") ?? null,
          grantee_group: group ? groupAnswer(service, group) : null,
          permission_level: "viewer",
          mutable: true,
          inherited: false,
        };
      },
    ),
    installed_users: share.installed_user_ids.flatMap((id) => person(id) ?? []),
    policy: labelledSharePolicy(service, share, source),
    version: share.version,
  };
}

function receivedAnswer(
  service: ServiceContext,
  person: Person,
  share: ConnectionShareRecord,
): ReceivedConnectionShare | undefined {
  const { store } = service;
  const source = sharedSource(store, share);
  const owner = people(store).get(share.owner_id);
  // Unlike shareAnswer there is no fallback here: the list of received shares simply drops this
  // one.
  if (!source || !owner) return undefined;
  const { connector, systemKey } = source;
  // A connection without a connector has no setting to consult and counts as enabled.
  const enabled = !connector || connectorSetting(store, share.organization_id, connector.key).is_enabled;
  // Kept apart because they can disagree: after the owner takes somebody out, installed stays true
  // while granted turns false, and installable is false on both counts.
  const granted = isGranted(store, share, person);
  const installed = share.installed_user_ids.includes(person.id);
  const access = shareAccess(store, share.organization_id, share.policy, systemKey);
  // No description yet gives null for tool_names, which differs from an empty list, where tools
  // are known but none may be offered.
  const tools = mcpDescriptions(store).get(source.id)?.tools;
  return {
    id: share.id,
    name: source.name,
    label: share.label,
    logo_url: connector ? logosOf(service, connector).logo_url : null,
    owner: userAnswer(service, owner),
    granted,
    installable: granted && enabled && !installed,
    installed,
    available: isAvailable(service, source),
    enabled,
    policy: labelledSharePolicy(service, share, source),
    restriction_system_key: systemKey,
    tool_names: tools ? tools.filter((tool) => mayOffer(access, tool)).map(({ name }) => name) : null,
  };
}

/** With the tools' names as their server gives them. */
function labelledSharePolicy(
  service: ServiceContext,
  { organization_id, policy }: ConnectionShareRecord,
  source: ConnectionSource | undefined,
): LabelledRestrictionPolicy {
  const tools = mcpDescriptions(service.store).get(source?.id ?? "")?.tools ?? [];
  const labelled = labelledPolicy(service, organization_id, policy);
  return {
    ...labelled,
    system_overrides: labelled.system_overrides?.map((system) => ({
      ...system,
      access: Array.isArray(system.access)
        ? system.access.map(({ type, label }) => {
            // A label that merely repeats the type is replaced by the server's title if there is
            // one, the annotation's first. With type and label both "read_boxes" and a title "Read
            // boxes", the title becomes the label.
            const tool = label === type ? tools.find(({ name }) => name === type) : undefined;
            return { type, label: tool?.annotations?.title ?? tool?.title ?? label };
          })
        : system.access,
    })),
  };
}

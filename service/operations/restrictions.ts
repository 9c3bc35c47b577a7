/*
 * Answers which systems and resources can be restricted and which policies hold, and changes those
 * of an organisation. What people choose from is keyed by id, since policies name resources by id,
 * and searched by label. Changing policies and reading somebody else's effective policy go through
 * checkIsAdmin; one's own can be read without it. Reading and updating the organisation's policies
 * share one function, so both give the same answer.
 */
import type { ResourceOption, RestrictionPolicyBody } from "@/api/types";
import { connectionSystems } from "../connections/connection-systems";
import type { ServiceContext } from "../context";
import { notFound } from "../contract/service-error";
import { type ChannelRecord, channels } from "../records/channels";
import { accountsOf } from "../records/connection-accounts";
import { CREATOR, DIRECT_MESSAGES } from "../records/creator-places";
import { effectivePolicy } from "../records/effective-restrictions";
import { secretsOf } from "../records/organization-secrets";
import { type Person, people } from "../records/people";
import { COVERING_CHANNELS, LISTED_RESOURCES, restrictionSchema } from "../records/restriction-systems";
import { defaultAgentPolicyOf, labelledPolicy, policyAnswer } from "../records/restrictions";
import { hasWords, searchWords } from "../records/search";
import { channelLabel } from "../records/slack-channels";
import { checkIsAdmin } from "../rights/admins";
import type { Store } from "../store/store";
import { changeOrganizationPolicies } from "./change-policy";
import { operations } from "./operations";

export const restrictions = operations({
  async getRestrictionSchema({ user, store, service }) {
    // The systems are taken out because their list is rebuilt below; the rest of the schema is
    // passed on as it is.
    const { systems, ...schema } = restrictionSchema(service.address);
    // Only the accounts of the person asking count for these systems. With accounts for "a" and
    // "b", system "c" is connected only if it is native to Korvel.
    const accounts = new Set(accountsOf(store, user.id).map(({ connector_key }) => connector_key));
    const known = systems.map((system) => ({
      ...system,
      connected: system.korvel_native === true || accounts.has(system.key),
    }));
    return { data: { ...schema, systems: [...known, ...(await connectionSystems(service, user))] } };
  },

  listRestrictionResources({ user, path, query, store }) {
    // Secrets aren't kept as channels, so they are answered before the table of channel types is
    // asked.
    if (path.system === "secrets" && path.resource_type === "secret") {
      return { data: secretOptions(store, user, query) };
    }
    // The table is keyed by pairs such as "slack/channel". A pair that it doesn't hold is answered
    // as not found, not with an empty list.
    const type = LISTED_RESOURCES[`${path.system}/${path.resource_type}`];
    if (!type) throw notFound("Resource type");
    const words = searchWords(query.query);
    const own = channels(store)
      .list()
      .filter((channel) => channel.organization_id === user.organization_id && channel.type === type)
      .map((channel) => channelOption(store, channel));
    // Options for whole kinds of channels come first, so they survive the cut below before single
    // channels do. They pass through the same search. Without query.first, slice keeps everything.
    const options = type === "slack_channel" ? [...COVERING_OPTIONS, ...own] : own;
    return { data: options.filter(({ label }) => hasWords(label, words)).slice(0, query.first) };
  },

  getOrganizationRestrictions: ({ user, service }) => ({ data: organizationRestrictions(service, user) }),

  updateOrganizationRestrictions({ user, body, service }) {
    // Must stay ahead of the change, so that a refused request leaves the policies as they were.
    checkIsAdmin(user, "change restrictions");
    changeOrganizationPolicies(service, user, body);
    return { data: organizationRestrictions(service, user) };
  },

  getUserEffectivePolicy({ user, path, store }) {
    const person = people(store).get(path.user_id);
    // An unknown id and a person of another organisation get the same answer, so nobody learns
    // which ids exist elsewhere. The 403 below can therefore only concern colleagues.
    if (person?.organization_id !== user.organization_id) throw notFound("User");
    if (person.id !== user.id) checkIsAdmin(user, "see other people's restrictions");
    return { data: effectivePolicy(store, person) };
  },
});

/**
 * Three policies go into one answer: the organisation's own, the one kept under the id from
 * defaultAgentPolicyOf, and a fixed preset that is the same for all organisations and only gets
 * its labels here.
 */
function organizationRestrictions(service: ServiceContext, user: Person) {
  const id = user.organization_id;
  return {
    policy: policyAnswer(service, id),
    default_agent_policy: policyAnswer(service, id, defaultAgentPolicyOf(id)),
    restricted_preset: labelledPolicy(service, id, RESTRICTED_PRESET),
  };
}

/**
 * "as const" keeps the access a literal, as the policy type doesn't take just any string. The
 * preset below calls this while the module loads, so it has to be defined first.
 */
const open = (resource_type: string, resource_id: string) =>
  ({ resource_type, resource_id, access: "full_access" }) as const;

/** Automations read, and write to nobody but the person who made them. */
const RESTRICTED_PRESET: RestrictionPolicyBody = {
  version: 1,
  default_access: "read_only",
  system_overrides: [
    {
      system: "slack",
      access: "read_only",
      resource_overrides: [open("channel", DIRECT_MESSAGES + CREATOR.id)],
    },
    { system: "email", access: "no_access", resource_overrides: [open("address", CREATOR.email)] },
  ],
};

/** Policies open secrets by their ids; their names tell no more than the variables do. */
function secretOptions(
  store: Store,
  user: Person,
  query: { query?: string; first?: number },
): ResourceOption[] {
  const words = searchWords(query.query);
  // Only id and name are taken from the record, so nothing else about a secret gets into the
  // options.
  return secretsOf(store, user.organization_id)
    .map(({ id, name }) => ({ key: id, label: name, icon: "IconKey" }))
    .filter(({ label }) => hasWords(label, words))
    .slice(0, query.first);
}

const COVERING_OPTIONS: readonly ResourceOption[] = COVERING_CHANNELS.map(({ id, label }) => ({
  key: id,
  label,
  icon: "IconHash",
}));

/**
 * The search runs over this label, so words of a workspace name in it are found, too. Only Slack
 * channels get a kind; for others, spreading false adds nothing.
 */
function channelOption(store: Store, channel: ChannelRecord): ResourceOption {
  const { id, name, url, type } = channel;
  return {
    key: id,
    label: channelLabel(store, channel),
    url,
    ...(type === "slack_channel" && { data: { kind: channelKind(name) } }),
  };
}

/** Customers read along in the support channel: there Korvel only reads. */
function channelKind(name: string): string {
  // The name alone decides: "support" is shared, "team-launch" private and "launch" public. Only
  // the exact name is shared, so "support-eu" would be public.
  if (name === "support") return "shared";
  return name.startsWith("team-") ? "private" : "public";
}

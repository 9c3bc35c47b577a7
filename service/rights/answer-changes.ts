/*
 * Tells an onlooker which answers have become old when records in the store change. A table pairs
 * collections with a test of who sees a record, the answers that show it and, for some, the fields
 * that matter. Subscribing puts one listener on the store for each row of the table. A change that
 * gets past a row's field check and reader test adds the row's answers to a set that all rows of
 * the onlooker share. The gatherer decides whether a change counts and when the set is handed over
 * and emptied.
 */
import { isDeepStrictEqual } from "node:util";
import type { paths } from "@/api/types";
import { apiTokens } from "../records/api-tokens";
import { apps, dataStoreBindings } from "../records/apps";
import { automationRuns } from "../records/automation-runs";
import { automations } from "../records/automations";
import { ownPreferences, sharedPreferences } from "../records/calendar-event-preferences";
import { calendarEvents } from "../records/calendar-events";
import { canvases } from "../records/canvases";
import { channels } from "../records/channels";
import { connectionAccounts } from "../records/connection-accounts";
import { connectionShares } from "../records/connection-shares";
import { connectorSettings } from "../records/connector-settings";
import { dataStores, dataTables } from "../records/data-stores";
import { feedItems } from "../records/feed-items";
import { folderResources } from "../records/folder-resources";
import { folders } from "../records/folders";
import { groups } from "../records/groups";
import { directories, joinInstructions, organizationDomains, ssoConnections } from "../records/identity";
import { invitations } from "../records/invitations";
import { linkedIdentities } from "../records/linked-identities";
import { mcpServers } from "../records/mcp-servers";
import { modelSwitches, orgModels } from "../records/models";
import { notificationChoices } from "../records/notification-choices";
import { orgConnections } from "../records/org-connections";
import { organizationSecrets } from "../records/organization-secrets";
import { organizations } from "../records/organizations";
import { type Person, people } from "../records/people";
import { pins } from "../records/pins";
import { publications } from "../records/publications";
import { restrictionPolicies } from "../records/restrictions";
import { savedCanvasListViews } from "../records/saved-canvas-list-views";
import { slackSelections } from "../records/slack-selections";
import { wikis } from "../records/wikis";
import type { Change, Store, StoredRecord } from "../store/store";
import { canOpen, type Shared } from "./levels";
import { endAll, gathered, type Onlooker } from "./onlooker";

/** What the service answers at a path of the contract. */
export type AnswerPath = keyof paths;

/**
 * Says whether a reader sees a record. The store is passed along for tests that must look up
 * something else first, such as the canvas behind an automation.
 */
type IsFor<T> = (record: T, reader: Person, store: Store) => boolean;

/**
 * Compares organisations alone, not roles or grants, so everyone in the organisation is told. What
 * they are told is the path of an answer, not the record.
 */
const ofOrganization = (record: { readonly organization_id: string }, reader: Person) =>
  record.organization_id === reader.organization_id;
/**
 * A null `user_id` matches no reader. Feed items without a user are therefore tested by
 * organisation instead.
 */
const own = (record: { readonly user_id: string | null }, reader: Person) => record.user_id === reader.id;
/** Kept under the organisation's id, or under one that begins with it. */
const underOrganization = ({ id }: StoredRecord, reader: Person) =>
  id.split("/", 1)[0] === reader.organization_id;
/**
 * An item that is undefined opens for nobody, so callers can pass the result of a lookup without
 * checking it.
 */
const opens = (store: Store, reader: Person, item: Shared | undefined) =>
  item !== undefined && canOpen(store, reader, item);
/**
 * Uses the canvas as the store holds it when the listener runs. If it is gone by then, nobody is
 * told through this test.
 */
const opensCanvas: IsFor<{ readonly canvas_id: string }> = ({ canvas_id }, reader, store) =>
  opens(store, reader, canvases(store).get(canvas_id));

/** Policies are kept under the id of the organisation, the group or the automation whose they are. */
const isPolicyFor: IsFor<StoredRecord> = (policy, reader, store) => {
  // The policy's owner is found by looking its id up in both collections; nothing in the policy
  // itself is asked for it.
  const group = groups(store).get(policy.id);
  const automation = automations(store).get(policy.id);
  // A group's policy concerns the whole organisation, whereas an automation's is told only to
  // those who can open its canvas.
  if (group) return ofOrganization(group, reader);
  // An id that is neither a group's nor an automation's is compared with the reader's
  // organisation. "org_northwind" has no slash, so the split leaves it whole.
  return automation ? opensCanvas(automation, reader, store) : underOrganization(policy, reader);
};

/**
 * Which answers show which records. Windows read such an answer again when somebody else, or the same person in another
 * window, has changed one of the records.
 */
const FOLLOWED = [
  followed(people, ({ id }, reader) => id === reader.id, ["/users/me"]),
  followed(
    people,
    ofOrganization,
    ["/users", "/users/by_ids", "/users/{user_id}", "/groups", "/groups/{group_id}/members", "/canvas/"],
    ["first_name", "last_name", "title", "description", "avatar_file_id", "email", "role", "status"],
  ),
  followed(groups, ofOrganization, ["/groups", "/groups/{group_id}", "/groups/{group_id}/members"]),
  followed(invitations, ofOrganization, ["/invitations"]),
  followed(organizations, underOrganization, ["/organization", "/users/me", "/organization/llm-models"]),
  followed(organizationDomains, ofOrganization, ["/organization/domains"]),
  followed(directories, ofOrganization, ["/organization/directories"]),
  followed(ssoConnections, ofOrganization, ["/organization/sso_connections"]),
  followed(joinInstructions, underOrganization, ["/organization/join_instructions"]),
  followed(organizationSecrets, ofOrganization, ["/organization/secrets"]),
  followed(apiTokens, ofOrganization, ["/api_tokens"]),
  followed(modelSwitches, ofOrganization, ["/organization/llm-models"]),
  followed(orgModels, ofOrganization, ["/organization/llm-models"]),
  followed(restrictionPolicies, isPolicyFor, [
    "/restrictions/organization",
    "/organization",
    "/groups/{group_id}",
    "/users/{user_id}/effective_restriction_policy",
    "/canvas/{canvas_id}/effective_restriction_policy",
  ]),

  followed(
    canvases,
    (canvas, reader, store) => opens(store, reader, canvas),
    [
      "/canvas/",
      "/canvas/{canvas_id}",
      "/users/me/pinned-items",
      "/wiki/landing",
      "/wiki/pages",
      "/skills/catalog",
    ],
    [
      "title",
      "icon",
      "icon_file_id",
      "folder_id",
      "canvas_type",
      "grants",
      "installed_by",
      "force_installed",
    ],
  ),
  // A closed folder shows to whoever can open something in it.
  followed(
    canvases,
    (canvas, reader, store) => opens(store, reader, canvas),
    ["/folders", "/folders/{folder_id}"],
    ["folder_id", "grants"],
  ),
  followed(
    folders,
    (folder, reader, store) => opens(store, reader, folder),
    ["/canvas/{canvas_id}"],
    ["name", "icon", "icon_file_id", "grants"],
  ),
  followed(
    folderResources,
    ({ folder_id }, reader, store) => opens(store, reader, folders(store).get(folder_id)),
    ["/folders/{folder_id}/resources"],
  ),
  followed(pins, own, ["/users/me/pinned-items"]),
  followed(savedCanvasListViews, own, [
    "/users/me/saved-canvas-list-views",
    "/users/me/saved-canvas-list-views/{saved_canvas_list_view_id}",
    "/users/me/pinned-items",
  ]),
  followed(wikis, ofOrganization, ["/wiki/landing", "/wiki/pages", "/wiki/installations"]),
  followed(feedItems, (item, reader) => (item.user_id ? own : ofOrganization)(item, reader), ["/feed"]),
  followed(notificationChoices, ({ id }, reader) => id === reader.id, [
    "/users/me/notification_subscriptions",
  ]),

  followed(automations, opensCanvas, ["/canvas/", "/canvas/{canvas_id}", "/bots/{bot_id}/automations"]),
  followed(
    automationRuns,
    ({ automation_id }, reader, store) => {
      // A run knows only its automation, so it takes two lookups to reach the canvas that decides
      // who sees it. If the automation is missing, nobody is told of the run.
      const automation = automations(store).get(automation_id);
      return automation !== undefined && opensCanvas(automation, reader, store);
    },
    ["/canvas/"],
  ),
  followed(publications, ofOrganization, [
    "/agent_templates/publication_summaries",
    "/agent_templates/publication_summaries/pending_count",
    "/agent_templates/publications/{publication_id}",
    "/agent_templates/reviewed_publications",
    "/canvas/{canvas_id}/agent_template_publications",
    "/canvas/{canvas_id}/agent_template_publications/source_status",
  ]),

  followed(connectionAccounts, own, [
    "/connections",
    "/connections/{slug}",
    "/connections/component/{provider_key}",
    "/users/{user_id}/connections",
    "/calendar/configured_calendars",
    "/calendar/events",
  ]),
  followed(connectionShares, ofOrganization, [
    "/connection_shares",
    "/connection_shares/owned",
    "/users/{user_id}/connection_shares",
    "/connections",
    "/connections/{slug}",
  ]),
  followed(connectorSettings, underOrganization, [
    "/organization/user_connections",
    "/connections",
    "/connections/{slug}",
  ]),
  followed(orgConnections, ofOrganization, [
    "/integrations/org_connections",
    "/integrations/org_connections/{integration_id}",
    "/event_triggers/schema",
  ]),
  followed(channels, ofOrganization, ["/blueprint_channels", "/integrations/slack/channels"]),
  followed(slackSelections, underOrganization, ["/integrations/slack/channels/selection"]),
  followed(mcpServers, ofOrganization, [
    "/mcp/servers",
    "/mcp/servers/{server_id}/details",
    "/connections",
    "/connections/{slug}",
  ]),
  followed(linkedIdentities, ofOrganization, ["/users/{user_id}/identities"]),

  followed(calendarEvents, own, ["/calendar/events"]),
  followed(ownPreferences, own, ["/calendar/events"]),
  followed(sharedPreferences, ofOrganization, ["/calendar/events"]),

  followed(apps, ofOrganization, ["/apps", "/apps/{app_id}", "/apps/{app_id}/permissions"]),
  followed(dataStores, ofOrganization, ["/data_stores/{store_id}", "/data_stores/app/{app_id}"]),
  followed(dataStoreBindings, ofOrganization, [
    "/data_stores/{store_id}/bindings",
    "/data_stores/app/{app_id}",
  ]),
  followed(dataTables, ofOrganization, [
    "/data_stores/{store_id}/tables",
    "/data_stores/{store_id}/tables/{table_id}/access",
  ]),
];

/** Tells somebody which of their answers are old by what others have done. Answers the function that ends it. */
export function onAnswerChange(
  store: Store,
  onlooker: Onlooker,
  tell: (answers: readonly AnswerPath[]) => void,
): () => void {
  // A set, because rows overlap: a canvas that moves to another folder matches two rows, and
  // "/canvas/" is named by several collections. Each answer is still told once per round.
  const old = new Set<AnswerPath>();
  const { gather, endGathering } = gathered(onlooker, () => {
    // Hands over a copy, since the set is emptied right afterwards and goes on to gather the next
    // round. Passing the set itself would leave a receiver that keeps it with nothing.
    tell([...old]);
    old.clear();
  });
  const gatherAnswers = (answers: readonly AnswerPath[]) => {
    // The rows know only the user's id. The window's id goes to `gathered` alone, so it is
    // `gather()` that can tell the onlooker's own window from others. When it says no, the set
    // stays as it is.
    if (gather()) for (const answer of answers) old.add(answer);
  };
  // The listeners stay on the store until the returned function is called, so whoever subscribes
  // must call it when the onlooker leaves.
  return endAll([endGathering, ...FOLLOWED.map((follow) => follow(store, onlooker.userId, gatherAnswers))]);
}

/**
 * Makes one row of the table. Nothing is listened to yet: the table is built once when the module
 * loads, and each onlooker later calls the returned function to add a listener of its own.
 */
function followed<T extends StoredRecord>(
  records: (store: Store) => { onChange(listener: (change: Change<T>) => void): () => void },
  isFor: IsFor<T>,
  answers: readonly AnswerPath[],
  /** What these show of a record; everything unless told otherwise. */
  fields?: readonly (keyof T)[],
) {
  // Compares by content, so a `grants` array that was written anew with equal entries counts as
  // unchanged. Without `fields` the result is false, and a put is passed on even if nothing in the
  // record differs. With them, a change to a person's "first_name" goes through, while a change to
  // an unlisted field alone does not.
  const isSame = (record: T, previous: T) =>
    fields?.every((field) => isDeepStrictEqual(record[field], previous[field])) ?? false;
  return (store: Store, readerId: string, tell: (answers: readonly AnswerPath[]) => void) =>
    records(store).onChange((change) => {
      // Any other kind of change leaves no current record, so only the previous one can show who
      // used to see it.
      const record = change.kind === "put" ? change.record : undefined;
      // A new record has no previous one and so is not skipped, whatever its fields hold.
      if (record && change.previous && isSame(record, change.previous)) return;
      // Looked up at each change and not once when subscribing, because the reader's own record
      // may have changed since. If it is gone, neither check below passes and nothing is told.
      const reader = people(store).get(readerId);
      const isShown = (each: T | undefined) => each && reader && isFor(each, reader, store);
      // Both states count. Whoever gains access sees only the new record, and whoever loses it saw
      // only the old one, yet both hold an answer that is now wrong. If Ben's only grant is taken
      // from a canvas, the new record fails for him but the previous one passes, so his list is
      // read again and the canvas goes.
      if (isShown(record) || isShown(change.previous)) tell(answers);
    });
}

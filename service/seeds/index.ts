/*
 * Runs the seeds of the program one after the other and remembers which have run. The topics table
 * maps a lasting key to a function, and seed walks through it in the order it is written, leaving
 * a marker record in the store behind each finished topic. On the next start the markers decide
 * what is skipped, so a store that is up to date gets nothing written. Order counts, because some
 * topics build on others: identity patches the organization that halden creates, and
 * linked-identities reads the people stored up to then.
 */
import type { ServiceContext } from "../context";
import { collection, type StoredRecord } from "../store/store";
import { seedApps } from "./apps/apps";
import { seedAttachedAutomations } from "./attached-automations";
import { seedAttachments } from "./attachments";
import { seedAudit } from "./audit";
import { seedAutomationRuns } from "./automation-runs";
import { seedAutomationStarts } from "./automation-starts";
import { seedAutomations } from "./automations";
import { seedBots } from "./bots";
import { seedCalendar } from "./calendar";
import { seedCanvasList } from "./canvas-list";
import { seedChannels } from "./channels";
import { seedCodingRuns } from "./coding-runs";
import { seedComments } from "./comments";
import { seedConnections } from "./connections";
import { seedConnectors } from "./connectors";
import { seedConversations } from "./conversations";
import { seedDocuments } from "./documents";
import { seedEmojiUse } from "./emoji-use";
import { seedEveryChange } from "./every-change/every-change";
import { seedExports } from "./exports";
import { seedFeed } from "./feed";
import { seedFilePlaces } from "./file-places";
import { seedFolderPages } from "./folder-pages";
import { seedFolders } from "./folders";
import { seedGroups, seedMoreGroups } from "./groups";
import { seedHalden } from "./halden";
import { seedHaldenCanvases } from "./halden-canvases";
import { seedIdentity } from "./identity";
import { seedInvitations } from "./invitations";
import { seedLibrary } from "./library";
import { seedLinkedIdentities } from "./linked-identities";
import { seedMarketplace } from "./marketplace";
import { seedMeetingNotes } from "./meeting-notes";
import { seedModels } from "./models";
import { seedNewcomers } from "./newcomers";
import { seedNorthwind } from "./northwind";
import { seedNotifications } from "./notifications";
import { seedOpeningDay } from "./opening-day/opening-day";
import { seedOrganizationTools } from "./organization-tools";
import { seedOutsideLists } from "./outside-lists";
import { seedPills } from "./pills";
import { seedPins } from "./pins";
import { seedPortraits } from "./portraits";
import { seedProposedChanges } from "./proposed-changes";
import { seedRecordings } from "./recordings";
import { seedRestrictions } from "./restrictions";
import { seedSampleFiles } from "./sample-files/sample-files";
import { seedSecrets } from "./secrets";
import { seedSharing } from "./sharing";
import { seedSidebars } from "./sidebars";
import { seedSkillCatalog } from "./skill-catalog";
import { seedSkillSources } from "./skill-sources";
import { seedSkills } from "./skills";
import { seedUsage } from "./usage";
import { seedVersions } from "./versions";
import { seedBetaPage } from "./wiki/beta-page";
import { seedWiki } from "./wiki/wiki";

/** Each topic is sown once: one added later also reaches data folders that exist already. */
const topics: Record<string, (service: ServiceContext) => void | Promise<void>> = {
  northwind: seedNorthwind,
  halden: seedHalden,
  library: seedLibrary,
  documents: seedDocuments,
  conversations: seedConversations,
  channels: seedChannels,
  portraits: seedPortraits,
  sidebars: seedSidebars,
  groups: seedGroups,
  "model-switches": seedModels,
  restrictions: seedRestrictions,
  "file-places": seedFilePlaces,
  "emoji-use": seedEmojiUse,
  attachments: seedAttachments,
  calendar: seedCalendar,
  comments: seedComments,
  sharing: seedSharing,
  versions: seedVersions,
  audit: seedAudit,
  usage: seedUsage,
  exports: seedExports,
  secrets: seedSecrets,
  "wiki-page": seedBetaPage,
  pills: seedPills,
  skills: seedSkills,
  notifications: seedNotifications,
  feed: seedFeed,
  folders: seedFolders,
  "halden-canvases": seedHaldenCanvases,
  automations: seedAutomations,
  "automation-starts": seedAutomationStarts,
  bots: seedBots,
  "canvas-list": seedCanvasList,
  "attached-automations": seedAttachedAutomations,
  "folder-pages": seedFolderPages,
  connections: seedConnections,
  connectors: seedConnectors,
  pins: seedPins,
  "outside-lists": seedOutsideLists,
  "proposed-changes": seedProposedChanges,
  "automation-runs": seedAutomationRuns,
  "every-change": seedEveryChange,
  "opening-day": seedOpeningDay,
  "more-groups": seedMoreGroups,
  invitations: seedInvitations,
  "linked-identities": seedLinkedIdentities,
  identity: seedIdentity,
  "organization-tools": seedOrganizationTools,
  "coding-runs": seedCodingRuns,
  wiki: seedWiki,
  "skill-sources": seedSkillSources,
  recordings: seedRecordings,
  "skill-catalog": seedSkillCatalog,
  marketplace: seedMarketplace,
  "meeting-notes": seedMeetingNotes,
  newcomers: seedNewcomers,
  "sample-files": seedSampleFiles,
  apps: seedApps,
};

/**
 * Holds one record per finished topic, with the topic's key as its id and nothing else. Renaming a
 * key in topics therefore makes its seed run again in stores that know it under the old name.
 */
const sown = collection<StoredRecord>("seeds");

/**
 * Topics run strictly in turn. If one fails, the error reaches the caller, the topics after it
 * don't run, and the ones before it keep their markers, so the next call picks up at the topic
 * that failed.
 */
export async function seed(service: ServiceContext): Promise<void> {
  // Object.entries gives string keys in the order they were written, which is what makes the table
  // an order of execution. A key that looks like a whole number, such as "7", would jump to the
  // front.
  for (const [topic, sow] of Object.entries(topics)) {
    // A marked topic is skipped even if its seed has changed since, so edits to old seeds show up
    // only in new stores. A store with "groups" marked but not "more-groups" passes over the first
    // and sows the second.
    if (sown(service.store).get(topic)) continue;
    // Some seeds are synchronous and some return a promise; await covers both and makes the next
    // topic wait for the records of this one.
    await sow(service);
    // Written only after the seed has finished. Set any earlier, the marker would make a topic
    // that failed halfway look done, and it would be skipped from then on. A seed may thus run a
    // second time after a failure, which is where fixed record ids help: the records are put under
    // the same ids again.
    sown(service.store).put({ id: topic });
  }
}

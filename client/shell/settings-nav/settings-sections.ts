/*
 * Holds the list of settings pages and works out which of them a user is offered.
 * buildSettingsSections writes down three groups in full, hangs warning counts on two of the
 * pages, and passes each group through offeredItems, which drops pages whose switch is off and
 * sorts the rest by label. The result is plain data without state, which the sidebar draws and the
 * command palette flattens.
 */
import type { IconName } from "@/client/kit/icons/registry";
import {
  describeReauthorizationWarnings,
  type ReauthorizationWarning,
} from "@/client/things/connection/reauthorization-warnings";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

/** One page that the settings navigation offers. */
export interface SettingsNavItem {
  readonly label: string;
  readonly icon: IconName;
  /** Below `/settings/`. */
  readonly url: string;
  /** Further words under which the searches find the page. */
  readonly searchKeywords?: readonly string[];
  /**
   * Absent when there is nothing to warn about; warningBadge never gives 0.
   */
  readonly badge?: number;
  readonly badgeTooltip?: string;
}

export interface SettingsSection {
  readonly section: string;
  readonly items: readonly SettingsNavItem[];
}

interface SettingsSectionsOptions {
  /**
   * Undefined becomes the title Account; an empty string is kept as it is.
   */
  readonly userEmail: string | undefined;
  readonly userIsAdmin: boolean;
  readonly features: FeaturesConfig["features"];
  readonly userConnectionReauthorizationWarnings?: readonly ReauthorizationWarning[];
  readonly orgConnectionReauthorizationWarnings?: readonly ReauthorizationWarning[];
}

interface ListedItem extends SettingsNavItem {
  /** The switch without which the page doesn't exist. */
  readonly feature?: string;
}

/** The settings pages in their groups. Everybody sees all groups; a page itself tells who may change what. */
export function buildSettingsSections({
  userEmail = "Account",
  userIsAdmin,
  features,
  userConnectionReauthorizationWarnings = [],
  orgConnectionReauthorizationWarnings = [],
}: SettingsSectionsOptions): SettingsSection[] {
  // The order written here has no effect, as offeredItems sorts by label.
  const account: ListedItem[] = [
    { label: "App Settings", icon: "IconMacbook", url: "account/app" },
    {
      label: "Connectors",
      icon: "IconPuzzlePiece",
      url: "account/connections",
      searchKeywords: ["mcp", "integrations", "apps"],
      ...warningBadge(userConnectionReauthorizationWarnings),
    },
    { label: "Notifications", icon: "IconBell2", url: "account/notifications" },
    { label: "Profile", icon: "IconPeopleCircle", url: "account/profile" },
  ];
  // For anybody but an admin the spread in Channels gets false, which adds no badge.
  const organization: ListedItem[] = [
    { label: "Bots", icon: "IconCuteRobot", url: "org/bots", feature: "agent_bots_ui" },
    {
      label: "Channels",
      icon: "IconHash",
      url: "org/channels",
      searchKeywords: ["integrations", "apps"],
      ...(userIsAdmin && warningBadge(orgConnectionReauthorizationWarnings)),
    },
    { label: "Details", icon: "IconBuilding", url: "org/details" },
    { label: "Groups", icon: "IconGroup2", url: "org/groups" },
    { label: "Import", icon: "IconArrowInbox", url: "org/meeting-imports" },
    { label: "Members", icon: "IconPeopleGroup2", url: "org/members" },
    { label: "Network", icon: "IconGlobus", url: "org/network" },
    { label: "Sandbox", icon: "IconCube", url: "org/computer" },
  ];
  // The url doesn't tell the group: Audit log is org/audit-log and Data exports is admin/exports,
  // yet both stand here. Changing a url also changes the words by which the command palette finds
  // the page.
  const administration: ListedItem[] = [
    { label: "Audit log", icon: "IconChecklist", url: "org/audit-log", feature: "audit_logging" },
    { label: "Data exports", icon: "IconShareArrowDown", url: "admin/exports" },
    { label: "Manage connectors", icon: "IconSliders", url: "admin/connections" },
    { label: "Models", icon: "IconAtom", url: "org/models", feature: "organization_llm_model_controls" },
    { label: "Restrictions", icon: "IconShield", url: "org/restrictions" },
    {
      label: "Secrets",
      icon: "IconKey",
      url: "org/secrets",
      searchKeywords: ["credentials", "environment variables", "env"],
      feature: "organization_secrets",
    },
    { label: "Security", icon: "IconLock", url: "org/security" },
    { label: "Usage", icon: "IconCoins", url: "org/usage", searchKeywords: ["credits", "billing", "costs"] },
  ];
  return [
    { section: userEmail, items: offeredItems(account, features) },
    { section: "Organization", items: offeredItems(organization, features) },
    { section: "Administration", items: offeredItems(administration, features) },
  ];
}

/**
 * A page without a switch stays; one with a switch needs exactly true, so a missing key hides it.
 * The name of the switch is taken off before the items leave. Sorting in place doesn't touch the
 * given list, as filter and map have made a new array.
 */
function offeredItems(items: readonly ListedItem[], features: FeaturesConfig["features"]): SettingsNavItem[] {
  return items
    .filter(({ feature }) => !feature || features[feature] === true)
    .map(({ feature, ...item }) => item)
    .sort((a, b) => a.label.localeCompare(b.label));
}

/**
 * Both fields come together or not at all: two warnings give badge 2 with its tooltip, and none
 * gives undefined, which adds nothing when spread.
 */
function warningBadge(warnings: readonly ReauthorizationWarning[]) {
  if (warnings.length === 0) return undefined;
  return { badge: warnings.length, badgeTooltip: describeReauthorizationWarnings(warnings) };
}

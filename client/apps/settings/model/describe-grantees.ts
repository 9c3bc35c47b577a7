/*
 * Turns a list of grants into one short phrase. The organization's entry is set apart first, the
 * rest is split into editors and viewers, and each group is reduced to distinct names with the
 * reader in front. Those names are then joined, and shortened if there are many. An entry for the
 * organization replaces the names wherever it already covers them.
 */
import type { CanvasPermission, User } from "@/api/types";
import { capitalize } from "@/client/core/format/words";
import { findOrganizationGrant } from "@/client/things/sharing/model/grants";

/** More names than this say less than a count. */
const MAX_NAMES = 3;
/**
 * Lower than the maximum, so the count never falls to a single other: four names become two names
 * "and 2 others".
 */
const NAMES_BEFORE_COUNT = 2;

/** Who has access, in one line: "You and Alice can edit, Bob can view". */
export function describeGrantees(
  permissions: readonly CanvasPermission[],
  userId: string | undefined,
  { levels = true }: { readonly levels?: boolean } = {},
): string {
  const organization = findOrganizationGrant(permissions);
  const others = permissions.filter(({ grantee_type }) => grantee_type !== "organization");
  // The organization's level is ignored here, so a caller to whom it matters has to filter the
  // list beforehand.
  if (!levels) return organization ? "Everyone" : namesAlone(grantNames(others, userId));

  // Any other level counts as editing, an owner's included.
  const isViewer = ({ permission_level }: CanvasPermission) => permission_level === "viewer";
  const editorEntries = others.filter((entry) => !isViewer(entry));
  const editorKeys = new Set(editorEntries.map(granteeKey));
  // Somebody with both kinds of entry is kept among the editors only, so Bob as viewer and editor
  // gives "Only Bob can edit".
  const viewerEntries = others.filter((entry) => isViewer(entry) && !editorKeys.has(granteeKey(entry)));
  const editors = grantNames(editorEntries, userId);
  const viewers = grantNames(viewerEntries, userId);

  if (organization && !isViewer(organization)) return "Everyone can edit";
  // Viewers are covered by "Everyone" and go unnamed; editors are still named because they can do
  // more.
  if (organization) {
    return editors.length > 0 ? `Everyone can view, ${joinNames(editors)} can edit` : "Everyone can view";
  }
  if (editors.length > 0 && viewers.length > 0) {
    return `${capitalize(joinNames(editors))} can edit, ${joinNames(viewers)} can view`;
  }
  if (editors.length > 0) return `${namesAlone(editors)} can edit`;
  return viewers.length > 0 ? `${namesAlone(viewers)} can view` : "No one";
}

/** Names that stand for all who have access. */
function namesAlone(names: readonly string[]): string {
  if (names.length === 0) return "No one";
  return names.length === 1 ? `Only ${names[0]}` : capitalize(joinNames(names));
}

/** One name for each grantee, whoever reads it first. */
function grantNames(entries: readonly CanvasPermission[], userId: string | undefined): string[] {
  // Entries with the same key collapse into one, so nobody is named or counted twice.
  const byGrantee = new Map(entries.map((entry) => [granteeKey(entry), entry]));
  const isReader = ({ grantee_user }: CanvasPermission) =>
    userId !== undefined && grantee_user?.id === userId;
  const grantees = [...byGrantee.values()];
  // The reader comes first wherever the entry stood in the list. An entry without a name becomes
  // an empty array, which flatMap drops, so it doesn't add to the count of others either.
  return [
    ...grantees.filter(isReader).map(() => "you"),
    ...grantees.filter((entry) => !isReader(entry)).flatMap((entry) => granteeName(entry) || []),
  ];
}

function granteeKey({ grantee_type, grantee_user, grantee_group }: CanvasPermission): string {
  // The type in front keeps a user and a group with the same id apart. Admins have no id, so their
  // entries share one key.
  return `${grantee_type}:${grantee_user?.id ?? grantee_group?.id ?? ""}`;
}

function granteeName({ grantee_type, grantee_user, grantee_group }: CanvasPermission): string {
  if (grantee_type === "user" && grantee_user) return shortName(grantee_user);
  if (grantee_type === "group") return grantee_group?.name ?? "";
  return grantee_type === "admins" ? "admins" : "";
}

function shortName({ first_name, full_name, email }: User): string {
  // Empty texts are passed over as well as missing ones, which ?? wouldn't do.
  return first_name || full_name || email || "";
}

function joinNames(names: readonly string[]): string {
  const shown =
    names.length > MAX_NAMES
      ? [...names.slice(0, NAMES_BEFORE_COUNT), `${names.length - NAMES_BEFORE_COUNT} others`]
      : names;
  // An empty list gives an empty text, and a single name comes back unchanged, without "and".
  const last = shown.at(-1) ?? "";
  return shown.length > 1 ? `${shown.slice(0, -1).join(", ")} and ${last}` : last;
}

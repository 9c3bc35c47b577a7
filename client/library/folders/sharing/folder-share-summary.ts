import type { CanvasPermission, Folder, PermissionLevel } from "@/api/types";
import { countOf } from "@/client/core/format/words";

export interface FolderShareSummary {
  readonly isSharedWithOrg: boolean;
  /** People beside the one who made the folder. */
  readonly userCount: number;
  /** Whether anybody else gets in: by themselves, in a group or as an admin. */
  readonly isShared: boolean;
  readonly orgPermissionLevel: PermissionLevel | undefined;
  readonly canEdit: boolean;
  /** Only owners decide who gets in and delete the folder. */
  readonly isOwner: boolean;
  /** One sentence that tells who has access. */
  readonly summary: string;
}

/** @param level What the person may do. Groups give it too, and only the service knows who is in which. */
export function folderShareSummary(
  permissions: readonly CanvasPermission[],
  userId: string | undefined,
  organizationName: string,
  level?: Folder["current_permission_level"],
): FolderShareSummary {
  const organization = permissions.find(({ grantee_type }) => grantee_type === "organization");
  const people = permissions.filter(({ grantee_type }) => grantee_type === "user");
  const own = people.filter(({ grantee_user }) => grantee_user?.id === userId);
  const groups = permissions.filter(({ grantee_type }) => grantee_type === "group");
  const admins = permissions.filter(({ grantee_type }) => grantee_type === "admins");
  const others = [...people.filter((entry) => !own.includes(entry)), ...groups, ...admins];
  const canEdit = level
    ? edits({ permission_level: level })
    : own.some(edits) || (organization !== undefined && edits(organization));

  const summarize = () => {
    if (organization) {
      return `Everyone in ${organizationName} can ${edits(organization) ? "access and edit" : "view"}.`;
    }
    if (others.length === 0) return canEdit ? "Only you can access and edit." : "Only you can view.";
    const can = others.every(edits) ? "access and edit" : others.some(edits) ? "view or edit" : "view";
    return `You, ${describe(others)} can ${can}.`;
  };
  return {
    isSharedWithOrg: organization !== undefined,
    userCount: people.length - 1,
    isShared: organization !== undefined || others.length > 0,
    orgPermissionLevel: organization?.permission_level,
    canEdit,
    isOwner: level ? level === "owner" : own.some(({ permission_level }) => permission_level === "owner"),
    summary: summarize(),
  };
}

/** "and 2 people", "1 person and 1 group". A person may be there twice: by themselves and through the folder above. */
function describe(entries: readonly CanvasPermission[]): string {
  const people = new Set(entries.flatMap(({ grantee_user }) => grantee_user?.id ?? [])).size;
  const groups = new Set(entries.flatMap(({ grantee_group }) => grantee_group?.id ?? [])).size;
  const parts = [
    people > 0 && `${people} ${people === 1 ? "person" : "people"}`,
    groups > 0 && countOf(groups, "group"),
    entries.some(({ grantee_type }) => grantee_type === "admins") && "admins",
  ].filter((part) => part !== false);
  return `${parts.slice(0, -1).join(", ")} and ${parts.at(-1)}`.trimStart();
}

function edits({ permission_level }: Pick<CanvasPermission, "permission_level">): boolean {
  return permission_level === "owner" || permission_level === "editor";
}

import type { CanvasPermission, PermissionLevel } from "@/api/types";

export interface FolderShareSummary {
  readonly isSharedWithOrg: boolean;
  /** People beside the one who made the folder. */
  readonly userCount: number;
  readonly orgPermissionLevel: PermissionLevel | undefined;
  readonly canEdit: boolean;
  /** Only owners decide who gets in and delete the folder. */
  readonly isOwner: boolean;
  /** One sentence that tells who has access. */
  readonly summary: string;
}

export function folderShareSummary(
  permissions: readonly CanvasPermission[],
  userId: string | undefined,
  organizationName: string,
): FolderShareSummary {
  const organization = permissions.find(({ grantee_type }) => grantee_type === "organization");
  const people = permissions.filter(({ grantee_type }) => grantee_type === "user");
  const own = people.filter(({ grantee_user }) => grantee_user?.id === userId);
  const others = people.filter((entry) => !own.includes(entry));
  const userCount = people.length - 1;
  const canEdit = own.some(edits) || (organization !== undefined && edits(organization));

  const summarize = () => {
    if (organization) {
      return `Everyone in ${organizationName} can ${edits(organization) ? "access and edit" : "view"}.`;
    }
    if (userCount > 0) {
      const can = others.every(edits) ? "access and edit" : others.some(edits) ? "view or edit" : "view";
      return `You, and ${userCount} ${userCount === 1 ? "person" : "people"} can ${can}.`;
    }
    return canEdit ? "Only you can access and edit." : "Only you can view.";
  };
  return {
    isSharedWithOrg: organization !== undefined,
    userCount,
    orgPermissionLevel: organization?.permission_level,
    canEdit,
    isOwner: own.some(({ permission_level }) => permission_level === "owner"),
    summary: summarize(),
  };
}

function edits({ permission_level }: CanvasPermission): boolean {
  return permission_level === "owner" || permission_level === "editor";
}

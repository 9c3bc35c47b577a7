import type { CanvasPermission, CurrentUser, Folder } from "@/api/types";

const LEVELS = ["viewer", "editor", "owner"] as const;
export type FolderLevel = (typeof LEVELS)[number];

/** How much the user may do with a folder: the most that any of its entries allows. */
export function folderLevel(folder: Folder, user: CurrentUser | null): FolderLevel {
  const reached = (folder.permissions ?? []).filter((entry) => reaches(entry, user));
  const highest = Math.max(0, ...reached.map((entry) => LEVELS.indexOf(entry.permission_level ?? "viewer")));
  return LEVELS[highest] ?? "viewer";
}

function reaches(entry: CanvasPermission, user: CurrentUser | null): boolean {
  if (!user) return false;
  if (entry.grantee_type === "user") return entry.grantee_user?.id === user.id;
  if (entry.grantee_type === "admins") return user.role === "admin";
  return entry.grantee_type === "organization";
}

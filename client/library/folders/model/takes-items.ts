import type { Folder } from "@/api/types";

/** Whether something may be put into a folder: who only reads it can't. */
export function takesItems({ current_permission_level }: Partial<Folder>): boolean {
  return current_permission_level !== "viewer";
}

import type { OrganizationDirectory } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";

const NONE: readonly OrganizationDirectory[] = [];

/** The directories that keep members and groups in step. Without one there is nothing to decide about that. */
export function useOrganizationDirectories(
  options: { readonly enabled?: boolean; readonly staleTime?: number } = {},
) {
  const { data } = useApiQuery("get", "/organization/directories", {}, options);
  const directories = data?.data ?? NONE;
  return { directories, hasDirectories: directories.length > 0 };
}

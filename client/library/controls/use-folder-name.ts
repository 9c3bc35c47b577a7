import { useQuery } from "@tanstack/react-query";
import { entityLabels } from "@/client/core/format/nouns";
import { allFoldersQueryOptions, folderQueryOptions } from "@/client/core/queries/folders";

/** What a chosen folder is called. A search also finds folders beyond the list of all. */
export function useFolderName(folderId: string | null): string {
  const { data: all } = useQuery(allFoldersQueryOptions);
  const listed = all?.data.find(({ id }) => id === folderId);
  const isFurther = folderId !== null && all !== undefined && !listed;
  const { data: further } = useQuery({ ...folderQueryOptions(folderId ?? ""), enabled: isFurther });
  return (listed ?? (isFurther ? further?.data : undefined))?.name || entityLabels.folder;
}

import { queryOptions } from "@tanstack/react-query";
import type { FileRecord } from "@/api/types";
import { getFileViewUrl } from "./stored-files";

/** What is stored under an id never changes; it is only dropped when nobody has looked at it for a while. */
const NEVER_OLD = { staleTime: Number.POSITIVE_INFINITY, refetchOnWindowFocus: false } as const;

/** A file's text. Of a longer one the first part, if a limit is given. */
export function fileTextQueryOptions({ id, size }: Pick<FileRecord, "id" | "size">, limitBytes?: number) {
  return queryOptions({
    queryKey: ["file-text", id, limitBytes ?? null],
    queryFn: async ({ signal }) => {
      if (size === 0) return "";
      const headers = limitBytes ? { range: `bytes=0-${limitBytes - 1}` } : undefined;
      const response = await fetch(await getFileViewUrl(id, signal), { signal, headers });
      if (!response.ok) throw new Error("Failed to load the file");
      // A letter that the limit has cut in two is left out.
      return new TextDecoder().decode(await response.arrayBuffer(), { stream: limitBytes !== undefined });
    },
    ...NEVER_OLD,
  });
}

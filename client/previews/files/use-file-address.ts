import { useQuery } from "@tanstack/react-query";
import type { FileRecord } from "@/api/types";
import { HOUR_MS } from "@/shared/durations";
import { getFileViewUrl } from "./stored-files";

/** Addresses of files end after a day. */
const ADDRESS_FRESH_MS = 12 * HOUR_MS;

/** The address from which a view of the page loads a file: the record's own, until that could have ended. */
export function useFileAddress(file: Pick<FileRecord, "id" | "signed_url">) {
  return useQuery({
    queryKey: ["file-address", file.id],
    queryFn: ({ signal }) => getFileViewUrl(file.id, signal),
    initialData: file.signed_url ?? undefined,
    staleTime: ADDRESS_FRESH_MS,
  });
}

import { queryOptions } from "@tanstack/react-query";
import { fetchFileContent } from "@/client/previews/files/stored-files";
import { MINUTE_MS } from "@/shared/durations";
import { pdfLibrary } from "./pdf-library";
import { preparePdfWorker } from "./pdf-worker";

/** Large files don't stay in memory for long once nobody looks at them. */
const KEPT_MS = MINUTE_MS;

export function pdfBytesQueryOptions(fileId: string) {
  return queryOptions({
    queryKey: ["pdf-bytes", fileId],
    queryFn: async ({ signal }) => {
      // What reads them comes meanwhile. The viewer tells of a failure.
      preparePdfWorker();
      pdfLibrary.load().catch(() => {});
      const response = await fetchFileContent(fileId, signal);
      if (!response.ok) throw new Error("Failed to load the file");
      return response.arrayBuffer();
    },
    // What is stored under an id never changes.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: KEPT_MS,
  });
}

import { useQuery } from "@tanstack/react-query";
import { fetchFileContent } from "@/client/previews/files/stored-files";
import { readPresentation } from "@/client/previews/presentation/package/read-presentation";
import { MINUTE_MS } from "@/shared/durations";

/** Its pictures take much memory: they don't stay for long once nobody looks at them. */
const KEPT_MS = MINUTE_MS;

/** The slides of a stored file. */
export function usePresentationDeck(fileId: string) {
  const { data, isPending, isError, isFetching, refetch } = useQuery({
    queryKey: ["presentation-deck", fileId],
    queryFn: async ({ signal }) => {
      const response = await fetchFileContent(fileId, signal);
      if (!response.ok) throw new Error("Failed to load the file");
      return readPresentation(new Uint8Array(await response.arrayBuffer()));
    },
    // What is stored under an id never changes.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: KEPT_MS,
    structuralSharing: false,
  });
  return { deck: data, isLoading: isPending, isError, isFetching, refetch };
}

import { useApiQuery } from "@/client/core/api/queries";

/** What a wiki's first page shows; without a key that of the default wiki. */
export function useWikiLanding(wikiKey: string | undefined) {
  return useApiQuery("get", "/wiki/landing", { params: { query: { wiki: wikiKey } } });
}

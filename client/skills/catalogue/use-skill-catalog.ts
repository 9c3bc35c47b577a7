import { useApiQuery } from "@/client/core/api/queries";

const CATALOG_STALE_MS = 300_000;

/** The skills that Korvel recommends, in their collections. */
export function useSkillCatalog() {
  return useApiQuery("get", "/skills/catalog", {}, { staleTime: CATALOG_STALE_MS });
}

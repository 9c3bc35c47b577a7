import { useApiQuery } from "@/client/core/api/queries";

const BUILTIN_STALE_MS = 300_000;

/** The skills that come with Korvel. */
export function useBuiltinSkills({ enabled = true }: { readonly enabled?: boolean } = {}) {
  return useApiQuery("get", "/skills/builtin", {}, { enabled, staleTime: BUILTIN_STALE_MS });
}

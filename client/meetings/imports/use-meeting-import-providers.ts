import { useApiQuery } from "@/client/core/api/queries";

/** The services that meetings can be imported from, in the order in which they are shown. */
export function useMeetingImportProviders() {
  const list = useApiQuery("get", "/meeting_imports/providers");
  return { ...list, providers: list.data?.data };
}

import type { QueryClient } from "@tanstack/react-query";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { invalidatePublicationQueries } from "@/client/things/publication/invalidate-publication-queries";

/** Reads again whatever a decision changes: what shows publications anywhere, and what admins see of them. */
export async function invalidateReviewQueries(queryClient: QueryClient): Promise<void> {
  const keys = [
    apiQueryKey("get", "/agent_templates/reviewed_publications"),
    apiQueryKey("get", "/agent_templates/publications/{publication_id}"),
  ];
  await Promise.all([
    invalidatePublicationQueries(queryClient),
    ...keys.map((queryKey) => queryClient.invalidateQueries({ queryKey })),
  ]);
}

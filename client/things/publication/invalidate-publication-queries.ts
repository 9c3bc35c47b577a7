import type { QueryClient } from "@tanstack/react-query";
import { apiQueryKey } from "@/client/core/api/query-keys";

/**
 * Reads again whatever shows how far automations are in the Marketplace, after each change there: publications and
 * their counts, canvases by themselves, in lists and pinned. Settles once what is in view is there.
 */
export async function invalidatePublicationQueries(queryClient: QueryClient): Promise<void> {
  const keys = [
    apiQueryKey("get", "/canvas/{canvas_id}/agent_template_publications"),
    apiQueryKey("get", "/canvas/{canvas_id}/agent_template_publications/source_status"),
    apiQueryKey("get", "/canvas/{canvas_id}/agent_template_publications/source_changes"),
    apiQueryKey("get", "/agent_templates/publication_summaries"),
    apiQueryKey("get", "/agent_templates/publication_summaries/pending_count"),
    apiQueryKey("get", "/canvas/{canvas_id}"),
    apiQueryKey("get", "/canvas/"),
    apiQueryKey("get", "/users/me/pinned-items"),
  ];
  await Promise.all(keys.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
}

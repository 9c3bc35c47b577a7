import type { QueryClient } from "@tanstack/react-query";
import { apiQueryOptions } from "@/client/core/api/queries";
import { USER_KEY } from "@/client/core/storage/keys";
import { feedQueryOptions } from "./feed/feed-queries";

/**
 * Asks for what stands below the composer while the page's code is on its way: whatever comes later moves the field in
 * which somebody is writing.
 */
export function prepareHome(cache: QueryClient, features: Readonly<Record<string, boolean>>): void {
  // Nobody else has a home page.
  if (!localStorage.getItem(USER_KEY)) return;
  if (features.onboarding_home_card) void cache.prefetchQuery(apiQueryOptions("get", "/onboarding/status"));
  if (features.home_feed) void cache.prefetchInfiniteQuery(feedQueryOptions(undefined));
  // Shown where the feed is empty, which is known too late to ask then.
  void cache.prefetchQuery(apiQueryOptions("get", "/suggested_prompts"));
}

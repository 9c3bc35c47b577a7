import type { QueryClient } from "@tanstack/react-query";
import { apiQueryOptions } from "@/client/core/api/queries";
import { USER_KEY } from "@/client/core/storage/keys";
import { feedQueryOptions } from "./feed/feed-queries";

/** The page's code mostly comes a moment before these answers. Nobody notices that it waits for them as long as this. */
const LONGEST_WAIT_MS = 150;

let answers: Promise<unknown> = Promise.resolve();

/**
 * Asks for what stands below the composer while the page's code is on its way: whatever comes later moves the field in
 * which somebody is writing.
 */
export function prepareHome(cache: QueryClient, features: Readonly<Record<string, boolean>>): void {
  // Nobody else has a home page.
  if (!localStorage.getItem(USER_KEY)) return;
  answers = Promise.all([
    features.onboarding_home_card && cache.prefetchQuery(apiQueryOptions("get", "/onboarding/status")),
    features.home_feed && cache.prefetchInfiniteQuery(feedQueryOptions(undefined)),
    // Shown where the feed is empty, which is known too late to ask then.
    cache.prefetchQuery(apiQueryOptions("get", "/suggested_prompts")),
  ]);
}

export async function loadHomePage() {
  const page = await import("./home-page");
  await Promise.race([answers, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
  return page;
}

import { useSearch } from "@tanstack/react-router";
import type { App } from "@/api/types";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";

export type AppOwnership = "owned" | "shared";

/** The address of the apps page. Without an ownership it lists the user's own. */
export interface AppsSearch {
  ownership?: "shared";
  query?: string;
}

/** What the address says, and what changes it. */
export function useAppsSearch() {
  const search: AppsSearch = useSearch({ strict: false });
  const ownership: AppOwnership = search.ownership ?? "owned";
  const change = useChangeSearch<AppsSearch>();
  return {
    ownership,
    query: search.query ?? "",
    showOwnership: (next: AppOwnership) => change({ ownership: next === "shared" ? next : undefined }),
    searchFor: (text: string) => change({ query: text || undefined }),
  };
}

/** The apps whose name contains the text, in the given order. */
export function matchingApps(apps: readonly App[], query: string): readonly App[] {
  const text = query.trim().toLowerCase();
  return text ? apps.filter(({ name }) => name.toLowerCase().includes(text)) : apps;
}

import { useNavigate, useSearch } from "@tanstack/react-router";
import type { App } from "@/api/types";

export type AppOwnership = "owned" | "shared";

/** The address of the apps page. Without an ownership it lists the user's own. */
export interface AppsSearch {
  ownership?: "shared";
  query?: string;
}

/** What the address says. It changes in place: the way back leads out of the list. */
export function useAppsSearch() {
  const navigate = useNavigate();
  const search: AppsSearch = useSearch({ strict: false });
  const ownership: AppOwnership = search.ownership ?? "owned";
  // Two controls may change the address before it is drawn again.
  const change = (changes: AppsSearch) =>
    void navigate({
      to: ".",
      search: ((current: AppsSearch) => ({ ...current, ...changes })) as never,
      replace: true,
    });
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

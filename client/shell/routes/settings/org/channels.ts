/*
 * Registers the organization's channels page, rendered by LegacyChannelsRoute and marked with a
 * customizeGate in its static data. The address /settings/org/connections redirects to this path,
 * so both must change together.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateChannelsSearch } from "@/client/shell/routes/search/validate-channels-search";

export const orgChannelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/channels",
  validateSearch: validateChannelsSearch,
  staticData: {
    customizeGate: { section: "channels", place: "legacy" },
  },
  component: lazyPage(
    () => import("@/client/connections/channels/pages/channels-places"),
    "LegacyChannelsRoute",
  ),
});

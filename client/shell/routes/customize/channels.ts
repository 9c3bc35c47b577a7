import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateChannelsSearch } from "@/client/shell/routes/search/validate-channels-search";

export const customizeChannelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/channels/",
  validateSearch: validateChannelsSearch,
  // Where the legacy page names a channel in its search, this one has an address of its own.
  beforeLoad: ({ search: { channel } }) => {
    if (channel) throw redirect({ to: "/customize/channels/$key", params: { key: channel }, replace: true });
  },
  staticData: {
    customizeGate: { section: "channels", place: "customize" },
  },
  component: lazyPage(
    () => import("@/client/connections/channels/pages/channels-places"),
    "CustomizeChannelsRoute",
  ),
});

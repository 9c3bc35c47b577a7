import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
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
    placeholder: "Channels",
    customizeGate: { section: "channels", place: "customize" },
  },
  component: PlaceholderPage,
});

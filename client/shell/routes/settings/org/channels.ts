import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { validateChannelsSearch } from "@/client/shell/routes/search/validate-channels-search";

export const orgChannelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/channels",
  validateSearch: validateChannelsSearch,
  staticData: {
    placeholder: "Channels",
    customizeGate: { section: "channels", place: "legacy" },
  },
  component: PlaceholderPage,
});

import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const customizeChannelRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/channels/$key",
  staticData: {
    placeholder: "Channel",
    customizeGate: {
      section: "channels",
      place: "customize",
      legacySearch: ({ key = "" }) => ({ channel: key }),
    },
  },
  component: PlaceholderPage,
});

/*
 * Serves one channel's page inside the signed-in layout, with static data for the customize gate.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const customizeChannelRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/channels/$key",
  staticData: {
    customizeGate: {
      section: "channels",
      place: "customize",
      // Turns the path's key into a search: key "abc" gives `{ channel: "abc" }`.
      legacySearch: ({ key = "" }) => ({ channel: key }),
    },
  },
  component: lazyPage(() => import("@/client/connections/channels/pages/channel-page"), "ChannelPage"),
});

/*
 * Registers the Slack channels page, whose topbar depends on the user in the router context while
 * the sidebar is hidden in every case.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

/**
 * A null user counts as not onboarded, so the topbar is hidden then too.
 */
export const slackChannelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/slack-channels",
  staticData: {
    shouldHideSidebar: true,
    // Admins also come here later, from their tabs.
    shouldHideTopbar: ({ user }) => !user?.onboarding_completed_at,
  },
  component: lazyPage(
    () => import("@/client/home/onboarding/slack-channels/slack-channels-route"),
    "SlackChannelsRoute",
  ),
});

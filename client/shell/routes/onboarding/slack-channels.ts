import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const slackChannelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/slack-channels",
  staticData: { placeholder: "Slack channels", shouldHideSidebar: true },
  component: PlaceholderPage,
});

import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgChannelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/channels",
  staticData: { placeholder: "Channels" },
  component: PlaceholderPage,
});

import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const chatPlatformRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/chat-platform",
  staticData: { placeholder: "Where your team chats", shouldHideSidebar: true },
  component: PlaceholderPage,
});

import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const chatPlatformRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/chat-platform",
  validateSearch: ({ skipAutoAdvance }: RawSearch) => checked({ skipAutoAdvance: isOn(skipAutoAdvance) }),
  staticData: { placeholder: "Where your team chats", shouldHideSidebar: true },
  component: PlaceholderPage,
});

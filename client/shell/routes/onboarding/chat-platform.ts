/*
 * Serves the chat platform step of onboarding. Sidebar and topbar are hidden whoever comes, while
 * the layout around it hides them only from newcomers.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const chatPlatformRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/chat-platform",
  // Only this one parameter is picked from the raw search, read as a switch.
  validateSearch: ({ skipAutoAdvance }: RawSearch) => checked({ skipAutoAdvance: isOn(skipAutoAdvance) }),
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(
    () => import("@/client/home/onboarding/chat-platform/chat-platform-step"),
    "ChatPlatformStep",
  ),
});

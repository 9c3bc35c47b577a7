import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, filledText, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const orgBotsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/bots",
  validateSearch: ({ editBotId }: RawSearch) => checked({ editBotId: filledText(editBotId) }),
  component: lazyPage(() => import("@/client/bots/bots-settings-page"), "BotsSettingsPage"),
});

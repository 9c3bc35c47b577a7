/*
 * Registers the bots settings page under the authenticated route, with its page code behind a
 * dynamic import.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, type RawSearch } from "@/client/shell/routes/search/search-rules";
import { filledText } from "@/shared/plain-values";

export const orgBotsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/bots",
  // Only editBotId is picked out of the raw search, so the validated result has that one key.
  validateSearch: ({ editBotId }: RawSearch) => checked({ editBotId: filledText(editBotId) }),
  component: lazyPage(() => import("@/client/bots/bots-settings-page"), "BotsSettingsPage"),
});

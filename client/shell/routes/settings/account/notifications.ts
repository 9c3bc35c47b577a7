/*
 * Registers the notification settings page under the authenticated route, with its page code
 * behind a dynamic import.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked } from "@/client/shell/routes/search/search-rules";
import { filledText } from "@/shared/plain-values";

export const notificationSettingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/notifications",
  // Short enough to stand inline: the validated search has one key, notification.
  validateSearch: (search) => checked({ notification: filledText(search.notification) }),
  component: lazyPage(
    () => import("@/client/settings/notifications/notification-settings-page"),
    "NotificationSettingsPage",
  ),
});

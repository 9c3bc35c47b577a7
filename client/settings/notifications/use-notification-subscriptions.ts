import { useApiQuery } from "@/client/core/api/queries";

/** What the person is told, and where. The settings page and the searches of settings share the answer. */
export function useNotificationSubscriptions({ enabled = true }: { readonly enabled?: boolean } = {}) {
  return useApiQuery("get", "/users/me/notification_subscriptions", {}, { enabled });
}

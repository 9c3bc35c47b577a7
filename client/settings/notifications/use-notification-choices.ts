import { useMutationState, useQueryClient } from "@tanstack/react-query";
import type { NotificationSubscriptionsUpdate, NotificationSubscriptionUpdate } from "@/api/types";
import { apiQueryOptions, useApiMutation } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { isChoicePending, type NotificationChoice } from "./notification-grid";

const PATH = "/users/me/notification_subscriptions";
const mutationKey = ["patch", PATH] as const;
const { queryKey } = apiQueryOptions("get", PATH);

export interface NotificationChoices {
  readonly change: (update: NotificationSubscriptionUpdate) => void;
  readonly isPending: (choice: NotificationChoice) => boolean;
}

/** Changes what the person is told. What the service makes of it shows when it has answered. */
export function useNotificationChoices(): NotificationChoices {
  const queryClient = useQueryClient();
  const { mutate } = useApiMutation("patch", PATH, {
    // An answer read before the change would show it undone.
    onMutate: () => queryClient.cancelQueries({ queryKey }),
    onSuccess: (answer) => void queryClient.setQueryData(queryKey, answer),
    onError: (error) => showErrorToast(error),
    onSettled: () => {
      // Of changes on their way together an earlier one may have been answered last. This one still counts itself.
      if (queryClient.isMutating({ mutationKey }) === 1) void queryClient.invalidateQueries({ queryKey });
    },
  });
  const pending = useMutationState({
    filters: { mutationKey, status: "pending" },
    select: ({ state }) => (state.variables as { body: NotificationSubscriptionsUpdate }).body.updates,
  }).flat();
  return {
    change: (update) => mutate({ body: { updates: [update] } }),
    isPending: (choice) => isChoicePending(pending, choice),
  };
}

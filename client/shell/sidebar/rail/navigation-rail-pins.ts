import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { recordChange } from "@/client/core/api/cache-changes";
import { apiQueryOptions, useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { saveShownAtOnce } from "@/client/core/api/shown-changes";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { NavigationRailDestination } from "./navigation-rail-destinations";

const PIN_PATH = "/users/me/navigation-rail/{destination_key}";

/** The changes reach the service one after another, in the order in which the user made them. */
export const navigationRailPinMutationScope = { id: "navigation-rail-pins" };

const currentUserQuery = apiQueryOptions("get", "/users/me");

/** What the user keeps on the rail, and what changes that. Failures are shown to the user here. */
export function useNavigationRailPins() {
  const { user } = useSession();
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("put", PIN_PATH, { scope: navigationRailPinMutationScope });

  const togglePin = async ({ key }: NavigationRailDestination, pinned: boolean) => {
    if (!user) return;
    const change = recordChange(apiQueryKey("get", "/users/me"), user.id, (record) => ({
      ...record,
      navigation_rail_pins: changePins(record.navigation_rail_pins ?? [], key, !pinned),
    }));
    const save = () => mutateAsync({ params: { path: { destination_key: key } }, body: { pinned: !pinned } });
    try {
      // Around the queue, not in it: a change shows at once even while others wait before it.
      const answer = await saveShownAtOnce(queryClient, () => [change], save);
      if (!isChangingPins(queryClient)) queryClient.setQueryData(currentUserQuery.queryKey, answer);
    } catch (error) {
      showErrorToast(error);
      if (!isChangingPins(queryClient)) await refreshUser(queryClient);
    }
  };

  return { pins: user?.navigation_rail_pins ?? [], togglePin };
}

/** Brings what was pinned in other windows and on other devices, whenever the user comes back to this one. */
export function useNavigationRailPinsRefresh(enabled: boolean): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    if (!enabled) return undefined;
    const refresh = () => {
      if (document.visibilityState === "visible" && !isChangingPins(queryClient))
        void refreshUser(queryClient);
    };
    window.addEventListener("focus", refresh);
    document.addEventListener("visibilitychange", refresh);
    return () => {
      window.removeEventListener("focus", refresh);
      document.removeEventListener("visibilitychange", refresh);
    };
  }, [enabled, queryClient]);
}

function changePins(pins: readonly string[], key: string, isPinned: boolean): string[] {
  const others = pins.filter((pin) => pin !== key);
  if (!isPinned) return others;
  return pins.includes(key) ? [...pins] : [...others, key];
}

function isChangingPins(queryClient: QueryClient): boolean {
  return queryClient.isMutating({ mutationKey: ["put", PIN_PATH] }) > 0;
}

async function refreshUser(queryClient: QueryClient): Promise<void> {
  await queryClient.fetchQuery({ ...currentUserQuery, staleTime: 0 }).catch(() => {
    // The user that is known stays.
  });
}

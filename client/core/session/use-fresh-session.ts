import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { apiClient } from "@/client/core/api/api-client";
import { changeSessionUser } from "./change-session-user";
import { currentUserQuery } from "./user-identity";

/** Whoever comes back sooner has missed little. */
const FRESH_MS = 10_000;

/**
 * Admins change what a person may do, and what holds for the organisation, while that person's windows are open. A window
 * asks again when somebody comes back to it, and shows nothing of that: nobody waits for the answer.
 */
export function useFreshSession(): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    const readState = () => queryClient.getQueryState(currentUserQuery.queryKey);
    const askAgain = async () => {
      const known = readState();
      const shown = known?.data?.data;
      if (!shown || Date.now() - known.dataUpdatedAt < FRESH_MS || queryClient.isMutating() > 0) return;
      try {
        const { data } = await apiClient.GET("/users/me");
        // What this window changed meanwhile is newer.
        if (readState()?.dataUpdatedAt !== known.dataUpdatedAt) return;
        if (data?.data.id === shown.id) changeSessionUser(queryClient, () => data.data);
      } catch {
        // Without the service the window goes on with what it knows.
      }
    };
    const onFocus = () => void askAgain();
    window.addEventListener("focus", onFocus);
    return () => window.removeEventListener("focus", onFocus);
  }, [queryClient]);
}

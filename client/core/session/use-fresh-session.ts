import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { apiClient } from "@/client/core/api/api-client";
import { appEvents } from "@/client/core/api/app-events";
import { areOwnChangesUnderWay } from "@/client/core/api/own-changes";
import { changeSessionUser } from "./change-session-user";
import { currentUserQuery } from "./user-identity";

/** Whoever comes back sooner has missed little. */
const FRESH_MS = 10_000;

/** While a change is being saved, an answer may be from before it. */
const SAVING_MS = 500;

/**
 * Admins change what a person may do, and what holds for the organisation, while that person's windows are open. A window
 * asks again when it hears of that or somebody comes back to it, and shows nothing of it: nobody waits for the answer.
 */
export function useFreshSession(): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    const readState = () => queryClient.getQueryState(currentUserQuery.queryKey);
    let timer: ReturnType<typeof setTimeout> | undefined;
    let questions = 0;
    const askLater = (waitMs: number) => {
      clearTimeout(timer);
      timer = setTimeout(askAgain, waitMs);
    };
    const askAgain = async () => {
      const known = readState();
      const shown = known?.data?.data;
      if (!shown) return;
      if (queryClient.isMutating() > 0 || areOwnChangesUnderWay()) return askLater(SAVING_MS);
      const question = ++questions;
      try {
        const { data } = await apiClient.GET("/users/me");
        // The answer to a later question is newer. Each taking the other's for a change, both would be asked anew.
        if (question !== questions) return;
        // What this window changed meanwhile is newer.
        if (readState()?.dataUpdatedAt !== known.dataUpdatedAt) return askLater(SAVING_MS);
        if (data?.data.id !== shown.id) return;
        changeSessionUser(queryClient, () => data.data);
        appEvents.emit("user-refreshed", { before: shown, after: data.data });
      } catch {
        // Without the service the window goes on with what it knows.
      }
    };
    const onFocus = () => {
      if (Date.now() - (readState()?.dataUpdatedAt ?? 0) >= FRESH_MS) askLater(0);
    };
    window.addEventListener("focus", onFocus);
    const endListening = appEvents.on("user-changed", () => askLater(0));
    return () => {
      window.removeEventListener("focus", onFocus);
      endListening();
      clearTimeout(timer);
    };
  }, [queryClient]);
}

import { useRef } from "react";
import type { CurrentUser } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { useAppEvent } from "@/client/core/api/app-events";
import { readFailedQueriesAgain } from "@/client/core/api/service-return";
import { followAccountSwitch } from "@/client/core/storage/account-switch";
import { switchTarget } from "./switch-target";

/**
 * Settles what a refusal means. The refused request may be older than the session that this browser has by now, so the
 * service is asked before `end` runs.
 */
export function useRefusedSession(user: CurrentUser | null, end: () => Promise<void>): void {
  const isSettling = useRef(false);

  const settle = async () => {
    const current = user ? await askForUser() : null;
    if (current === undefined) return;
    if (current === null) await end();
    else if (current.id === user?.id) void readFailedQueriesAgain();
    else followAccountSwitch(switchTarget(current));
  };

  useAppEvent("sign-out", () => {
    // The question itself may be refused, and so may all that was asked at the same time.
    if (isSettling.current) return;
    isSettling.current = true;
    void settle().finally(() => {
      isSettling.current = false;
    });
  });
}

/** Past the cache: whose session it is now, null when it is over, undefined when the service can't tell. */
async function askForUser(): Promise<CurrentUser | null | undefined> {
  try {
    const { data, response } = await apiClient.GET("/users/me");
    if (data) return data.data;
    return response.status === 401 ? null : undefined;
  } catch {
    // Whoever is refused next asks again.
    return undefined;
  }
}

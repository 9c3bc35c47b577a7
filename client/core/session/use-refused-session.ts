import { useRef } from "react";
import type { ApiError, CurrentUser } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { useAppEvent } from "@/client/core/api/app-events";
import { readFailedQueriesAgain } from "@/client/core/api/service-return";
import { followAccountSwitch } from "@/client/core/storage/account-switch";
import { switchTarget } from "./switch-target";

/**
 * Settles what a refusal means. The refused request may be older than the session that this browser has by now, so the
 * service is asked before `end` runs.
 */
export function useRefusedSession(
  user: CurrentUser | null,
  end: (refusal?: ApiError) => Promise<void>,
): void {
  const isSettling = useRef(false);

  const settle = async () => {
    if (!user) return end();
    const { current, refusal } = await askForUser();
    if (current === undefined) return;
    if (current === null) await end(refusal);
    else if (current.id === user.id) void readFailedQueriesAgain();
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

interface CurrentSession {
  /** Whose session it is now, null when it is over, undefined when the service can't tell. */
  readonly current?: CurrentUser | null;
  /** Why it is over. What stands before the service refuses without a word. */
  readonly refusal?: ApiError | undefined;
}

/** Past the cache. */
async function askForUser(): Promise<CurrentSession> {
  try {
    const { data, error, response } = await apiClient.GET("/users/me");
    if (data) return { current: data.data };
    return response.status === 401 ? { current: null, refusal: error } : {};
  } catch {
    // Whoever is refused next asks again.
    return {};
  }
}

import { appBridge } from "@/client/core/bridge/app-bridge";
import { isNetworkError } from "@/shared/errors/network-error";
import { apiClient } from "./api-client";
import { getErrorStatusCode } from "./api-error";
import { appEvents } from "./app-events";
import { appQueryClient } from "./queries";

/** Answers of what stands before a service that is away. */
const AWAY_STATUSES: readonly (number | null)[] = [502, 503, 504];
const FIRST_LOOK_MS = 1000;
/** After a long outage not every client should be back in the same second. */
const LONGEST_WAIT_MS = 5000;

/** Looks for the service once a query has failed for want of it, and reads again what failed as soon as it answers. */
export function followServiceReturn(): () => void {
  let isAway = false;
  let looks = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const look = async () => {
    clearTimeout(timer);
    if (!isAway) return;
    if (!(await doesServiceAnswer())) {
      clearTimeout(timer);
      timer = setTimeout(look, Math.min(FIRST_LOOK_MS * 2 ** looks, LONGEST_WAIT_MS));
      looks += 1;
      return;
    }
    isAway = false;
    void readFailedQueriesAgain();
    appEvents.emit("service-returned");
  };

  const endings = [
    appQueryClient.getQueryCache().subscribe((event) => {
      if (isAway || event.type !== "updated" || event.action.type !== "error") return;
      if (!isServiceAway(event.action.error)) return;
      isAway = true;
      looks = 0;
      timer = setTimeout(look, FIRST_LOOK_MS);
    }),
    // The host's own connection to the service is back.
    appBridge.on("user-events:inbox-changed", () => void look()),
    listenForNetwork(() => void look()),
    () => clearTimeout(timer),
    () => {
      isAway = false;
    },
  ];
  return () => {
    for (const end of endings) end();
  };
}

function listenForNetwork(onReturn: () => void): () => void {
  window.addEventListener("online", onReturn);
  return () => window.removeEventListener("online", onReturn);
}

/** Those that views wait for, unless the service itself has refused them for good. */
export async function readFailedQueriesAgain(): Promise<void> {
  await appQueryClient.refetchQueries({
    type: "active",
    predicate: ({ state: { error } }) => isServiceAway(error) || getErrorStatusCode(error) === 401,
  });
}

async function doesServiceAnswer(): Promise<boolean> {
  try {
    const { response } = await apiClient.GET("/features");
    return response.status < 500;
  } catch {
    return false;
  }
}

/** Nothing answered, or only what stands before the service. */
export function isServiceAway(error: unknown): boolean {
  return isNetworkError(error) || AWAY_STATUSES.includes(getErrorStatusCode(error));
}

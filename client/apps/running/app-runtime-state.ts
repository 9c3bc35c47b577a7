import { useQuery } from "@tanstack/react-query";
import type { AppRuntimeState } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { AppRequestError } from "./app-request-error";

const FRESH_MS = 5000;

/** Reaches the runtime states of all apps. */
export const APP_RUNTIME_PREFIX = ["app-runtime"] as const;

/** What an app is called, and the token that changes with everything that a running app should be loaded again for. */
export function useAppRuntimeState(appId: string) {
  return useQuery<AppRuntimeState, AppRequestError | Error>({
    queryKey: [...APP_RUNTIME_PREFIX, appId],
    queryFn: ({ signal }) => fetchRuntimeState(appId, signal),
    staleTime: FRESH_MS,
    retry: false,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
}

async function fetchRuntimeState(appId: string, signal: AbortSignal): Promise<AppRuntimeState> {
  const { data, error, response } = await apiClient.GET("/apps/{app_id}/runtime-state", {
    params: { path: { app_id: appId } },
    signal,
  });
  if (!data) throw new AppRequestError(error, response.status);
  return data.data;
}

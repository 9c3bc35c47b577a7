import { type QueryClient, useQuery, useQueryClient } from "@tanstack/react-query";
import { useAtom, useSetAtom } from "jotai";
import { useEffect, useEffectEvent, useLayoutEffect } from "react";
import type { FeaturesAnswer } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp } from "@/client/core/device/device";
import { useSession } from "@/client/core/session/session";
import { FEATURES_CONFIG_KEY } from "@/client/core/storage/keys";
import { setStorageItem } from "@/client/core/storage/page-storage";
import type { FeaturesSnapshot } from "@/shared/bridge/payloads/features";
import { toFeaturesConfig } from "./features-config";
import { featuresConfigAtom, RESET_FEATURES, type StoredFeatures } from "./features-store";

const REFETCH_INTERVAL_MS = 600_000;

/** Reaches the entry of every user. */
const FEATURES_KEY = apiQueryKey("get", "/features", {});

/** One window fetches the switches for all: on the web each page, in the desktop client the main window. */
export function isFeaturesConfigOwnerWindow(): boolean {
  return !isDesktopApp() || (appBridge.windowType === "main-app" && appBridge.popoutWindowId === null);
}

/** Keeps this window's switches those of the signed-in person. Stands once in a window, beside the session loader. */
export function FeaturesConfigLoader({
  isOwner = isFeaturesConfigOwnerWindow(),
}: {
  readonly isOwner?: boolean;
}) {
  useForgetOtherUsersFeatures();
  return isOwner ? <FeaturesConfigFetcher /> : <FeaturesConfigReceiver />;
}

/** Asks for fresh switches now, for instance after a plan has changed. */
export function requestFeaturesConfigRefresh(queryClient: QueryClient): void {
  if (isFeaturesConfigOwnerWindow()) markStale(queryClient);
  else appBridge.send("request-features-config-refresh");
}

/** A running fetch goes on: its answer is fresh enough for everybody who asked. */
function markStale(queryClient: QueryClient): void {
  void queryClient.invalidateQueries({ queryKey: FEATURES_KEY }, { cancelRefetch: false });
}

/** The id of the signed-in user, null when nobody is, undefined while that is being found out. */
function useKnownUserId(): string | null | undefined {
  const { user, isLoading } = useSession();
  if (user) return user.id;
  return isLoading ? undefined : null;
}

function useForgetOtherUsersFeatures(): void {
  const userId = useKnownUserId();
  const [state, setState] = useAtom(featuresConfigAtom);
  const forgetOthers = useEffectEvent((userId: string | null | undefined) => {
    if (userId !== undefined && state.userId !== userId) setState(RESET_FEATURES);
  });
  // Before the window paints: nobody sees a glimpse of another person's switches.
  useLayoutEffect(() => forgetOthers(userId), [userId]);
}

function FeaturesConfigFetcher() {
  const userId = useKnownUserId();
  const setState = useSetAtom(featuresConfigAtom);
  const queryClient = useQueryClient();
  const { data, isFetching, dataUpdatedAt } = useQuery({
    queryKey: [...FEATURES_KEY, userId ?? null],
    queryFn: ({ signal }) => fetchFeatures(signal),
    enabled: userId !== undefined,
    refetchOnMount: "always",
    refetchInterval: REFETCH_INTERVAL_MS,
    refetchIntervalInBackground: true,
  });

  const apply = useEffectEvent((answer: FeaturesAnswer, userId: string | null) => {
    const snapshot = toFeaturesConfig(answer);
    setState({ snapshot, userId, verified: true });
    setStorageItem({ key: FEATURES_CONFIG_KEY, value: { ...answer, userId } satisfies StoredFeatures });
    appBridge.send("features-config-loaded", { userId, featuresConfig: snapshot });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: an answer counts anew each time it comes, even unchanged.
  useEffect(() => {
    if (data && !isFetching && userId !== undefined) apply(data, userId);
  }, [data, isFetching, dataUpdatedAt, userId]);

  useBridgeEvent("features-config-refresh-requested", () => markStale(queryClient));
  return null;
}

async function fetchFeatures(signal: AbortSignal): Promise<FeaturesAnswer> {
  const { data, error } = await apiClient.GET("/features", { signal });
  if (!data) throw new Error("Unable to load feature configuration", { cause: error });
  return data;
}

function FeaturesConfigReceiver() {
  const userId = useKnownUserId();
  const setState = useSetAtom(featuresConfigAtom);

  useEffect(() => {
    if (userId === undefined) return;
    let isCurrent = true;
    const apply = (snapshot: FeaturesSnapshot | null | undefined) => {
      if (!snapshot || !isCurrent) return;
      const isOurs = snapshot.userId === userId;
      setState(isOurs ? { snapshot: snapshot.featuresConfig, userId, verified: true } : RESET_FEATURES);
    };
    const unsubscribe = appBridge.on("features-config-updated", apply);
    void appBridge.invoke("get-features-config").then(apply);
    return () => {
      isCurrent = false;
      unsubscribe();
    };
  }, [userId, setState]);

  return null;
}

import { useEffect, useEffectEvent, useSyncExternalStore } from "react";
import type { KorvelCollaborationProvider } from "./collaboration-provider";

interface Options {
  readonly collabProvider: KorvelCollaborationProvider | null | undefined;
  /** Hears the canvas's title when the service announces a new one. */
  readonly onTitleChange?: ((title: string) => void) | undefined;
}

/** Whether the shared document has been there once since the view opened. Without a provider nothing is missing. */
export function useCollaborationReady({ collabProvider, onTitleChange }: Options): {
  readonly ready: boolean;
} {
  const hasSynced = useHasSynced(collabProvider);

  const tellTitle = useEffectEvent((title: string) => onTitleChange?.(title));
  useEffect(() => {
    const awareness = collabProvider?.awareness;
    if (!awareness) return undefined;
    const hear = ({ updated: [clientId] }: { updated: number[] }) => {
      const title = clientId === undefined ? "" : awareness.getStates().get(clientId)?.title;
      if (title) tellTitle(title);
    };
    awareness.on("change", hear);
    return () => awareness.off("change", hear);
  }, [collabProvider]);

  return { ready: !collabProvider || hasSynced };
}

function useHasSynced(provider: KorvelCollaborationProvider | null | undefined): boolean {
  return useSyncExternalStore(
    (tell) => {
      provider?.on("synced", tell);
      return () => void provider?.off("synced", tell);
    },
    () => provider?.hasSynced ?? false,
  );
}

import { useEffect, useState } from "react";
import { appEvents } from "@/client/core/api/app-events";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** The network may be back by then. */
const RETRY_MS = 10_000;

/** A module that is too large for the start of a page: its first user loads it, then it stays. */
export interface LateModule<Module extends object> {
  readonly loaded: () => Module | undefined;
  /** One load for everyone who asks. A failed one is forgotten, so that the next view tries again. */
  readonly load: () => Promise<Module>;
}

export function lateModule<Module extends object>(load: () => Promise<Module>): LateModule<Module> {
  let loaded: Module | undefined;
  let loading: Promise<Module> | undefined;
  return {
    loaded: () => loaded,
    load() {
      loading ??= load().then(
        (module) => {
          loaded = module;
          return module;
        },
        (error) => {
          loading = undefined;
          throw error;
        },
      );
      return loading;
    },
  };
}

/** The module once it is there. A failed load is tried again by itself, for as long as the view is shown. */
export function useLateModule<Module extends object>(source: LateModule<Module>): Module | undefined {
  const { module, retry } = useLateModuleState(source);
  useEffect(() => {
    if (!retry) return undefined;
    const timer = setTimeout(retry, RETRY_MS);
    // What stands around a page is there again when the page is.
    const stopListening = appEvents.on("service-returned", retry);
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [retry]);
  return module;
}

interface LateModuleState<Module> {
  module: Module | undefined;
  /** Given once loading has failed, for views that offer to try again. */
  retry: (() => void) | undefined;
}

export function useLateModuleState<Module extends object>(
  source: LateModule<Module>,
): LateModuleState<Module> {
  const [module, setModule] = useState(source.loaded);
  const [hasFailed, setHasFailed] = useState(false);
  const isNeeded = !module && !hasFailed;

  useEffect(() => {
    if (!isNeeded) return undefined;
    let isCurrent = true;
    source.load().then(
      (answer) => {
        if (isCurrent) setModule(answer);
      },
      (error) => {
        appBridge.logger.warn("Failed to load a part of the page", { error });
        if (isCurrent) setHasFailed(true);
      },
    );
    return () => {
      isCurrent = false;
    };
  }, [source, isNeeded]);

  return { module, retry: hasFailed ? () => setHasFailed(false) : undefined };
}

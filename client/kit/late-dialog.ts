import { useEffect, useEffectEvent, useState } from "react";
import { typeAhead } from "@/client/core/ui/type-ahead";
import { showErrorToast } from "./feedback/show-toasts";
import { type LateModule, useLateModule } from "./late-module";

/** Loads a dialog that was asked for. What is typed until it is there stands in its first field. */
export function loadDialog<Module extends object>(source: LateModule<Module>): Promise<Module> {
  const loading = source.load();
  if (!source.loaded()) typeAheadFor(source);
  return loading;
}

/**
 * The same for a dialog that its view draws once it is there. It is closed when it can't be loaded: later it would open
 * over whatever people write by then.
 */
export function useLateDialog<Module extends object>(
  source: LateModule<Module>,
  close: () => void,
  isOpen = true,
): Module | undefined {
  const loadedAhead = useLateModule(source);
  const [loadedNow, setLoadedNow] = useState<Module>();
  const module = loadedAhead ?? loadedNow;
  const isAwaited = isOpen && !module;
  const giveUp = useEffectEvent((error: unknown) => {
    showErrorToast(error);
    close();
  });
  useEffect(() => {
    if (!isAwaited) return undefined;
    let isCurrent = true;
    source.load().then(
      (answer) => isCurrent && setLoadedNow(answer),
      (error) => isCurrent && giveUp(error),
    );
    const end = typeAheadFor(source);
    return () => {
      isCurrent = false;
      end();
    };
  }, [source, isAwaited]);
  return module;
}

/** Gives the function for when the dialog isn't awaited any more. */
function typeAheadFor(source: LateModule<object>): () => void {
  const typing = typeAhead();
  typing.handOver();
  source.load().then(typing.endSoon, typing.end);
  return () => {
    if (!source.loaded()) typing.end();
  };
}

import { useEffect } from "react";
import { typeAhead } from "@/client/core/ui/type-ahead";
import { type LateModule, useLateModule } from "./late-module";

/** Loads a dialog that was asked for. What is typed until it is there stands in its first field. */
export function loadDialog<Module extends object>(source: LateModule<Module>): Promise<Module> {
  const loading = source.load();
  if (!source.loaded()) typeAheadFor(source);
  return loading;
}

/** The same for a dialog that its view draws once it is there. */
export function useLateDialog<Module extends object>(
  source: LateModule<Module>,
  isOpen = true,
): Module | undefined {
  const module = useLateModule(source);
  const isAwaited = isOpen && !module;
  useEffect(() => (isAwaited ? typeAheadFor(source) : undefined), [source, isAwaited]);
  return module;
}

/** Gives the function for when the dialog isn't awaited any more. */
function typeAheadFor(source: LateModule<object>): () => void {
  const typing = typeAhead();
  typing.handOver();
  // After a failure the next try may be far off: until then people write where they are.
  source.load().then(typing.endSoon, typing.end);
  return () => {
    if (!source.loaded()) typing.end();
  };
}

import { useEffect, useEffectEvent, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** A setting that the host keeps: what the user chooses counts at once, and isn't read back. */
export interface HostSetting<Value> {
  /** Undefined until the host has answered, and while it can't tell. */
  readonly value: Value | undefined;
  /** For what is known without asking. */
  readonly take: (value: Value) => void;
  readonly change: (value: Value) => void;
}

/** Asks the desktop host when the view appears. */
export function useHostSetting<Value>(
  ask: () => Promise<Value | undefined>,
  tell: (value: Value) => void,
): HostSetting<Value> {
  const [value, setValue] = useState<Value>();
  /** Grows with all that is asked and learnt: the answer to an older question isn't news. */
  const age = useRef(0);

  const read = useEffectEvent(() => {
    age.current += 1;
    const askedAt = age.current;
    ask().then(
      (answer) => {
        if (askedAt === age.current && answer !== undefined) setValue(() => answer);
      },
      (error) => appBridge.logger.warn("The host can't tell a setting", { error }),
    );
  });
  useEffect(() => read(), []);

  const take = (next: Value) => {
    age.current += 1;
    setValue(() => next);
  };
  return {
    value,
    take,
    change(next) {
      take(next);
      tell(next);
    },
  };
}

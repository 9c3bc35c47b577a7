import { useEffect, useEffectEvent, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** What the desktop host answers, asked when the view appears. Undefined until then, and while the host can't tell. */
export function useHostValue<Value>(ask: () => Promise<Value | undefined>) {
  const [value, setValue] = useState<Value>();
  /** Grows with all that is asked and learnt: the answer to an older question isn't news. */
  const age = useRef(0);

  const read = () => {
    age.current += 1;
    const askedAt = age.current;
    ask().then(
      (answer) => {
        if (askedAt === age.current && answer !== undefined) setValue(() => answer);
      },
      (error) => appBridge.logger.warn("The host can't tell a setting", { error }),
    );
  };
  const readFirst = useEffectEvent(read);
  useEffect(() => readFirst(), []);

  return {
    value,
    read,
    /** For what is known without asking. */
    take(next: Value): void {
      age.current += 1;
      setValue(() => next);
    },
  };
}

/** A setting that the host keeps: what the user chooses counts at once, and isn't read back. */
export interface HostSetting<Value> {
  readonly value: Value | undefined;
  readonly take: (value: Value) => void;
  readonly change: (value: Value) => void;
}

export function useHostSetting<Value>(
  ask: () => Promise<Value | undefined>,
  tell: (value: Value) => void,
): HostSetting<Value> {
  const { value, take } = useHostValue(ask);
  return {
    value,
    take,
    change(next) {
      take(next);
      tell(next);
    },
  };
}

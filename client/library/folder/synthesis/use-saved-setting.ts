import { useRef, useState } from "react";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/**
 * One setting of a form that saves itself. What was chosen shows until the service has it; what the service answers
 * meanwhile doesn't take its place. A newer save calls off the one before it, and no other setting's.
 */
export function useSavedSetting<Value extends string | boolean>(
  stored: Value,
  save: (value: Value, signal: AbortSignal) => Promise<void>,
) {
  const [chosen, setChosen] = useState<Value>();
  const running = useRef<AbortController>(undefined);
  return {
    value: chosen ?? stored,
    choose: setChosen,
    async save(value: Value): Promise<void> {
      running.current?.abort();
      running.current = new AbortController();
      const { signal } = running.current;
      try {
        await save(value, signal);
        setChosen((current) => (current === value ? undefined : current));
      } catch (error) {
        if (!signal.aborted) showErrorToast(error);
      }
    },
  };
}

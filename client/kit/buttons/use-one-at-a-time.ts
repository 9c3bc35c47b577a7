import { useRef, useState } from "react";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** What a handler hears of a click: the how many-th of a row it is. */
export type Click = Pick<MouseEvent, "detail">;

interface OneAtATimeOptions {
  /**
   * For forms that close once they were sent. That takes a moment, in which they count as being sent; with the next
   * opening they begin anew.
   */
  readonly endsWithSuccess?: boolean | undefined;
}

/**
 * Runs what a press begins, one at a time, and says why it failed. A second press may come before the button is drawn as
 * disabled. That of a double click may come even later, when the button already does the opposite: whoever hands the
 * click in is spared it.
 */
export function useOneAtATime({ endsWithSuccess = false }: OneAtATimeOptions = {}) {
  const isTaken = useRef(false);
  const [isRunning, setIsRunning] = useState(false);
  const run = async (action: () => Promise<unknown>, click?: Click): Promise<void> => {
    if (isTaken.current || (click && click.detail > 1)) return;
    isTaken.current = true;
    setIsRunning(true);
    try {
      await action();
      if (endsWithSuccess) return;
    } catch (error) {
      showErrorToast(error);
    }
    isTaken.current = false;
    setIsRunning(false);
  };
  return { isRunning, run };
}

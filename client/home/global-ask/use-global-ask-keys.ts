import { useEffect, useEffectEvent } from "react";
import { useGlobalAsk } from "./global-ask-provider";
import { nextSelection } from "./global-ask-selection";
import { useRecentChats } from "./use-recent-chats";

/** The keys that go through the recent chats, and the one that opens the selected canvas in the main window. */
export function useGlobalAskKeys(): void {
  const { selection, select, openCanvas } = useGlobalAsk();
  const canvases = useRecentChats().data?.data;

  const press = useEffectEvent((event: KeyboardEvent) => {
    const { key, altKey, metaKey, ctrlKey, shiftKey } = event;
    const isStep = altKey && !metaKey && !ctrlKey && !shiftKey && (key === "ArrowUp" || key === "ArrowDown");
    if (isStep) {
      event.preventDefault();
      const ids = canvases?.map(({ id }) => id) ?? [];
      select(nextSelection(selection, ids, key === "ArrowDown" ? 1 : -1));
    } else if (key === "Enter" && (metaKey || ctrlKey) && openCanvas && !isAnsweringDialog(event)) {
      event.preventDefault();
      event.stopPropagation();
      openCanvas();
    }
  });
  useEffect(() => {
    // A composer would take Enter with a modifier for itself.
    const listen = (event: KeyboardEvent) => press(event);
    const isForComposer = (event: KeyboardEvent) => event.key === "Enter";
    const early = (event: KeyboardEvent) => isForComposer(event) && listen(event);
    const late = (event: KeyboardEvent) => !isForComposer(event) && listen(event);
    window.addEventListener("keydown", early, true);
    window.addEventListener("keydown", late);
    return () => {
      window.removeEventListener("keydown", early, true);
      window.removeEventListener("keydown", late);
    };
  }, []);
}

/** A question that lies over the chat has answers of its own for such keys. */
function isAnsweringDialog({ target }: KeyboardEvent): boolean {
  return target instanceof Element && target.closest("[role=dialog], [role=alertdialog]") !== null;
}

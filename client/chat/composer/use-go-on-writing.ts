import { useIsTouchDevice } from "@/client/core/ui/use-media-query";
import { useChatComposer } from "./chat-composer-context";

/**
 * For buttons that give way to something else once they are pressed, and would take the focus along: what people type
 * next goes into the composer.
 */
export function useGoOnWriting(): (act: () => void) => () => void {
  const { focus } = useChatComposer();
  const isTouchDevice = useIsTouchDevice();
  return (act) => () => {
    act();
    // There it would bring up the keyboard.
    if (!isTouchDevice) focus();
  };
}

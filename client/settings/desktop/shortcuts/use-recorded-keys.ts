import { type RefObject, useEffect, useEffectEvent } from "react";
import { keyEventToAccelerator, type RecordedKey } from "@/client/core/shortcuts/accelerator";

interface RecordedKeysOptions {
  readonly isRecording: boolean;
  /** Has the focus meanwhile; a press on anything else gives up. */
  readonly button: RefObject<HTMLElement | null>;
  readonly onEnd: (key: Exclude<RecordedKey, { type: "ignore" }>) => void;
}

/** Keeps every key from the page while a shortcut is recorded, until one ends that. */
export function useRecordedKeys({ isRecording, button, onEnd }: RecordedKeysOptions): void {
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (!isRecording) return;
    button.current?.focus();

    const hearKey = (event: KeyboardEvent) => {
      event.preventDefault();
      event.stopImmediatePropagation();
      const key = keyEventToAccelerator(event);
      if (key.type === "ignore") return;
      keepRepeatsFromPage();
      end(key);
    };
    const hearPress = ({ target }: PointerEvent) => {
      if (!(target instanceof Node && button.current?.contains(target))) end({ type: "cancel" });
    };
    window.addEventListener("keydown", hearKey, { capture: true });
    window.addEventListener("pointerdown", hearPress, { capture: true });
    return () => {
      window.removeEventListener("keydown", hearKey, { capture: true });
      window.removeEventListener("pointerdown", hearPress, { capture: true });
    };
  }, [isRecording, button]);
}

/** A key that is still held goes on being pressed: the new shortcut would open at once, or the page would act on it. */
function keepRepeatsFromPage(): void {
  const hearKey = (event: KeyboardEvent) => {
    if (event.repeat) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else window.removeEventListener("keydown", hearKey, { capture: true });
  };
  window.addEventListener("keydown", hearKey, { capture: true });
}

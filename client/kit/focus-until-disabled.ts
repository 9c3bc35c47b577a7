import { type RefObject, useLayoutEffect, useRef } from "react";

/**
 * Tells in a layout effect whether a control had the focus until it was disabled. Some browsers take it away at once,
 * others leave it there for the rest of the frame.
 */
export function useFocusUntilDisabled(control: RefObject<HTMLElement | null>): () => boolean {
  const wasTaken = useRef(false);

  useLayoutEffect(() => {
    const element = control.current;
    if (!element) return undefined;
    const leave = ({ relatedTarget }: FocusEvent) => {
      wasTaken.current = relatedTarget === null && element.matches(":disabled");
    };
    element.addEventListener("blur", leave);
    return () => element.removeEventListener("blur", leave);
  }, [control]);

  return () => {
    const { activeElement, body } = document;
    const hadFocus = activeElement === control.current || (wasTaken.current && activeElement === body);
    wasTaken.current = false;
    return hadFocus;
  };
}

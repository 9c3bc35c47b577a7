import { useEffect, useState } from "react";

interface FocusWithin {
  readonly hasFocus: boolean;
  readonly enter: () => void;
  readonly leave: () => void;
}

/** Whether one of several elements has the focus, told by their events. It stays true on the way between them. */
export function useFocusWithin(): FocusWithin {
  const [hasFocus, setHasFocus] = useState(false);
  const [watch] = useState(() => watchFocus(setHasFocus));
  useEffect(() => watch.end, [watch]);
  return { hasFocus, enter: watch.enter, leave: watch.leave };
}

function watchFocus(report: (hasFocus: boolean) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    enter() {
      clearTimeout(timer);
      report(true);
    },
    leave() {
      clearTimeout(timer);
      timer = setTimeout(() => {
        // A window that loses the focus gives it back to the same element.
        if (document.hasFocus()) report(false);
      });
    },
    end: () => clearTimeout(timer),
  };
}

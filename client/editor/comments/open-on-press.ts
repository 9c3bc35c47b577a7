import type { EditorProps, EditorView } from "@tiptap/pm/view";

/** From so far on, a press was meant to select text. */
const SELECTING_PX = 4;

const MARK = "[data-comment-thread]";

/**
 * Tells of the threads on whose text somebody clicks, or presses Enter or Space while it has the focus. Several may
 * stand on the same words.
 */
export function openOnPress(
  open: (view: EditorView, threadIds: readonly string[]) => void,
): Pick<EditorProps, "handleDOMEvents"> {
  let press: { readonly x: number; readonly y: number } | undefined;
  return {
    handleDOMEvents: {
      mousedown(_, { clientX: x, clientY: y }) {
        press = { x, y };
        return false;
      },
      focusin(view, { target }) {
        // A click into the text goes on writing there: only Tab gives the marked text itself the focus.
        if (press && threadIdsAt(target).length > 0) view.dom.focus({ preventScroll: true });
        return false;
      },
      click(view, { target, clientX, clientY }) {
        const start = press;
        press = undefined;
        const threadIds = threadIdsAt(target);
        if (threadIds.length === 0) return false;
        if (start && Math.hypot(clientX - start.x, clientY - start.y) > SELECTING_PX) return false;
        open(view, threadIds);
        return true;
      },
      keydown(view, event) {
        press = undefined;
        const threadIds = event.key === "Enter" || event.key === " " ? threadIdsAt(event.target) : [];
        if (threadIds.length === 0) return false;
        event.preventDefault();
        open(view, threadIds);
        return true;
      },
    },
  };
}

function threadIdsAt(target: EventTarget | null): string[] {
  const ids: string[] = [];
  let mark = target instanceof Element ? target.closest(MARK) : null;
  while (mark) {
    ids.push(mark.getAttribute("data-comment-thread") ?? "");
    mark = mark.parentElement?.closest(MARK) ?? null;
  }
  return ids;
}

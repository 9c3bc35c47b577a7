import { type RefObject, useEffect, useEffectEvent } from "react";
import { TEXT_FIELDS } from "@/client/core/ui/text-fields";

const EDITING_SURFACE = ".ProseMirror";

/** Elements that take keys and pastes themselves: what is typed there is no attempt to edit the document. */
const EXCLUDED_TARGETS = `${TEXT_FIELDS}, select, button, a[href], summary, [role=dialog], [role=menu]`;

const CHANGING_KEYS: ReadonlySet<string> = new Set(["Enter", "Backspace", "Delete"]);

interface EditAttemptOptions {
  /** The element around the document. */
  readonly container: RefObject<HTMLElement | null>;
  /** Set where the document can only be read. */
  readonly enabled: boolean;
  readonly onEditAttempt: () => void;
}

/** Notices when somebody who may only read a document clicks into it and types or pastes. */
export function useEditAttemptDetection({ container, enabled, onEditAttempt }: EditAttemptOptions): void {
  const report = useEffectEvent(onEditAttempt);
  useEffect(() => {
    if (!enabled) return undefined;
    // A text that can't be written in never has the focus: the last press tells what the keys are meant for.
    let isInDocument = false;
    const follow = ({ target }: PointerEvent) => {
      const surface = target instanceof Element ? target.closest(EDITING_SURFACE) : null;
      isInDocument = surface !== null && Boolean(container.current?.contains(surface));
    };
    const noticeKey = (event: KeyboardEvent) => {
      if (isInDocument && !isExcluded(event.target) && changesText(event)) report();
    };
    const noticePaste = ({ target }: ClipboardEvent) => {
      if (isInDocument && !isExcluded(target)) report();
    };
    document.addEventListener("pointerdown", follow, { capture: true });
    // After the shortcuts, which listen at the document: a key of theirs isn't meant for the text.
    window.addEventListener("keydown", noticeKey);
    document.addEventListener("paste", noticePaste);
    return () => {
      document.removeEventListener("pointerdown", follow, { capture: true });
      window.removeEventListener("keydown", noticeKey);
      document.removeEventListener("paste", noticePaste);
    };
  }, [container, enabled]);
}

/** A space scrolls a text that is read. */
function changesText(event: KeyboardEvent): boolean {
  if (event.defaultPrevented || event.key === " ") return false;
  if (CHANGING_KEYS.has(event.key)) return true;
  const isCommand = (event.ctrlKey || event.metaKey) && !event.getModifierState("AltGraph");
  return !isCommand && [...event.key].length === 1;
}

function isExcluded(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest(EXCLUDED_TARGETS) !== null;
}

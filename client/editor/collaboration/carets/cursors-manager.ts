import { nameAvatarColors } from "@/client/core/format/name-avatar-colors";
import {
  ANONYMOUS,
  type AwarenessCursor,
  type AwarenessUser,
} from "@/client/editor/collaboration/provider/awareness-state";

const DEFAULT_CURSOR_VIEW = "default";
const MOVING_CLASS = "collaboration-carets__caret--moving";
/** A caret's name stays in sight this long after its last move. */
const MOVING_MS = 1000;

/** Knows the elements that show the others' carets of one document, in each of this window's views of it. */
export class CollaborationCursorsManager {
  readonly collaborationCursorsByClientId = new Map<number, Map<string, HTMLElement>>();
  readonly cursorTimeoutsByClientId = new Map<number, ReturnType<typeof setTimeout>>();
  readonly cursorStatesByClientId = new Map<number, AwarenessCursor>();

  renderCursor(
    user: Pick<AwarenessUser, "name">,
    clientId: number,
    viewId = DEFAULT_CURSOR_VIEW,
  ): HTMLElement {
    const { background, foreground } = nameAvatarColors(user.name === ANONYMOUS ? "" : user.name);
    const caret = document.createElement("span");
    caret.className = "collaboration-carets__caret";
    // Its name isn't a word of the text, as screen readers would have it.
    caret.ariaHidden = "true";
    caret.style.borderColor = background;
    caret.style.setProperty("--caret-ink", foreground);
    const label = document.createElement("span");
    label.className = "collaboration-carets__label";
    label.style.backgroundColor = background;
    label.style.color = foreground;
    label.textContent = user.name;
    caret.append(label);
    this.addCursor(clientId, viewId, caret);
    return caret;
  }

  addCursor(clientId: number, viewId: string, element: HTMLElement): void {
    const known = this.collaborationCursorsByClientId.get(clientId);
    const elements = known ?? new Map<string, HTMLElement>();
    elements.set(viewId, element);
    this.collaborationCursorsByClientId.set(clientId, elements);
    if (!known) this.handleCursorDidMove(clientId);
    else if (this.cursorTimeoutsByClientId.has(clientId)) showName(element);
  }

  handleAwarenessUpdate(clientId: number, cursor: AwarenessCursor | null): void {
    if (!cursor) {
      this.#forget(clientId);
      return;
    }
    const previous = this.cursorStatesByClientId.get(clientId);
    if (!previous || placesOf(previous) !== placesOf(cursor)) this.handleCursorDidMove(clientId);
    this.cursorStatesByClientId.set(clientId, cursor);
  }

  handleCursorDidMove(clientId: number): void {
    const elements = this.collaborationCursorsByClientId.get(clientId);
    if (!elements) return;
    clearTimeout(this.cursorTimeoutsByClientId.get(clientId));
    for (const element of elements.values()) showName(element);
    const rest = () => {
      this.cursorTimeoutsByClientId.delete(clientId);
      for (const element of elements.values()) element.classList.remove(MOVING_CLASS);
    };
    this.cursorTimeoutsByClientId.set(clientId, setTimeout(rest, MOVING_MS));
  }

  unregisterCursorView(viewId: string): void {
    for (const [clientId, elements] of this.collaborationCursorsByClientId) {
      elements.delete(viewId);
      if (elements.size === 0) this.#forget(clientId);
    }
  }

  #forget(clientId: number): void {
    clearTimeout(this.cursorTimeoutsByClientId.get(clientId));
    this.cursorTimeoutsByClientId.delete(clientId);
    this.collaborationCursorsByClientId.delete(clientId);
    this.cursorStatesByClientId.delete(clientId);
  }

  destroy(): void {
    for (const timeout of this.cursorTimeoutsByClientId.values()) clearTimeout(timeout);
    this.cursorTimeoutsByClientId.clear();
    this.collaborationCursorsByClientId.clear();
    this.cursorStatesByClientId.clear();
  }
}

/**
 * The same for somebody who writes on, and while others write above: a name that stayed all that time would cover the line
 * over it. The count of the letters before a caret changes with each of them.
 */
function placesOf({ anchor, head, absAnchor, absHead }: AwarenessCursor): string {
  return JSON.stringify(head ? [anchor, head] : [absAnchor, absHead]);
}

function showName(caret: HTMLElement): void {
  caret.classList.add(MOVING_CLASS);
  // By then the caret is where it went.
  requestAnimationFrame(() => {
    const text = caret.closest(".ProseMirror");
    const label = caret.querySelector<HTMLElement>(".collaboration-carets__label");
    if (!text || !label) return;
    // At the end of a line it would reach out of the page.
    const room = text.getBoundingClientRect().right - caret.getBoundingClientRect().left;
    label.style.translate = `${Math.min(0, Math.round(room - label.offsetWidth))}px`;
  });
}

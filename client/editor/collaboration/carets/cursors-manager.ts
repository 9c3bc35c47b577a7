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
    const elements = this.collaborationCursorsByClientId.get(clientId) ?? new Map<string, HTMLElement>();
    elements.set(viewId, element);
    this.collaborationCursorsByClientId.set(clientId, elements);
    if (this.cursorTimeoutsByClientId.has(clientId)) element.classList.add(MOVING_CLASS);
  }

  handleAwarenessUpdate(clientId: number, cursor: AwarenessCursor | null): void {
    const previous = this.cursorStatesByClientId.get(clientId);
    const hasMoved = previous?.absHead !== cursor?.absHead || previous?.absAnchor !== cursor?.absAnchor;
    if (hasMoved) this.handleCursorDidMove(clientId);
    if (cursor) this.cursorStatesByClientId.set(clientId, cursor);
    else this.cursorStatesByClientId.delete(clientId);
  }

  handleCursorDidMove(clientId: number): void {
    const elements = this.collaborationCursorsByClientId.get(clientId);
    if (!elements) return;
    clearTimeout(this.cursorTimeoutsByClientId.get(clientId));
    for (const element of elements.values()) element.classList.add(MOVING_CLASS);
    const rest = () => {
      this.cursorTimeoutsByClientId.delete(clientId);
      for (const element of elements.values()) element.classList.remove(MOVING_CLASS);
    };
    this.cursorTimeoutsByClientId.set(clientId, setTimeout(rest, MOVING_MS));
  }

  unregisterCursorView(viewId: string): void {
    for (const [clientId, elements] of this.collaborationCursorsByClientId) {
      elements.delete(viewId);
      if (elements.size > 0) continue;
      clearTimeout(this.cursorTimeoutsByClientId.get(clientId));
      this.cursorTimeoutsByClientId.delete(clientId);
      this.collaborationCursorsByClientId.delete(clientId);
      this.cursorStatesByClientId.delete(clientId);
    }
  }

  destroy(): void {
    for (const timeout of this.cursorTimeoutsByClientId.values()) clearTimeout(timeout);
    this.cursorTimeoutsByClientId.clear();
    this.collaborationCursorsByClientId.clear();
    this.cursorStatesByClientId.clear();
  }
}

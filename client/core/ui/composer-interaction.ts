type InteractionListener = (isActive: boolean) => void;

let listener: InteractionListener | null = null;

/** The window's one listener: it learns when a dialog of the system or a recording must not lose the window. */
export function setComposerInteractionListener(next: InteractionListener | null): void {
  listener = next;
}

export function notifyComposerInteraction(isActive: boolean): void {
  listener?.(isActive);
}

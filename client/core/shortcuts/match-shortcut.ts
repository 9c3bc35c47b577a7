import type { ShortcutBinding } from "./bindings";

const FIELD_TAGS = new Set(["INPUT", "TEXTAREA", "SELECT", "VIDEO", "AUDIO"]);
const FIELD_ROLES = new Set(["slider", "combobox", "textbox"]);

/**
 * The shortcut that a key press fires, if any. The first binding with these keys decides: when it must stay out of
 * fields and the press comes from one, nothing fires, even if a later binding has the same keys.
 */
export function matchShortcut(
  event: KeyboardEvent,
  bindings: readonly ShortcutBinding[],
  isMac: boolean,
): ShortcutBinding | undefined {
  const binding = bindings.find((candidate) => hasKeys(candidate, event, isMac));
  if (!binding) return undefined;
  if (!binding.ignoreInteractiveTarget && isInteractiveTarget(event.target)) return undefined;
  return binding;
}

/** Whether key presses on this target belong to it: fields, players, editable text and their like. */
export function isInteractiveTarget(target: EventTarget | null | undefined): boolean {
  if (!isElement(target)) return false;
  return (
    FIELD_TAGS.has(target.tagName.toUpperCase()) ||
    target.hasAttribute("contenteditable") ||
    FIELD_ROLES.has(target.getAttribute("role") ?? "")
  );
}

function hasKeys(binding: ShortcutBinding, event: KeyboardEvent, isMac: boolean): boolean {
  const { metaKey = false, ctrlKey = false, altKey = false, shiftKey = false } = binding;
  const ctrlStandsForCmd =
    !isMac && metaKey && !ctrlKey && event.ctrlKey && !event.metaKey && !isTypingWithAltGr(event);
  return (
    event.code === binding.code &&
    event.altKey === altKey &&
    event.shiftKey === shiftKey &&
    (ctrlStandsForCmd || (event.metaKey === metaKey && event.ctrlKey === ctrlKey))
  );
}

/** Windows reports AltGr as Ctrl and Alt together; with it people type letters such as "ń" or "@". */
function isTypingWithAltGr(event: KeyboardEvent): boolean {
  return event.getModifierState("AltGraph");
}

/** By shape, not by class: elements of other frames have classes of their own. */
function isElement(target: EventTarget | null | undefined): target is Element {
  return target != null && "tagName" in target && "getAttribute" in target;
}

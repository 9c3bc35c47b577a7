import { isMacPlatform } from "@/client/core/device/device";
import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";

export type ModifierKey = "meta" | "ctrl" | "alt" | "shift";

const META = ["MetaLeft", "MetaRight", "Meta"];
const ALT = ["AltLeft", "AltRight", "Alt"];
const CONTROL = ["ControlLeft", "ControlRight", "Control"];
const SHIFT = ["ShiftLeft", "ShiftRight", "Shift"];

/**
 * The physical keys behind what a key cap shows. Where several labels stand for one key, the first is its label and
 * the words serve caps that spell their key.
 */
export const keyCodesByLabel: Readonly<Record<string, readonly string[]>> = {
  "1": ["Digit1"],
  "2": ["Digit2"],
  "3": ["Digit3"],
  "4": ["Digit4"],
  "5": ["Digit5"],
  "6": ["Digit6"],
  "7": ["Digit7"],
  "8": ["Digit8"],
  "9": ["Digit9"],
  "⌘": META,
  "⌥": ALT,
  "⌃": CONTROL,
  "⇧": SHIFT,
  meta: META,
  win: META,
  ctrl: CONTROL,
  control: CONTROL,
  alt: ALT,
  shift: SHIFT,
  "⌫": ["Backspace"],
  "⌦": ["Delete"],
  "↩": ["Enter"],
  "⏎": ["Enter"],
  "⎋": ["Escape"],
  "⇥": ["Tab"],
  "␣": ["Space"],
  "↑": ["ArrowUp"],
  "↓": ["ArrowDown"],
  "←": ["ArrowLeft"],
  "→": ["ArrowRight"],
  "[": ["BracketLeft"],
  "]": ["BracketRight"],
  ",": ["Comma"],
  ".": ["Period"],
  "/": ["Slash"],
};

const MODIFIER_LABELS: Readonly<Record<ModifierKey, readonly [mac: string, other: string]>> = {
  meta: ["⌘", "Win"],
  ctrl: ["⌃", "Ctrl"],
  alt: ["⌥", "Alt"],
  shift: ["⇧", "Shift"],
};

/** What tooltips and screen readers call a key, by its lower-cased label. */
export const keyNames: Readonly<Record<string, string>> = {
  "⌘": "Command key",
  cmd: "Command key",
  command: "Command key",
  "⌃": "Control key",
  ctrl: "Control key",
  control: "Control key",
  "⌥": "Option (Alt) key",
  option: "Option (Alt) key",
  alt: "Alt key",
  "⇧": "Shift key",
  shift: "Shift key",
  win: "Windows key",
  meta: "Meta key",
  "⎋": "Escape key",
  "␣": "Space key",
  "↑": "Up arrow key",
  "↓": "Down arrow key",
  "←": "Left arrow key",
  "→": "Right arrow key",
  "[": "Left bracket key",
  "]": "Right bracket key",
  ",": "Comma key",
  ".": "Period key",
  "/": "Slash key",
  "⌫": "Backspace key",
  "⌦": "Delete key",
  "↩": "Enter key",
  "⏎": "Enter key",
};

export function modifierKeyLabel(modifier: ModifierKey, isMac = isMacPlatform()): string {
  return MODIFIER_LABELS[modifier][isMac ? 0 : 1];
}

/** Outside macOS Ctrl fires Cmd shortcuts, so that is what people are shown. */
export function showsCmdAsCtrl(metaKey = false, ctrlKey = false, isMac = isMacPlatform()): boolean {
  return !isMac && metaKey && !ctrlKey;
}

/** Fails for a key without a label: a shortcut that can't be shown is a mistake in the shortcut table. */
export function keyCodeLabel(code: string): string {
  if (code.startsWith("Key")) return code.slice("Key".length);
  const entry = Object.entries(keyCodesByLabel).find(([, codes]) => codes.includes(code));
  if (!entry) throw new Error(`Undefined key code ${code}`);
  return entry[0];
}

/** The labels of a shortcut's keys, one for each key cap: ⌘ ⇧ K on a Mac, Ctrl Shift K elsewhere. */
export function formatKeyBinding(binding: ShortcutKeys, isMac = isMacPlatform()): string[] {
  return labelsInOrder(["meta", "ctrl", "alt", "shift"], binding, isMac);
}

/** A shortcut as the one line that menus show: ⇧⌘K on a Mac, Ctrl+Shift+K elsewhere. */
export function formatShortcutHint(binding: ShortcutKeys, isMac = isMacPlatform()): string {
  return joinKeyLabels(labelsInOrder(["ctrl", "alt", "shift", "meta"], binding, isMac), isMac);
}

export function joinKeyLabels(labels: readonly string[], isMac = isMacPlatform()): string {
  return labels.join(isMac ? "" : "+");
}

function labelsInOrder(modifiers: readonly ModifierKey[], binding: ShortcutKeys, isMac: boolean): string[] {
  const { metaKey = false, ctrlKey = false, altKey = false, shiftKey = false } = binding;
  const cmdAsCtrl = showsCmdAsCtrl(metaKey, ctrlKey, isMac);
  const held = { meta: metaKey && !cmdAsCtrl, ctrl: ctrlKey || cmdAsCtrl, alt: altKey, shift: shiftKey };
  return [
    ...modifiers.filter((modifier) => held[modifier]).map((modifier) => modifierKeyLabel(modifier, isMac)),
    keyCodeLabel(binding.code),
  ];
}

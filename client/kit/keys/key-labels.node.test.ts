/*
 * Checks the labels that shortcuts get on a Mac and elsewhere, as separate caps and as one-line
 * hints. The platform is handed in as a flag, so the results don't depend on the system that runs
 * the tests.
 */
import { expect, test } from "vitest";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { formatKeyBinding, formatShortcutHint, keyCodeLabel } from "./key-labels";

const k = { code: "KeyK" };

// The third row holds Ctrl as well, so Cmd can't be shown as Ctrl outside macOS and reads "Win".
test.each([
  [{ ...k, metaKey: true }, "⌘ K", "Ctrl K", "⌘K", "Ctrl+K"],
  [{ ...k, metaKey: true, shiftKey: true }, "⌘ ⇧ K", "Ctrl Shift K", "⇧⌘K", "Ctrl+Shift+K"],
  [{ ...k, metaKey: true, ctrlKey: true }, "⌘ ⌃ K", "Win Ctrl K", "⌃⌘K", "Ctrl+Win+K"],
  [{ code: "ArrowLeft", metaKey: true, altKey: true }, "⌘ ⌥ ←", "Ctrl Alt ←", "⌥⌘←", "Ctrl+Alt+←"],
  [{ code: "Escape" }, "⎋", "⎋", "⎋", "⎋"],
])("people read the keys that fire %o on their system", (binding, macCaps, otherCaps, macHint, otherHint) => {
  expect(formatKeyBinding(binding, true).join(" ")).toBe(macCaps);
  expect(formatKeyBinding(binding, false).join(" ")).toBe(otherCaps);
  expect(formatShortcutHint(binding, true)).toBe(macHint);
  expect(formatShortcutHint(binding, false)).toBe(otherHint);
});

test("every shortcut of the table can be shown", () => {
  // A code without a label makes `formatKeyBinding` throw, which fails the test too.
  for (const binding of Object.values(KEYBOARD_SHORTCUTS))
    expect(formatKeyBinding(binding, true)).not.toEqual([]);
  expect(keyCodeLabel("MetaLeft")).toBe("⌘");
  expect(() => keyCodeLabel("Minus")).toThrow("Undefined key code Minus");
});

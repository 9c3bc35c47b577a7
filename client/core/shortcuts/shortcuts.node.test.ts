/*
 * Checks the shortcut code that works without a page: what the help lists on each kind of device,
 * which names yield no binding in a browser, and how a key press becomes accelerator text and that
 * text becomes key caps. The device is passed in as arguments, so the results don't depend on the
 * machine running the tests.
 */
import { expect, test } from "vitest";
import { acceleratorToDisplayKeys, keyEventToAccelerator } from "./accelerator";
import { getShortcutBinding, listHelpShortcuts } from "./shortcuts";

/**
 * The cases below name only the modifiers that are held; this supplies the rest.
 */
const noModifiers = { metaKey: false, ctrlKey: false, altKey: false, shiftKey: false };

test("the help lists what works on this device, each once", () => {
  // Both platforms reach the same count because the "Find in canvas" pair gives each of them one
  // row. A new listed entry changes these numbers.
  expect(listHelpShortcuts(true, true)).toHaveLength(37);
  expect(listHelpShortcuts(true, false)).toHaveLength(37);
  // The order is checked too: it is that of the table, with the desktop entries left out.
  expect(listHelpShortcuts(false, true).map((shortcut) => shortcut.name)).toEqual([
    "search",
    "cmdk",
    "shortcutsHelp",
    "sidebar",
    "findInCanvasMac",
    "toggleTheme",
    "workspace1",
    "workspace2",
    "workspace3",
    "workspace4",
  ]);
  expect(
    listHelpShortcuts(false, false).find(({ label }) => label === "Find in canvas")?.binding.ctrlKey,
  ).toBe(true);
});

test("a browser keeps the keys that are its own", () => {
  expect(getShortcutBinding("newTab", undefined, false)).toBeUndefined();
  expect(getShortcutBinding("newTab", undefined, true)).toMatchObject({ code: "KeyT", metaKey: true });
});

// Cancel keys are tested before modifiers, so Cmd+Backspace cancels. The code "toString" guards
// the lookup of names: without the check for own properties it would find the method that every
// object inherits.
test.each([
  [
    "Cmd+Shift+K on a Mac",
    { key: "k", code: "KeyK", metaKey: true, shiftKey: true },
    true,
    "Command+Shift+K",
  ],
  ["Windows key", { key: "k", code: "KeyK", metaKey: true, shiftKey: true }, false, "Super+Shift+K"],
  ["number pad", { key: "5", code: "Numpad5", altKey: true }, false, "Alt+5"],
  ["function key", { key: "F12", code: "F12", ctrlKey: true }, false, "Control+F12"],
  ["Cmd+Backspace", { key: "Backspace", code: "Backspace", metaKey: true }, true, "cancel"],
  ["Shift alone is too little", { key: "K", code: "KeyK", shiftKey: true }, true, "ignore"],
  ["Ctrl+Tab moves the focus", { key: "Tab", code: "Tab", ctrlKey: true }, false, "ignore"],
  ["a modifier still held", { key: "Control", code: "ControlLeft", ctrlKey: true }, false, "ignore"],
  ["a key without a name", { key: "?", code: "toString", ctrlKey: true }, false, "ignore"],
])("recording a global shortcut: %s", (_, pressed, isMac, expected) => {
  const recorded = keyEventToAccelerator({ ...noModifiers, ...pressed }, isMac);
  expect(recorded.type === "accelerator" ? recorded.accelerator : recorded.type).toBe(expected);
});

test("an accelerator reads as key caps", () => {
  expect(acceleratorToDisplayKeys("Alt+Shift+S", true)).toEqual(["⌥", "⇧", "S"]);
  expect(acceleratorToDisplayKeys("Super + Alt+Return", false)).toEqual(["Win", "Alt", "Enter"]);
  expect(acceleratorToDisplayKeys("", true)).toEqual([]);
});

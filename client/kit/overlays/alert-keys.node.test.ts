/*
 * Checks, as a table and without rendering, which key presses confirm an alert, cancel it or do
 * nothing. The rows vary a few base presses, mostly by one field, so that a wrong answer points at
 * the condition behind it.
 */
import { expect, test } from "vitest";
import { type AlertKeyPress, alertKeyAction } from "./alert-keys";

const enter: AlertKeyPress = {
  key: "Enter",
  hasMod: false,
  hasShiftOrAlt: false,
  isComposing: false,
  isOnButton: false,
};
/**
 * Stands for Cmd and Ctrl alike: the host folds both into `hasMod`.
 */
const modEnter = { ...enter, hasMod: true };
const backspace = { ...enter, key: "Backspace" };

// Each row holds a title, the press, the shortcuts and the expected answer. `as const` keeps
// values such as "enter" literal, as the shortcut types require.
test.each([
  ["Enter confirms", enter, { confirmShortcut: "enter" }, "confirm"],
  [
    "Enter on a button is the button's",
    { ...enter, isOnButton: true },
    { confirmShortcut: "enter" },
    undefined,
  ],
  ["Enter alone doesn't stand for Cmd+Enter", enter, { confirmShortcut: "mod-enter" }, undefined],
  [
    "Cmd+Enter confirms from a button too",
    { ...modEnter, isOnButton: true },
    { confirmShortcut: "mod-enter" },
    "confirm",
  ],
  [
    "Enter cancels beside Cmd+Enter",
    enter,
    { confirmShortcut: "mod-enter", secondaryShortcut: "enter" },
    "cancel",
  ],
  ["confirming wins", enter, { confirmShortcut: "enter", secondaryShortcut: "enter" }, "confirm"],
  ["Backspace cancels", backspace, { secondaryShortcut: "backspace" }, "cancel"],
  [
    "Cmd+Backspace does nothing",
    { ...backspace, hasMod: true },
    { secondaryShortcut: "backspace" },
    undefined,
  ],
  ["Shift+Enter does nothing", { ...enter, hasShiftOrAlt: true }, { confirmShortcut: "enter" }, undefined],
  ["Enter ends a composition", { ...enter, isComposing: true }, { confirmShortcut: "enter" }, undefined],
] as const)("%s", (_, press, shortcuts, action) => {
  expect(alertKeyAction(press, shortcuts)).toBe(action);
});

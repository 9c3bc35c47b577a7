/*
 * Checks which shortcut a key press fires, first by handing built events straight to
 * `matchShortcut`, then by typing into a rendered `Listener` that uses the hook. It also checks
 * which elements keep their keys for themselves. Bindings are requested as on the desktop, so
 * entries that a browser lacks can be tested here.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ShortcutBinding, ShortcutId } from "./bindings";
import { isInteractiveTarget, matchShortcut } from "./match-shortcut";
import { getShortcutBinding } from "./shortcuts";
import { useKeyboardShortcuts } from "./use-keyboard-shortcuts";

/**
 * Keeps the order of the names, which decides between bindings with the same keys.
 */
const take = (...ids: ShortcutId[]) =>
  ids.map((id) => getShortcutBinding(id, undefined, true)).filter((binding) => binding !== undefined);

/**
 * The event is never dispatched and so has no target. The check for fields passes, and the keys
 * alone decide.
 */
function press(code: string, modifiers: KeyboardEventInit = {}): KeyboardEvent {
  return new KeyboardEvent("keydown", { code, ...modifiers });
}

// Each press is tried as on a Mac and as elsewhere; the last column says where it must fire.
test.each<[string, KeyboardEvent, ShortcutId, { mac: boolean; other: boolean }]>([
  ["Ctrl stands for Cmd off the Mac", press("KeyK", { ctrlKey: true }), "cmdk", { mac: false, other: true }],
  ["Cmd itself", press("KeyK", { metaKey: true }), "cmdk", { mac: true, other: true }],
  [
    "one modifier too many",
    press("KeyK", { metaKey: true, altKey: true }),
    "cmdk",
    { mac: false, other: false },
  ],
  [
    "Ctrl with Shift",
    press("KeyL", { ctrlKey: true, shiftKey: true }),
    "toggleTheme",
    { mac: false, other: true },
  ],
  ["Ctrl+Alt", press("KeyN", { ctrlKey: true, altKey: true }), "newCanvas", { mac: false, other: true }],
  [
    "AltGr types a letter",
    press("KeyN", { ctrlKey: true, altKey: true, modifierAltGraph: true }),
    "newCanvas",
    { mac: false, other: false },
  ],
])("keys match: %s", (_, event, id, fires) => {
  expect(matchShortcut(event, take(id), true) !== undefined).toBe(fires.mac);
  expect(matchShortcut(event, take(id), false) !== undefined).toBe(fires.other);
});

test("the first binding with the pressed keys decides", () => {
  // Off macOS Ctrl+S fits both: the first by its ctrlKey, the second because Ctrl stands for Cmd.
  const saves = take("preventSaveOther", "preventSaveMac");
  expect(matchShortcut(press("KeyS", { ctrlKey: true }), saves, false)).toBe(saves[0]);
});

test("typing in a field fires only what may interrupt it", async () => {
  const fired = vi.fn();
  const screen = await render(
    <Listener ids={["search", "shortcutsHelp", "searchClose", "blurActiveEditable"]} fired={fired} />,
  );

  // Escape fits two bindings here. `searchClose` comes first and stays out of fields, so nothing
  // fires, although `blurActiveEditable` behind it could.
  await userEvent.click(screen.getByRole("textbox"));
  await userEvent.keyboard("/{Escape}");
  expect(fired).not.toHaveBeenCalled();
  await expect.element(screen.getByRole("textbox")).toHaveValue("/");

  // Relies on Ctrl standing for Cmd, which it does off macOS.
  await userEvent.keyboard("{Control>}/{/Control}");
  expect(fired.mock.calls).toEqual([["shortcutsHelp"]]);

  await userEvent.click(screen.getByRole("button"));
  await userEvent.keyboard("/");
  expect(fired).toHaveBeenLastCalledWith("search");

  // The count stays at two, for the help and the search, because unmounting removes the listener.
  screen.unmount();
  await userEvent.keyboard("/");
  expect(fired).toHaveBeenCalledTimes(2);
});

test("what takes keys for itself counts as interactive", () => {
  const element = (html: string) => {
    const container = document.createElement("div");
    container.innerHTML = html;
    return container.firstElementChild;
  };
  // The attribute contenteditable counts by its presence, so even "false" makes the paragraph
  // interactive.
  for (const html of [
    "<textarea></textarea>",
    "<video></video>",
    '<p contenteditable="false"></p>',
    '<div role="slider"></div>',
  ])
    expect(isInteractiveTarget(element(html)), html).toBe(true);
  expect(isInteractiveTarget(element("<button></button>"))).toBe(false);
  // A document can be an event's target but has no tag name.
  expect(isInteractiveTarget(document)).toBe(false);
  expect(isInteractiveTarget(null)).toBe(false);
});

function Listener({ ids, fired }: { ids: ShortcutId[]; fired: (id: ShortcutId) => void }) {
  const bindings: (ShortcutBinding | undefined)[] = ids.map((id) =>
    getShortcutBinding(id, () => fired(id), true),
  );
  // The leading undefined stands for a shortcut that doesn't exist on this device; the hook must
  // skip it.
  useKeyboardShortcuts([undefined, ...bindings]);
  return (
    <>
      <input aria-label="Title" />
      <button type="button">Elsewhere</button>
    </>
  );
}

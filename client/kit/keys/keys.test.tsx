/*
 * Presses real keys in a browser to see which caps light up, then checks which caps of a shortcut
 * are given a name. The first test goes through one run of presses and releases, so each of its
 * steps builds on the keys that the step before left held.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { Kbd, kbdVariants } from "./kbd";
import { KeyboardShortcutKeys } from "./keyboard-shortcut-keys";

test("a cap lights up while its key is held", async () => {
  const screen = await render(
    <>
      <Kbd data-testid="word">Shift</Kbd>
      <Kbd data-testid="glyph">⇧</Kbd>
      <Kbd data-testid="letter">K</Kbd>
      <Kbd data-testid="subtle" variant="subtle">
        K
      </Kbd>
      <Kbd data-testid="picture">
        <b>K</b>
      </Kbd>
    </>,
  );
  // `lit` compares the whole class text, so it would miss a cap that is given a `className` of its
  // own.
  const pressed = kbdVariants({ variant: "pressed" });
  const lit = () =>
    [...screen.container.querySelectorAll("kbd")]
      .filter((cap) => cap.className === pressed)
      .map((cap) => cap.dataset.testid);

  await userEvent.keyboard("{Shift>}");
  await expect.poll(lit).toEqual(["word", "glyph"]);
  // K goes down before Shift is let go. The subtle cap and the one with an element inside stay
  // dark although both show a K.
  await userEvent.keyboard("{k>}{/Shift}");
  await expect.poll(lit).toEqual(["letter"]);
  window.dispatchEvent(new Event("blur"));
  await expect.poll(lit, { message: "the release happens in another window" }).toEqual([]);
  // The blur above only cleared the caps; the browser still holds K until it is released here.
  await userEvent.keyboard("{/k}");
});

test("signs on key caps have names, letters speak for themselves", async () => {
  const screen = await render(<KeyboardShortcutKeys binding={KEYBOARD_SHORTCUTS.shortcutsHelp} />);
  // "Ctrl" is what the cap reads outside macOS only, so this counts on a platform that isn't taken
  // for a Mac.
  await expect.element(screen.getByRole("img", { name: "Control key" })).toHaveTextContent("Ctrl");
  await expect.element(screen.getByRole("img", { name: "Slash key" })).toHaveTextContent("/");

  await screen.rerender(<KeyboardShortcutKeys binding={KEYBOARD_SHORTCUTS.cmdk} />);
  expect(screen.container.querySelectorAll("kbd:not([role])")).toHaveLength(1);
  await screen.rerender(<KeyboardShortcutKeys binding={undefined} />);
  expect(screen.container).toBeEmptyDOMElement();
});

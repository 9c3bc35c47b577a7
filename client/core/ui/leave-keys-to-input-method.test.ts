/*
 * Composes a word through the browser's debugging protocol and checks which listeners hear the
 * keys during and after it.
 */
import { expect, test } from "vitest";
import { cdp } from "vitest/browser";
import { leaveKeysToInputMethod } from "./leave-keys-to-input-method";

const KEYS = { Enter: 13, Escape: 27 };

test("nothing on the page hears the keys by which a word is chosen that is being composed", async () => {
  // Has to come before the listeners below: those on window run in the order in which they were
  // added, and stopping an event holds back only the later ones.
  leaveKeysToInputMethod();
  const field = document.createElement("textarea");
  document.body.append(field);
  field.focus();
  const heard: string[] = [];
  const hear = (event: Event) => event instanceof KeyboardEvent && heard.push(event.key);
  for (const place of [window, document, field]) place.addEventListener("keydown", hear, true);
  const press = async () => {
    for (const [key, windowsVirtualKeyCode] of Object.entries(KEYS)) {
      await cdp().send("Input.dispatchKeyEvent", { type: "rawKeyDown", key, windowsVirtualKeyCode });
    }
  };

  await cdp().send("Input.imeSetComposition", { text: "にほ", selectionStart: 2, selectionEnd: 2 });
  await press();
  expect(heard).toEqual([]);
  // Ends the composition, so the same keys are ordinary ones again.
  await cdp().send("Input.insertText", { text: "日本" });
  await press();
  // Window, document and field each hear a key once: three times Enter, then three times Escape.
  expect(heard).toEqual(Object.keys(KEYS).flatMap((key) => [key, key, key]));
});

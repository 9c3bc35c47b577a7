/*
 * Checks in a real browser which fields Escape leaves, and when the key is left to others. The
 * first test presses the key through a document listener; the second calls the function directly
 * with events that are never dispatched.
 */
import { afterEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { blurActiveEditableField } from "./blur-active-editable-field";

/**
 * The function doesn't look at the key itself, so its caller has to pick out Escape.
 */
const listen = (event: KeyboardEvent) => void (event.key === "Escape" && blurActiveEditableField(event));

afterEach(() => {
  document.removeEventListener("keydown", listen);
  document.body.replaceChildren();
});

function focusField(markup: string): HTMLElement {
  document.body.innerHTML = markup;
  const field = document.body.firstElementChild as HTMLElement;
  field.focus();
  document.addEventListener("keydown", listen);
  return field;
}

test.each([
  ["<input>", true],
  ["<textarea></textarea>", true],
  ["<div contenteditable>Notes</div>", true],
  ['<input type="checkbox">', false],
  ['<input type="range">', false],
  ["<button>Save</button>", false],
])("Escape leaves %s: %s", async (markup, leaves) => {
  const field = focusField(markup);
  await userEvent.keyboard("{Escape}");
  expect(document.activeElement === field).toBe(!leaves);
});

test("Escape belongs to a menu or an unfinished word first", async () => {
  const field = focusField("<input>");
  const press = (options: KeyboardEventInit) => {
    const event = new KeyboardEvent("keydown", {
      key: "Escape",
      bubbles: true,
      cancelable: true,
      ...options,
    });
    return { event, answer: () => blurActiveEditableField(event) };
  };
  const composing = press({ isComposing: true });
  const taken = press({});
  taken.event.preventDefault();
  expect([composing.answer(), taken.answer()]).toEqual([false, false]);
  // The blur would come in a microtask, so looking at the focus straight away would prove nothing.
  await Promise.resolve();
  expect(document.activeElement).toBe(field);
});

/*
 * Drives `TagsInput` in a real browser with real key presses and checks which tags are left, which
 * one is marked and where the focus is. `Tags` plays the caller that owns the list and the text;
 * `show` renders it and returns readers that query the page again on every call, so they can be
 * used before and after a key. Changes that arrive after a promise or a later render are polled
 * for.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { TagsInput, type TagsInputProps } from "./tags-input";

/**
 * `tags` and `text` are only starting values; `save` supplies what `onValueChange` answers.
 */
type Options = Partial<TagsInputProps> & { tags?: string[]; text?: string; save?: () => unknown };

/** A caller that stores what it is told, and answers an add as `save` does. */
function Tags({ tags = ["A", "B", "C"], text = "", save, ...props }: Options) {
  const [values, setValues] = useState(tags);
  const [inputValue, setInputValue] = useState(text);
  return (
    <TagsInput
      {...props}
      value={values.map((value) => ({ value, label: value }))}
      onValueChange={(next) => {
        // The list is stored before `save` answers, so a new tag is visible while its promise is
        // still open. Without `save` the answer is undefined, which counts as acceptance; only
        // false keeps the text.
        setValues(next);
        return save?.();
      }}
      inputValue={inputValue}
      setInputValue={setInputValue}
    />
  );
}

async function show(options: Options = {}) {
  const screen = await render(<Tags {...options} />);
  const field = screen.getByLabelText("input tag");
  const input = field.element() as HTMLInputElement;
  const tags = () => [...screen.container.querySelectorAll<HTMLElement>("[data-slot=badge]")];
  const name = (tag: HTMLElement) => tag.firstElementChild?.textContent ?? "";
  return {
    screen,
    field,
    input,
    names: () => tags().map(name).join(""),
    // An inactive tag has no `data-active` at all, so a missing value filters it out. An empty
    // string means that the keys belong to the field.
    active: () =>
      tags()
        .filter((tag) => tag.dataset.active)
        .map(name)
        .join(""),
    focus: () => input.focus(),
  };
}

// Each row gives a title, the keys, the tags left over and the active one, starting from A, B, C
// with the field empty. `{ArrowLeft>3/}` sends three presses, through indexes 2, 1 and 0;
// Backspace then removes A and index 0 stays active, which is now B.
test.each([
  ["Backspace in the empty field removes the last tag", "{Backspace}", "AB", ""],
  ["Escape goes to the last tag and back", "{Escape}", "ABC", "C"],
  ["a second Escape returns to the field", "{Escape}{Escape}", "ABC", ""],
  ["the arrows walk left and out again on the right", "{Escape}{ArrowLeft}", "ABC", "B"],
  ["the way back ends in the field", "{Escape}{ArrowLeft}{ArrowRight}{ArrowRight}", "ABC", ""],
  ["left of the first tag comes the last", "{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}", "ABC", "C"],
  ["removing the first tag leaves its successor active", "{ArrowLeft>3/}{Backspace}", "BC", "B"],
  ["removing the last tag makes its neighbour active", "{Escape}{Delete}", "AB", "B"],
  ["removing them all ends in the field", "{Escape}{Backspace}{Backspace}{Backspace}", "", ""],
])("%s", async (_, keys, names, active) => {
  const tags = await show();
  tags.focus();
  await userEvent.keyboard(keys);
  expect([tags.names(), tags.active()]).toEqual([names, active]);
});

// With `rtl` ArrowRight leads away from the field, to C and then B; ArrowLeft goes back over C
// into the field.
test("from right to left the arrows swap their roles", async () => {
  const tags = await show({ dir: "rtl" });
  tags.focus();
  await userEvent.keyboard("{ArrowRight}{ArrowRight}");
  expect(tags.active()).toBe("B");
  await userEvent.keyboard("{ArrowLeft}{ArrowLeft}");
  expect(tags.active()).toBe("");
});

test("no tag stays marked once the keys go elsewhere", async () => {
  const tags = await show();
  tags.focus();
  await userEvent.keyboard("{Escape}");
  expect(tags.active()).toBe("C");
  tags.input.blur();
  // The blur has no related target, which counts as leaving the box. The mark goes with the next
  // render, hence the poll.
  await expect.poll(tags.active).toBe("");
});

test("no key takes more tags than allowed, and the mark still moves", async () => {
  const tags = await show({ tags: ["A", "B"], minItems: 2 });
  tags.focus();
  await userEvent.keyboard("{Backspace}");
  await expect.element(tags.screen.getByLabelText("Remove A option")).toBeDisabled();
  // Escape marks B at index 1. Backspace removes nothing, as two tags are the minimum, but the
  // mark still moves to index 0.
  await userEvent.keyboard("{Escape}{Backspace}");
  expect([tags.names(), tags.active()]).toEqual(["AB", "A"]);
});

test("what is typed while a tag is active goes nowhere, and the next tag is still one key away", async () => {
  const tags = await show({ text: "dd" });
  tags.input.focus();
  tags.input.setSelectionRange(0, 0);
  // The caret must stand at 0 for ArrowLeft to reach a tag. The `x` is dropped because the field
  // is read-only while a tag is active.
  await userEvent.keyboard("{ArrowLeft}x{ArrowRight}{ArrowLeft}");
  // The arrows keep their default action, so the caret may have moved too. One more press allows
  // for that, and the check accepts whichever tag is active.
  await userEvent.keyboard("{ArrowLeft}");
  expect(tags.input.value).toBe("dd");
  expect(tags.active()).not.toBe("");
});

test("Enter adds the text as typed, once, and never an empty or known one", async () => {
  const tags = await show({ tags: ["A"], allowsNewTags: true });
  await userEvent.fill(tags.field, "   ");
  await userEvent.keyboard("{Enter}");
  await userEvent.fill(tags.field, " b ");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => tags.input.value).toBe("");
  // The spaces around `b` stay: trimming only decides whether the text is empty.
  expect(tags.names()).toBe("A b ");
  await userEvent.fill(tags.field, "A");
  await userEvent.keyboard("{Enter}");
  // A known value is refused with false, so the text stays in the field.
  expect([tags.names(), tags.input.value]).toEqual(["A b ", "A"]);
});

test("the answer to an add doesn't clear what was typed meanwhile", async () => {
  let resolve = () => {};
  const promise = new Promise<void>((settle) => {
    resolve = settle;
  });
  const tags = await show({ tags: [], allowsNewTags: true, save: () => promise });
  await userEvent.fill(tags.field, "first");
  await userEvent.keyboard("{Enter}");
  // The add still waits for its answer and remembers "first". Once answered, it finds "second" in
  // the field and leaves it alone.
  await userEvent.fill(tags.field, "second");
  resolve();
  await promise;
  await expect.poll(() => tags.names()).toBe("first");
  expect(tags.input.value).toBe("second");
});

test("Enter that ends a composition adds no half-written tag", async () => {
  const tags = await show({ tags: ["A"], allowsNewTags: true, text: "にほ" });
  // A hand-made event can set `isComposing` directly. It has to bubble, since React listens at the
  // root.
  const press = (isComposing: boolean) =>
    tags.input.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", bubbles: true, isComposing }));
  press(true);
  expect(tags.names()).toBe("A");
  press(false);
  await expect.poll(() => tags.names()).toBe("Aにほ");
});

test("a refusal is read out and goes with the next keystroke", async () => {
  const onValidate = (text: string) => (text.includes(".") ? null : "No dot");
  const tags = await show({ tags: [], allowsNewTags: true, onValidate });
  await userEvent.fill(tags.field, "northwind");
  await userEvent.keyboard("{Enter}");
  await expect.element(tags.screen.getByRole("alert")).toHaveTextContent("No dot");
  await expect.element(tags.field).toHaveAccessibleDescription("No dot");
  // No Enter follows, so it is the typing itself that clears the message, not a new validation.
  await userEvent.keyboard(".");
  expect(tags.screen.getByRole("alert").query()).toBeNull();
});

test("a full list hands the focus to its last tag, and removing that brings it back to the field", async () => {
  const tags = await show({ tags: ["A"], maxItems: 2, allowsNewTags: true });
  await userEvent.fill(tags.field, "B");
  await userEvent.keyboard("{Enter}");
  await expect.element(tags.field).toBeDisabled();
  // The second tag fills the list and disables the field, which would otherwise lose the focus to
  // nowhere.
  await expect.element(tags.screen.getByLabelText("Remove B option")).toHaveFocus();
  // This Enter presses the focused button, not the field. One tag fewer enables the field again,
  // so it can take the focus back.
  await userEvent.keyboard("{Enter}");
  expect(tags.names()).toBe("A");
  await expect.element(tags.field).toHaveFocus();
});

test("a caller that stops a key keeps it", async () => {
  const onKeyDown = vi.fn((event) => event.stopPropagation());
  const tags = await show({ onKeyDown });
  tags.focus();
  await userEvent.keyboard("{Backspace}");
  expect(onKeyDown).toHaveBeenCalledOnce();
  expect(tags.names()).toBe("ABC");
});

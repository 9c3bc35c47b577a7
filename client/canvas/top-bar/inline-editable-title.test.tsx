/*
 * Tests the inline title in a real browser, since what it saves hangs on focus, selection and key
 * presses. Each test opens the field by clicking the title and then checks what onSave was called
 * with, where the focus went, or both.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { InlineEditableTitle } from "./inline-editable-title";

/**
 * The text box exists just while the title is edited, so its absence means that editing has ended.
 */
const field = () => page.getByRole("textbox", { name: "Title" });

async function edit(onSave: (title: string) => Promise<void>) {
  await render(
    <>
      <InlineEditableTitle title="Plan" defaultTitle="Untitled canvas" canEdit onSave={onSave} />
      <button type="button">Elsewhere</button>
    </>,
  );
  await page.getByRole("button", { name: "Plan" }).click();
  // Typing has to wait for the focus, because that is when the field selects its text.
  await expect.element(field()).toHaveFocus();
}

// In the second case the focus is back on the title's button after the first Enter. The blanks and
// the later Enter follow a letter within two seconds, so they don't open the field again. "Plan "
// is trimmed to the present title and saves nothing.
test.each([
  ["Launch{Enter}", "Launch"],
  ["Launch{Enter}We open in March.{Enter}Then", "Launch"],
  ["  Launch  {Tab}", "Launch"],
  ["Plan {Enter}", undefined],
  ["   {Enter}", undefined],
  ["Launch{Escape}", undefined],
])("%s over the title saves %s", async (keys, saved) => {
  const onSave = vi.fn(async () => {});
  await edit(onSave);
  // The whole title is selected: what is typed takes its place.
  await userEvent.keyboard(keys);
  await expect.element(field()).not.toBeInTheDocument();
  // Compares the whole list of calls, so a second save would fail too.
  expect(onSave.mock.calls).toEqual(saved ? [[saved]] : []);
});

test("a title that can't be saved is there for another try, and leaves the focus where people write by then", async () => {
  // Replaced by each call of onSave, so it rejects the latest save and has no effect before the
  // first.
  let refuse = () => {};
  const onSave = vi.fn(() => new Promise<void>((_, reject) => (refuse = () => reject(new Error("Refused")))));
  await edit(onSave);
  await userEvent.keyboard("Launch{Enter}");
  refuse();
  await expect.element(field()).toHaveValue("Launch");
  await expect.element(field()).toHaveFocus();

  const elsewhere = page.getByRole("button", { name: "Elsewhere" });
  await elsewhere.click();
  // Leaving the field saves again. The second promise must exist before refuse is called, or the
  // first would be rejected once more.
  await expect.poll(() => onSave.mock.calls).toHaveLength(2);
  refuse();
  await expect.element(field()).toHaveValue("Launch");
  // The text returns to the field, but the focus stays on the button that was clicked meanwhile.
  await expect.element(elsewhere).toHaveFocus();
});

test("letters after Enter stand where people write on", async () => {
  const onSave = vi.fn(async () => {});
  // True tells the title that the focus has been taken. The save then comes from the field's blur
  // instead of the Enter handler, and must still happen once.
  const onWriteOn = () => {
    document.querySelector("textarea")?.focus();
    return true;
  };
  await render(
    <>
      <InlineEditableTitle
        title="Plan"
        defaultTitle="Untitled canvas"
        canEdit
        onSave={onSave}
        onWriteOn={onWriteOn}
      />
      <textarea aria-label="Text" />
    </>,
  );
  await page.getByRole("button", { name: "Plan" }).click();
  await userEvent.keyboard("Launch{Enter}We open in March.");
  await expect.element(page.getByRole("textbox", { name: "Text" })).toHaveValue("We open in March.");
  expect(onSave.mock.calls).toEqual([["Launch"]]);
});

/*
 * Runs the autocomplete field in a real browser page, driven by keys and clicks. A small wrapper
 * plays the caller: it holds the chosen value and the text, searches by label and prints the value
 * in an `output`, which the tests read back. The list renders and closes with a delay, so the
 * tests poll for its options before they press the next key.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import { InputAutocomplete, type InputAutocompleteProps } from "./input-autocomplete";

const people = [
  { value: "ana", label: "Ana Ruiz" },
  { value: "ben", label: "Ben Okafor" },
  { value: "mila", label: "Mila Novak" },
];

/**
 * Props are spread after `items` and before the value and text, so a test can replace the search
 * result while the wrapper keeps the state. `initial` also fills the field with that person's
 * label, as a caller with a saved choice would.
 */
function People({ initial = "", ...props }: Partial<InputAutocompleteProps> & { initial?: string }) {
  const [person, setPerson] = useState(initial);
  const [search, setSearch] = useState(people.find(({ value }) => value === initial)?.label ?? "");
  return (
    <>
      <InputAutocomplete
        items={people.filter(({ label }) => label.toLowerCase().includes(search.toLowerCase()))}
        {...props}
        selectedValue={person}
        onSelectedValueChange={(value) => {
          setPerson(value);
          props.onSelectedValueChange?.(value);
        }}
        searchValue={search}
        onSearchValueChange={setSearch}
      />
      <output>{person}</output>
      <button type="button">Next</button>
    </>
  );
}

const field = page.getByRole("combobox");
const options = page.getByRole("option");
const chosen = () => document.querySelector("output")?.textContent;
/**
 * Judged by the options alone, so an open list that holds only a message counts as closed.
 */
const isOpen = () => options.elements().length > 0;

test("a suggestion is chosen by keyboard and taken back by choosing it again", async () => {
  await render(<People />);
  await userEvent.fill(field, "o");
  // "o" is in Ben Okafor and Mila Novak. The first row is highlighted already, so one ArrowDown
  // reaches Mila.
  await expect.poll(() => options.elements().length).toBe(2);
  await userEvent.keyboard("{ArrowDown}{Enter}");
  expect(chosen()).toBe("mila");
  await expect.element(field).toHaveValue("Mila Novak");
  await expect.poll(isOpen).toBe(false);
  await userEvent.click(field);
  // The field still says "Mila Novak", so the search finds only her and the first option is the
  // chosen one.
  await userEvent.click(options.first());
  expect(chosen()).toBe("");
  await expect.element(field).toHaveValue("");
  await expect.element(field).toHaveFocus();
});

test.each([
  { allowCreate: false, left: "" },
  { allowCreate: true, left: "Zoe" },
])("a text that names nobody is %o when the field is left", async ({ allowCreate, left }) => {
  await render(<People allowCreate={allowCreate} />);
  // No label contains "Zoe", so without `allowCreate` leaving the field has to empty it.
  await userEvent.fill(field, "Zoe");
  await userEvent.keyboard("{Tab}");
  await expect.element(field).toHaveValue(left);
  await expect.element(page.getByText("Next")).toHaveFocus();
});

test("a choice that later searches don't find stays when the field is only visited", async () => {
  // With no items the label of "ana" can't be looked up, and only the text remembered from the
  // first render can vouch for the field.
  await render(<People initial="ana" items={[]} />);
  await userEvent.click(field);
  await userEvent.keyboard("{Tab}");
  expect(chosen()).toBe("ana");
  await expect.element(field).toHaveValue("Ana Ruiz");
});

test("many values are added one by one, new ones too", async () => {
  const onSelectedValueChange = vi.fn();
  await render(<People clearOnSelect allowCreate onSelectedValueChange={onSelectedValueChange} />);
  await userEvent.fill(field, "Ana");
  await userEvent.click(page.getByRole("option", { name: "Ana Ruiz" }));
  await expect.element(field).toHaveValue("");
  await expect.poll(isOpen).toBe(false);
  await userEvent.fill(field, "Zoe");
  await userEvent.click(page.getByRole("option", { name: "Add Zoe" }));
  // The exact list also proves that emptying the field between two choices doesn't report an empty
  // value.
  expect(onSelectedValueChange.mock.calls).toEqual([["ana"], ["Zoe"]]);
  await expect.element(field).toHaveValue("");
});

test("pressing the open field closes it while it is empty and leaves it open over a text", async () => {
  await render(<People />);
  await userEvent.click(field);
  await expect.poll(isOpen).toBe(true);
  // The field has the focus already, so this press brings no focus event and the mouse handler
  // alone closes the list.
  await userEvent.click(field);
  await expect.poll(isOpen).toBe(false);
  await userEvent.type(field, "a");
  await expect.poll(isOpen).toBe(true);
  await userEvent.click(field);
  await expect.element(options.first()).toBeVisible();
});

test("Escape closes the suggestions and not the dialog around them", async () => {
  const onOpenChange = vi.fn();
  await render(
    <Dialog defaultOpen onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogTitle>Share</DialogTitle>
        <People />
      </DialogContent>
    </Dialog>,
  );
  await userEvent.click(field);
  await userEvent.keyboard("b");
  await expect.poll(isOpen).toBe(true);
  await userEvent.keyboard("{Escape}");
  await expect.poll(isOpen).toBe(false);
  await expect.element(field).toHaveFocus();
  // It would take a moment to fade: the field is there either way.
  expect(onOpenChange).not.toHaveBeenCalled();
  // With the list closed the field no longer holds the key back, and the dialog gets it.
  await userEvent.keyboard("{Escape}");
  expect(onOpenChange).toHaveBeenCalledOnce();
  await expect.poll(() => field.elements().length).toBe(0);
});

test("the first wait shows a placeholder, an empty answer its message", async () => {
  const screen = await render(<People items={[]} isLoading emptyMessage="Nobody" />);
  await userEvent.click(field);
  // With no items to keep in place, the placeholder doesn't wait for the loading delay.
  await expect.element(page.getByRole("progressbar")).toBeInTheDocument();
  expect(page.getByText("Nobody").elements()).toHaveLength(0);
  await screen.rerender(<People items={[]} emptyMessage="Nobody" />);
  await expect.element(page.getByLabelText("Suggestions").getByText("Nobody")).toBeVisible();
});

test("Enter chooses the first person of an answer that came late", async () => {
  const screen = await render(<People items={people} />);
  await userEvent.click(field);
  await expect.poll(() => options.elements().length).toBe(people.length);
  // The items are fixed by the test, so all three people stay until the rerender, as they would
  // during a slow search. The highlight then has to move from Ana to the only row left.
  await userEvent.keyboard("m");
  await screen.rerender(<People items={people.slice(2)} />);
  await expect.poll(() => options.elements().length).toBe(1);
  await userEvent.keyboard("{Enter}");
  await expect.poll(chosen).toBe("mila");
});

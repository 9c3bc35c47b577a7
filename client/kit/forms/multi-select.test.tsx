/*
 * Runs the multi-select in a real browser through a small host component that holds its state. The
 * tests read the chosen values from an `output` element and drive the field with keyboard and
 * mouse. They cover choosing and removing, closing inside a dialog, adding new values, the
 * disabled state and very long lists.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import { MultiSelect, type MultiSelectItem, type MultiSelectProps } from "./multi-select";

const colours: MultiSelectItem[] = [
  { value: "1", label: "Red" },
  { value: "2", label: "Green", description: "like grass" },
  { value: "3", label: "Blue" },
];

/**
 * Stands in for a caller. The test's props are spread first, so they can set `open` or `disabled`
 * but not replace the state wired up below.
 */
function Choices({ items = colours, ...props }: Partial<MultiSelectProps>) {
  const [chosen, setChosen] = useState<string[]>([]);
  const [search, setSearch] = useState("");
  // A value that was added by typing is not among the items, so it serves as its own label.
  const label = (value: string) => items.find((item) => item.value === value)?.label ?? value;
  return (
    <>
      <MultiSelect
        {...props}
        items={items}
        selectedValues={chosen.map((value) => ({ value, label: label(value) }))}
        onSelectedValuesChange={setChosen}
        searchValue={search}
        onSearchValueChange={setSearch}
      />
      <output>{chosen.join()}</output>
      <button type="button">Next</button>
    </>
  );
}

const field = page.getByRole("combobox");
const options = page.getByRole("option");
/**
 * Reads the values joined by commas, so an empty string means that nothing is chosen.
 */
const chosen = () => document.querySelector("output")?.textContent;

test("typing opens the list, Enter chooses and clears the search, and choosing again removes", async () => {
  await render(<Choices />);
  expect(options.elements()).toHaveLength(0);
  // "gras" occurs only in the description of Green, so this also proves that descriptions are
  // searched.
  await userEvent.fill(field, "gras");
  await expect.element(options).toHaveTextContent("Green");
  await userEvent.keyboard("{Enter}");
  expect(chosen()).toBe("2");
  await expect.element(field).toHaveValue("");
  // The search was cleared by the choice, so the full list is back and a second pick of Green
  // removes it.
  await userEvent.click(page.getByRole("option", { name: "Green" }));
  expect(chosen()).toBe("");
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}");
  await expect.poll(chosen).toBe("3");
});

test("Escape closes the list and not the dialog around it; Tab closes it and moves on", async () => {
  await render(
    <Dialog defaultOpen>
      <DialogContent>
        <DialogTitle>Colours</DialogTitle>
        <Choices />
      </DialogContent>
    </Dialog>,
  );
  await userEvent.click(field);
  await expect.element(options.first()).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.poll(() => options.elements().length).toBe(0);
  // Had Escape closed the dialog too, the field would be gone. The focus it keeps is also what
  // lets the next ArrowDown reopen the list.
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard("{ArrowDown}");
  await expect.element(options.first()).toBeVisible();
  await userEvent.keyboard("{Tab}");
  await expect.poll(() => options.elements().length).toBe(0);
  await expect.element(page.getByText("Next")).toHaveFocus();
});

test("a text that matches nothing can be added as a value of its own, once", async () => {
  await render(<Choices allowCreate />);
  await userEvent.fill(field, "Violet");
  await userEvent.click(page.getByRole("option", { name: "Add Violet" }));
  expect(chosen()).toBe("Violet");
  // Now the value is already chosen, so no row offers it, and no colour matches either: the empty
  // message is what remains.
  await userEvent.fill(field, "Violet");
  await expect.element(page.getByLabelText("Suggestions").getByText("No items.")).toBeVisible();
});

test("a disabled box never shows its list", async () => {
  // `open` is passed as well, to show that `disabled` wins over it.
  await render(<Choices disabled open />);
  expect(options.elements()).toHaveLength(0);
  await expect.element(field).toHaveAttribute("aria-expanded", "false");
});

test("five thousand options don't hold up the typing, and all can be reached", async () => {
  const items = Array.from({ length: 5000 }, (_, index) => ({
    value: `v${index}`,
    label: `Customer ${index}`,
  }));
  await render(<Choices items={items} />);
  await userEvent.click(field);
  await expect.element(options.first()).toBeVisible();
  // The list must draw a small part of the 5000 rows at first; bringing the last drawn row into
  // view has to add more.
  expect(options.elements().length).toBeLessThan(200);
  const before = options.elements().length;
  options.elements().at(-1)?.scrollIntoView();
  await expect.poll(() => options.elements().length).toBeGreaterThan(before);
  // Among the numbers 0 to 4999 only 4321 contains these digits, and its row lies far beyond those
  // drawn at first.
  await userEvent.fill(field, "4321");
  await expect.element(options.first()).toHaveTextContent("Customer 4321");
});

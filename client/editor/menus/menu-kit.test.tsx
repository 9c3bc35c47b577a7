/*
 * Tries the toolbar button and the menu in a real browser: when a tooltip comes and goes, which
 * key caps it shows, and which items close their menu.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Menu } from "./menu";
import { MenuItem } from "./menu-item";
import { Toolbar } from "./toolbar";

test("a button says what it does once the pointer rests on it", async () => {
  await render(
    <Toolbar.Wrapper>
      <Toolbar.Button tooltip="Strikethrough" tooltipShortcut={["Mod", "Shift", "S"]} />
      <Toolbar.Button aria-label="Untitled" tooltipShortcut={["Mod", "U"]} />
    </Toolbar.Wrapper>,
  );
  await userEvent.hover(page.getByRole("button", { name: "Strikethrough" }));
  // The tooltip waits a moment, so its text isn't there straight after the hover.
  expect(page.getByText("Strikethrough").elements()).toEqual([]);
  await expect.element(page.getByText("Strikethrough")).toBeVisible();
  // These caps are those of a platform other than a Mac, where Mod would read ⌘.
  expect([...document.querySelectorAll("kbd")].map((key) => key.textContent)).toEqual(["Ctrl", "⇧", "S"]);
  await userEvent.hover(page.getByRole("button", { name: "Untitled" }));
  // Moving to a button that has a shortcut but no tooltip text takes the first tooltip away.
  expect(page.getByText("Strikethrough").elements()).toEqual([]);
});

test("a menu closes behind an item, unless the item leaves it open", async () => {
  const onClick = vi.fn();
  await render(
    <Menu trigger="Insert">
      <MenuItem label="Row" close={false} onClick={onClick} />
      <MenuItem label="Nothing" disabled onClick={onClick} />
      <MenuItem label="Table" onClick={onClick} />
    </Menu>,
  );
  await userEvent.click(page.getByRole("button", { name: "Insert" }));
  await userEvent.click(page.getByRole("button", { name: "Row" }));
  // Row still has the focus. The step down skips the disabled item and lands on Table, which makes
  // the second call and closes the menu.
  await userEvent.keyboard("{ArrowDown}{Enter}");
  expect(onClick).toHaveBeenCalledTimes(2);
  await expect.element(page.getByRole("dialog", { name: "Insert" })).not.toBeInTheDocument();
});

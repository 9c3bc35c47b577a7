/*
 * Runs the data table in a real browser and checks it by roles, measured widths and focus, as a
 * user would meet it. `renderTable` mounts eight items in three columns and returns helpers that
 * find rows and boxes by item number. Selection is read from the rows' `data-state` in the page,
 * not from the table's state, so changes are polled for until they are drawn.
 */
import type { ReactNode } from "react";
import { expect, test, vi } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { openView } from "@/client/testing/open-view";
import { DataTable, type DataTableProps } from "./data-table";
import type { DataTableColumn } from "./data-table-features";

interface Item {
  readonly id: string;
  readonly title: string;
}

/**
 * Stay below ten: `selected` reads a single digit from a row's text, and "Item 1" would also match
 * "Item 10".
 */
const items = Array.from({ length: 8 }, (_, index) => ({
  id: `item-${index + 1}`,
  title: `Item ${index + 1}`,
}));
/**
 * The sizes add up to 500, half the width that the resizing test gives the table. The button in
 * each row stands for any control that must keep its own clicks and keys.
 */
const columns: DataTableColumn<Item>[] = [
  { id: "title", header: "Title", size: 200, minSize: 80, cell: ({ row }) => row.original.title },
  { id: "updated_at", header: "Updated", size: 150, cell: () => <button type="button">Rename</button> },
  { id: "owner", header: "Owner", size: 150, cell: () => "Ana" },
];

type Props = Partial<DataTableProps<Item>>;

async function renderTable(props: Props = {}, around: (table: ReactNode) => ReactNode = (table) => table) {
  // Changes are laid over the first props, not over earlier changes, so whatever a call to
  // `change` leaves out returns to its first value.
  const table = (changes: Props) =>
    around(<DataTable columns={columns} data={items} getRowId={(item) => item.id} {...props} {...changes} />);
  const screen = await openView(table({}));
  await expect.element(screen.getByRole("table")).toBeVisible();
  const row = (number: number) => screen.getByRole("row", { name: `Item ${number}` });
  return {
    ...screen,
    row,
    box: (number: number) => row(number).getByRole("checkbox"),
    change: (changes: Props) => screen.rerender(table(changes)),
    selected: () =>
      [...document.querySelectorAll('tr[data-state="selected"]')].map((each) =>
        Number(each.textContent?.match(/\d/)),
      ),
  };
}

const archive = vi.fn<(items: Item[]) => void>();
/**
 * A single action is enough to make rows selectable and bring in the boxes.
 */
const bulkActions = [{ label: "Archive", onClick: archive }];

// Row 7 is the last one toggled when 5 is cleared with Shift, so 5 to 7 go and 3 and 4 remain.
test("Shift selects or clears all rows from the one toggled before", async () => {
  const { box, selected, getByRole } = await renderTable({ bulkActions });
  await box(3).click();
  await box(7).click({ modifiers: ["Shift"] });
  await expect.poll(selected).toEqual([3, 4, 5, 6, 7]);
  await box(5).click({ modifiers: ["Shift"] });
  await expect.poll(selected).toEqual([3, 4]);

  // Row 5 was toggled last. Had it outlived the clearing as a starting point, this click would
  // select 5, 6 and 7.
  await getByRole("button", { name: "Clear selection" }).click();
  await box(7).click({ modifiers: ["Shift"] });
  await expect.poll(selected, { message: "a cleared selection has no row to start from" }).toEqual([7]);
});

// With a part selected, the first click only empties the selection; it takes a second one to
// select every row.
test("the box over the rows clears any selection first, then selects all", async () => {
  const { box, selected, getByRole } = await renderTable({ bulkActions });
  await box(2).click();
  const all = getByRole("checkbox", { name: "Select all" });
  await expect.element(all).toHaveAttribute("aria-checked", "mixed");
  await all.click();
  await expect.poll(selected).toEqual([]);
  await all.click();
  await expect.poll(selected).toHaveLength(items.length);
  await getByRole("button", { name: "Archive" }).click();
  expect(archive).toHaveBeenLastCalledWith(items);
});

test("Space selects the row under the pointer, but a control that has the focus keeps its key", async () => {
  const { row, box, selected, getByRole } = await renderTable({ bulkActions }, (table) => (
    <>
      <input aria-label="Search" />
      {table}
    </>
  ));
  await row(4).hover();
  await userEvent.keyboard(" ");
  await expect.poll(selected).toEqual([4]);

  // The click adds 2 to the selected 4. Space then acts on the row under the pointer, though box 2
  // has the focus, and clears 4 again.
  await box(2).click();
  await row(4).hover();
  await userEvent.keyboard(" ");
  await expect.poll(selected, { message: "a box that was clicked doesn't hold the key back" }).toEqual([2]);

  // Focused by script so that the pointer stays over row 4. If the pointer still decided, 4 would
  // be selected instead of 6.
  (box(6).element() as HTMLElement).focus();
  await userEvent.keyboard(" ");
  await expect.poll(selected, { message: "a box reached by keyboard toggles its own row" }).toEqual([2, 6]);

  // Space on a focused button makes the browser fire a click, which this listener counts. That the
  // selection stayed as it was is checked at the end, together with the text field.
  const renamed = vi.fn();
  const button = row(7).getByRole("button").element() as HTMLElement;
  button.addEventListener("click", renamed);
  button.focus();
  await userEvent.keyboard(" ");
  expect(renamed).toHaveBeenCalledOnce();

  const search = getByRole("textbox");
  (search.element() as HTMLElement).focus();
  await userEvent.keyboard(" ");
  await expect.element(search).toHaveValue(" ");
  await expect.poll(selected).toEqual([2, 6]);
});

test("a record that is gone leaves the selection", async () => {
  const onRowSelectionChange = vi.fn();
  const { box, change, getByText } = await renderTable({ bulkActions, onRowSelectionChange });
  await box(1).click();
  await box(2).click();
  await expect.element(getByText("2 selected")).toBeVisible();
  await change({ data: items.slice(1) });
  await expect.element(getByText("1 selected")).toBeVisible();
  expect(onRowSelectionChange).toHaveBeenLastCalledWith({ "item-2": true });
  // Takes away only rows that aren't selected, so no further change may be reported: two clicks
  // and one dropped record make three calls. Waiting for "Item 5" to go makes sure the new data
  // was drawn before counting.
  await change({ data: items.slice(1, 4) });
  await expect.element(getByText("Item 5")).not.toBeInTheDocument();
  expect(onRowSelectionChange).toHaveBeenCalledTimes(3);
});

test("a dragged edge gives one column what the other loses, down to its least width", async () => {
  // Wide enough for the table's 1000 pixels, so that the expected widths hold.
  await page.viewport(1100, 600);
  const { getByRole } = await renderTable({ enableColumnResizing: true }, (table) => (
    <div style={{ width: 1000 }}>{table}</div>
  ));
  const widths = () =>
    getByRole("columnheader")
      .elements()
      .map((each) => each.getBoundingClientRect().width);
  // Sizes 200, 150 and 150 fill 1000 pixels, each drawn at twice its size.
  expect(widths()).toEqual([400, 300, 300]);
  expect(getByRole("separator").elements(), "the last column has no edge to drag").toHaveLength(2);

  const edge = getByRole("separator", { name: "Resize Title" });
  // `x: 4` is the middle of the 8 pixel handle, so the pointer starts 4 pixels left of the edge.
  const drag = (to: number) =>
    userEvent.dragAndDrop(edge, getByRole("table"), {
      sourcePosition: { x: 4, y: 10 },
      targetPosition: { x: to, y: 10 },
    });
  // From 396 to 446 is 50 pixels, or 25 in size: 225 and 125, drawn as 450 and 250.
  await drag(446);
  await expect.poll(widths).toEqual([450, 250, 300]);
  // Asks for far less than the column's `minSize` of 80, so it stops at 160 drawn pixels and its
  // neighbour takes the remaining 540.
  await drag(10);
  await expect.poll(widths).toEqual([160, 540, 300]);

  // One press adds 16 to the size, hence 32 to the drawn width.
  (edge.element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowRight}");
  await expect.poll(widths).toEqual([192, 508, 300]);
});

test("the head row's menu hides a column in head and body", async () => {
  const { getByRole, getByText } = await renderTable({ initialColumnVisibility: { owner: false } });
  expect(getByText("Ana").elements()).toHaveLength(0);
  await getByRole("columnheader", { name: "Title" }).click({ button: "right" });
  // The menu names the column by its id, the head by its title "Updated". The menu stays open
  // after a choice, so both columns are switched before Escape.
  await getByRole("menuitemcheckbox", { name: "Updated at" }).click();
  await getByRole("menuitemcheckbox", { name: "Owner" }).click();
  await userEvent.keyboard("{Escape}");
  await expect.element(getByRole("columnheader", { name: "Updated" })).not.toBeInTheDocument();
  // The only buttons in this table are those of the hidden column, so none left means that its
  // body cells went too.
  expect(getByRole("button").elements()).toHaveLength(0);
  expect(getByText("Ana").elements()).toHaveLength(items.length);
});

test("a linked row opens from its text, not from the controls in its cells", async () => {
  const { row, address } = await renderTable({ getRowLinkProps: ({ id }) => ({ to: `/m/${id}` }) as never });
  await row(3).getByRole("button").click();
  expect(address()).toBe("/");
  await row(3).getByText("Ana").click();
  await expect.poll(address).toBe("/m/item-3");
});

test("each row has its own context menu; one without leaves the click to the platform", async () => {
  const rename = vi.fn();
  const { row, getByRole } = await renderTable({
    // For the first item this gives false, which counts as having no menu.
    buildContextMenuContent: ({ id }) =>
      id !== "item-1" && <ContextMenuItem onClick={() => rename(id)}>Rename {id}</ContextMenuItem>,
  });
  // Listens in the capture phase on the window, ahead of the handlers further down. The events are
  // kept and `defaultPrevented` is read only after the click, when those handlers have run.
  const clicks: Event[] = [];
  const listen = (event: Event) => clicks.push(event);
  window.addEventListener("contextmenu", listen, true);
  await row(1).click({ button: "right" });
  window.removeEventListener("contextmenu", listen, true);
  expect(clicks.map((click) => click.defaultPrevented)).toEqual([false]);
  expect(getByRole("menu").elements()).toHaveLength(0);

  for (const number of [2, 5]) {
    await row(number).click({ button: "right" });
    await getByRole("menuitem", { name: `Rename item-${number}` }).click();
    // The next right click waits until the menu is gone, so each entry found belongs to the row
    // just clicked.
    await expect.element(getByRole("menu")).not.toBeInTheDocument();
  }
  expect(rename.mock.calls).toEqual([["item-2"], ["item-5"]]);
});

test("rows before the data stay when there is none", async () => {
  const { getByRole } = await renderTable({
    data: [],
    beforeRows: [
      { id: "new", content: "New item" },
      { id: "import", content: "Import" },
    ],
  });
  const texts = getByRole("row")
    .elements()
    .map((each) => each.textContent);
  // The head row is left out. The message follows the extra rows instead of replacing them.
  expect(texts.slice(1)).toEqual(["New item", "Import", "No results."]);
});

// Sized and unsized tables are drawn by different components, and the head must stick in both.
test.each([true, false])(
  "the head row stays in view over a long list (sized columns: %s)",
  async (isSized) => {
    const { getByRole } = await renderTable({ enableColumnResizing: isSized }, (table) => (
      <div data-testid="list" style={{ height: 150, width: 300, overflowY: "auto" }}>
        {table}
      </div>
    ));
    // If the list weren't found, its top would be undefined and the comparison below would fail
    // rather than pass unnoticed.
    const list = document.querySelector("[data-testid=list]");
    list?.scrollTo(0, 120);
    const head = getByRole("columnheader", { name: "Title" }).element();
    // Some browsers move it with the next frame.
    await expect.poll(() => head.getBoundingClientRect().top).toBe(list?.getBoundingClientRect().top);
  },
);

test("in place of rows there is room for any message, and none for column titles", async () => {
  // The padding makes the message far taller than the least height of its cell, so the table has
  // to grow with it.
  const { getByText, getByRole } = await renderTable({
    data: [],
    enableColumnResizing: true,
    emptyState: <p style={{ paddingTop: 300 }}>No canvases yet</p>,
    tableHeaderClassName: "hidden",
  });
  expect(getByText("Title").element().checkVisibility()).toBe(false);
  const bottom = (drawn: Locator) => drawn.element().getBoundingClientRect().bottom;
  // The browser knows the message's width, and with it the table's height, a frame later.
  await expect.poll(() => bottom(getByRole("table"))).toBeGreaterThan(bottom(getByText("No canvases yet")));
});

// The table is at least 2000 pixels wide, so its own middle lies elsewhere than that of the
// container. The two centres may differ by less than half a pixel.
test("in a narrow window a message stands in the middle of what is seen of the table", async () => {
  const { getByText } = await renderTable({
    data: [],
    enableColumnResizing: true,
    emptyState: <p>No canvases yet</p>,
    className: "min-w-[2000px]",
  });
  const { left, right } = getByText("No canvases yet").element().getBoundingClientRect();
  const seen = document.querySelector("[data-slot=table-container]")?.getBoundingClientRect();
  expect((left + right) / 2).toBeCloseTo(((seen?.left ?? 0) + (seen?.right ?? 0)) / 2, 0);
});

test("an empty table says so only once nothing is on its way", async () => {
  const { change, getByText, getByRole } = await renderTable({ data: [], isLoading: true });
  await expect.element(getByRole("status")).toHaveTextContent("Loading");
  expect(getByText("No results.").query()).toBeNull();
  await change({ isLoading: false });
  await expect.element(getByText("No results.")).toBeVisible();
  // Loading with rows at hand is a refresh: the rows stay and no loading shape appears.
  await change({ data: items, isLoading: true });
  await expect.element(getByRole("row", { name: "Item 3" }), { message: "known rows stay" }).toBeVisible();
  expect(getByRole("status").query()).toBeNull();
});

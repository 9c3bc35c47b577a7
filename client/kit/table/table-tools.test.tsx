/*
 * Runs the tools around a table in a real browser page and checks what a user would see: the
 * address after sorting, the place and buttons of the bulk action bar, the reports of the filter
 * tabs and the clearing of a filter chip. Mock callbacks stand in for the owner of the state, so a
 * component shows a new value only when a test renders it again. Results that arrive after a click
 * are polled or awaited.
 */
import { useRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { openView } from "@/client/testing/open-view";
import { BulkActionBar } from "./bulk-action-bar";
import { FilterTabs } from "./filter-tabs";
import { FilterTriggerButton } from "./filter-trigger-button";
import { readSortDirection } from "./sort-directions";
import { SortHeader } from "./sort-header";

test("sorting goes down, up and off in the address, and the way back skips it", async () => {
  const { router, getByRole } = await openView(
    <SortHeader sortKey="created_at" title="Created at" analyticsPrefix="canvases" />,
    { address: "/before" },
  );
  const { history } = router;
  // The entry to sort in, pushed on top of "/before". Its query has to survive each change of the
  // sort.
  history.push("/?query=a");
  const header = getByRole("button", { name: "Created at" });
  for (const address of [
    "/?query=a&sort_by=created_at&sort_direction=desc",
    "/?query=a&sort_by=created_at&sort_direction=asc",
    "/?query=a",
  ]) {
    await header.click();
    await expect.poll(() => history.location.href).toBe(address);
  }
  // One step back passes all three sort changes, which holds only if each replaced the current
  // entry instead of adding one.
  history.back();
  expect(history.location.href).toBe("/before");
});

// Matching is exact: other case, other words and other types all count as no direction.
test.each([
  ["asc", "asc"],
  ["desc", "desc"],
  ["DESC", undefined],
  ["down", undefined],
  [1, undefined],
])("an address that sorts %j sorts %j", (value, direction) => {
  expect(readSortDirection(value)).toBe(direction);
});

function Bar({ count, onArchive }: { count: number; onArchive: (rows: number[]) => void }) {
  const anchor = useRef<HTMLDivElement>(null);
  // With the left margin of 100, the anchor's middle lies at 100 + 200 / 2 = 200, and at 100 + 100
  // / 2 = 150 once narrowed.
  const [width, setWidth] = useState(200);
  return (
    <>
      <button type="button" onClick={() => setWidth(100)}>
        Narrow
      </button>
      <div ref={anchor} style={{ marginLeft: 100, width, height: 10 }} />
      <BulkActionBar
        selectedCount={count}
        selectedRows={[1, 2]}
        actions={[
          { label: "Archive", onClick: onArchive },
          { label: "Share", disabled: true, tooltipLabel: "Only admins can share", onClick: onArchive },
        ]}
        secondaryActions={[{ label: "Delete", variant: "destructiveSubtle", onClick: onArchive }]}
        onClearSelection={() => {}}
        anchorRef={anchor}
      />
    </>
  );
}

test("the bar stands over its table, hands over the rows and goes with the selection", async () => {
  const archive = vi.fn();
  const screen = await render(<Bar count={0} onArchive={archive} />);
  // A locator looks the bar up anew at each use, so this one serves before the bar exists, while
  // it shows and after it has gone.
  const bar = screen.getByRole("toolbar");
  expect(bar.elements()).toHaveLength(0);

  await screen.rerender(<Bar count={2} onArchive={archive} />);
  await expect.element(screen.getByText("2 selected")).toBeVisible();
  // Measured again on every poll, since the bar may take a moment to follow its anchor; rounding
  // drops fractions of a pixel.
  const middle = () => {
    const { left, width } = bar.element().getBoundingClientRect();
    return Math.round(left + width / 2);
  };
  await expect.poll(middle).toBe(200);
  await screen.getByRole("button", { name: "Narrow" }).click();
  await expect.poll(middle).toBe(150);

  await bar.getByRole("button", { name: "Archive" }).click();
  expect(archive).toHaveBeenLastCalledWith([1, 2]);
  await expect.element(bar.getByRole("button", { name: "Share" })).toBeDisabled();
  await bar.getByRole("button", { name: "More actions" }).click();
  await screen.getByRole("menuitem", { name: "Delete" }).click();
  // Every action shares the one mock: the first call came from Archive, the second from Delete,
  // and the disabled Share added none.
  expect(archive).toHaveBeenCalledTimes(2);

  await screen.rerender(<Bar count={0} onArchive={archive} />);
  await expect.element(bar).not.toBeInTheDocument();
});

test("the bar keeps all its buttons in a narrow window", async () => {
  await page.viewport(320, 600);
  const labels = ["Share", "Move to folder", "Remove from folder", "Delete"];
  const screen = await render(
    <BulkActionBar
      selectedCount={2}
      selectedRows={[1, 2]}
      actions={labels.map((label) => ({ label, onClick: () => {} }))}
      onClearSelection={() => {}}
    />,
  );
  // A ratio of 1 asks for the whole element, so a button cut off at the window's edge fails.
  await expect.element(screen.getByRole("button", { name: "Clear selection" })).toBeInViewport({ ratio: 1 });
  await expect.element(screen.getByText("2 selected")).toBeInViewport({ ratio: 1 });
});

test("only another filter of a row reports a change", async () => {
  const change = vi.fn();
  const items = [
    { value: "all", label: "All" },
    { value: "mine", label: "Mine" },
    { value: "shared", label: "Shared", disabled: true },
  ];
  const screen = await render(
    <FilterTabs
      items={items}
      value="all"
      onValueChange={change}
      analyticsIdPrefix="view"
      aria-label="Filter"
    />,
  );
  await screen.getByRole("button", { name: "All" }).click();
  // Without force the click would wait for the disabled button to become enabled and time out.
  await screen.getByRole("button", { name: "Shared" }).click({ force: true });
  expect(change).not.toHaveBeenCalled();
  await screen.getByRole("button", { name: "Mine" }).click();
  expect(change).toHaveBeenCalledExactlyOnceWith("mine");
  // The mock doesn't feed "mine" back as the value, so "All" stays pressed: the tabs show what
  // they are given, not what was clicked last.
  await expect.element(screen.getByRole("button", { pressed: true })).toHaveTextContent("All");
});

test("a chip's cross clears the filter and leaves its menu closed", async () => {
  const clear = vi.fn();
  const screen = await render(
    <DropdownMenu>
      <DropdownMenuTrigger
        render={<FilterTriggerButton label="Status" prefix="Status:" value="Active" onClear={clear} />}
      />
      <DropdownMenuContent>
        <DropdownMenuItem>Active</DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>,
  );
  await screen.getByRole("button", { name: "Clear filter", exact: true }).click();
  expect(clear).toHaveBeenCalledOnce();
  // Has to come before the next click, which opens the menu: it shows that pressing the cross
  // never reached the trigger around it.
  expect(screen.getByRole("menu").elements()).toHaveLength(0);
  // While the menu is closed, the chip's value is the one match for this text; the open menu would
  // add an item of the same name.
  await userEvent.click(screen.getByText("Active"));
  await expect.element(screen.getByRole("menu")).toBeVisible();
});

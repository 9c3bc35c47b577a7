/*
 * Tests the search field alone, behind its button and within a routed page. Only setTimeout and
 * clearTimeout are faked, so a test decides when typing has rested, while focus and clicks stay
 * the browser's own. The mock and the field's locator are shared by the tests.
 */
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { openView } from "@/client/testing/open-view";
import { ExpandingSearchInput } from "./expanding-search-input";
import { ListSearchInput } from "./list-search-input";

const onSearch = vi.fn<(text: string) => void>();
const field = page.getByRole("searchbox");

beforeEach(() => {
  onSearch.mockClear();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  // Vitest runs a function returned from here after the test.
  return () => vi.useRealTimers();
});

test("one word costs one search, and clearing it drops the search on its way", async () => {
  await render(<ListSearchInput onSearch={onSearch} />);
  await field.fill("a");
  vi.advanceTimersByTime(299);
  // Starts the wait of 300 ms anew, which is why 598 ms pass without a search.
  await field.fill("ab");
  vi.advanceTimersByTime(299);
  expect(onSearch).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onSearch.mock.calls).toEqual([["ab"]]);

  await field.fill("abc");
  await page.getByRole("button", { name: "Clear search" }).click();
  // Well past the time at which "abc" would have been searched for.
  vi.advanceTimersByTime(1000);
  expect(onSearch.mock.calls).toEqual([["ab"], [""]]);
  await expect.element(field).toHaveFocus();
  await expect.element(field).toHaveValue("");
});

test("what is typed is kept while the list's own search changes, and gives way once nobody types", async () => {
  const later = vi.fn<(text: string) => void>();
  const screen = await render(<ListSearchInput initialValue="plan" onSearch={onSearch} />);
  await field.fill("plans");
  // The page draws anew for another reason, with another handler, before typing rests.
  await screen.rerender(<ListSearchInput initialValue="teams" onSearch={later} />);
  await expect.element(field).toHaveValue("plans");
  vi.advanceTimersByTime(300);
  // The wait began under the first handler, but the one of the latest render is called.
  expect(later.mock.calls).toEqual([["plans"]]);

  // The button that clears comes next after the field, so it takes two steps to leave both.
  await userEvent.tab();
  await userEvent.tab();
  await expect.element(field).toHaveValue("teams");
});

test("whoever opens another page right after typing isn't called back by the search", async () => {
  const { router } = await openView(<ListSearchInput onSearch={onSearch} />);
  await field.fill("plan");
  void router.navigate({ to: "/m/memo_1" as never });
  vi.advanceTimersByTime(300);
  // Typing again shows that the field still searches, and that only the text from before the
  // navigation was dropped.
  await field.fill("plans");
  vi.advanceTimersByTime(300);
  expect(onSearch.mock.calls).toEqual([["plans"]]);
});

/**
 * Hands the search back as the initial value, as a list does, so that "Show all" empties the field
 * from outside.
 */
function Search() {
  const [query, setQuery] = useState("");
  return (
    <>
      <ExpandingSearchInput label="Search automations" initialValue={query} onSearch={setQuery} />
      <button type="button" onClick={() => setQuery("")}>
        Show all
      </button>
    </>
  );
}

test.each([600, 1200])("at %d px whoever leaves the field isn't called back to it", async (width) => {
  await page.viewport(width, 600);
  await render(<Search />);
  // At 1200 px the field is there from the start and the button is hidden.
  if (width < 1000) await page.getByRole("button", { name: "Search automations" }).click();
  await field.fill("plan");
  vi.advanceTimersByTime(300);
  const showAll = page.getByRole("button", { name: "Show all" });
  await showAll.click();
  await expect.element(showAll).toHaveFocus();
  await expect.element(field).toHaveValue("");
});

test("without room the field opens from a button, and closes again when left empty", async () => {
  await page.viewport(600, 600);
  await render(<Search />);
  const button = page.getByRole("button", { name: "Search automations" });
  // The field is mounted but hidden by a class, and a locator by role passes over hidden elements.
  await expect.element(field).not.toBeInTheDocument();
  await button.click();
  await expect.element(field).toHaveFocus();
  await expect.element(button).not.toBeInTheDocument();
  await userEvent.tab();
  await expect.element(button).toBeVisible();
});

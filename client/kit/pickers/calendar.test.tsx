/*
 * Runs the calendar in a real browser, because the checks read computed styles, focus and native
 * drop-downs. They cover the data attributes of selected days, the rounding of a range at a week's
 * edge, keyboard movement across months, month names and the mirrored arrows. Everything is fixed
 * to March 2027, so weekdays and neighbouring months are known.
 */
import type { DayPickerProps } from "react-day-picker";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Calendar } from "./calendar";

/**
 * Months count from 0, so 2 is March.
 */
const march = new Date(2027, 2, 1);
const day = (date: number) => new Date(2027, 2, date);
/**
 * The ordinal ending closes the number: the pattern for 1 finds "March 1st" but not "March 13th".
 */
const button = (date: number) => page.getByRole("button", { name: new RegExp(`March ${date}(st|nd|rd|th)`) });
/**
 * Gives the texts of the flagged buttons in page order, so the expected days must be listed in
 * that order.
 */
const flagged = (flag: string) =>
  [...document.querySelectorAll(`button[data-${flag}=true]`)].map((element) => element.textContent);

test.each<[string, DayPickerProps, Record<string, string[]>]>([
  [
    "one day",
    { mode: "single", selected: day(10) },
    { "selected-single": ["10"], "range-start": [], "range-middle": [] },
  ],
  [
    "a range",
    { mode: "range", selected: { from: day(10), to: day(13) } },
    {
      "selected-single": [],
      "range-start": ["10"],
      "range-middle": ["11", "12"],
      "range-end": ["13"],
    },
  ],
])("says how days are selected: %s", async (_, selection, expected) => {
  await render(<Calendar defaultMonth={march} showOutsideDays={false} {...selection} />);
  // Only the flags that a row names are compared; an empty list demands that no day carries the
  // flag.
  for (const [flag, days] of Object.entries(expected)) expect(flagged(flag)).toEqual(days);
});

test("a range that begins on the last day of a week is round on both sides there", async () => {
  // 13 March 2027 is a Saturday.
  await render(<Calendar mode="range" selected={{ from: day(13), to: day(16) }} defaultMonth={march} />);
  // The button is round by itself, so the corners are measured on the cell around it. There the
  // start rounds one side and the row's last place the other.
  const cell = button(13).element().parentElement as Element;
  const { borderTopLeftRadius, borderTopRightRadius } = getComputedStyle(cell);
  expect([borderTopLeftRadius, borderTopRightRadius]).not.toContain("0px");
});

test("the arrow keys move the focus from day to day and on into the next month", async () => {
  await render(<Calendar mode="single" defaultMonth={march} selected={day(30)} />);
  button(30).element().focus();
  await userEvent.keyboard("{ArrowRight}");
  await expect.element(button(31)).toHaveFocus();
  await userEvent.keyboard("{ArrowRight}");
  await expect.element(page.getByText("April 2027")).toBeVisible();
  // The day helper only knows names in March, so the first of April is recognised by the focused
  // element's text.
  await expect.poll(() => document.activeElement?.textContent).toBe("1");
});

test("months are chosen by short names, or by the caller's", async () => {
  const dropdown = { captionLayout: "dropdown", defaultMonth: march } as const;
  const screen = await render(<Calendar {...dropdown} />);
  const months = page.getByRole("combobox", { name: /month/i });
  await userEvent.selectOptions(months, "Sep");
  await expect.element(page.getByRole("grid", { name: "September 2027" })).toBeVisible();
  await screen.rerender(
    <Calendar {...dropdown} formatters={{ formatMonthDropdown: (date) => `M${date.getMonth() + 1}` }} />,
  );
  // The options' texts run together, so M1 followed by M2 shows that the caller's formatter
  // replaced the short names.
  await expect.element(months).toHaveTextContent("M1M2");
});

test("in a page that reads from right to left, the way back points right", async () => {
  await render(<Calendar dir="rtl" defaultMonth={march} />);
  const chevron = page
    .getByRole("button", { name: /previous/i })
    .element()
    .querySelector("svg") as Element;
  expect(getComputedStyle(chevron).rotate).toBe("180deg");
});

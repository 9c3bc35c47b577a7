/*
 * Checks when a newly opened page may take the focus, and when taking it draws a ring.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { focusPage, isFocusFreeForPage, noticeNewPage } from "./focus-page";

test.each([
  { pressed: "Home", free: true },
  { pressed: "Notifications", free: false },
  { pressed: "Search", free: false },
  { pressed: "Good morning", free: true },
])("a page that comes after a press on $pressed may take the focus: $free", async ({ pressed, free }) => {
  document.body.innerHTML = `
    <button type="button">Home</button>
    <button type="button">Notifications</button>
    <input aria-label="Search" />
    <p>Good morning</p>`;
  const part = (name: string) => page.getByLabelText(name).or(page.getByText(name));
  await part("Home").click();
  // Keeps Home as the asker, so it has to come between the two presses: Notifications and Search
  // then hold the focus outside it, while the paragraph leaves it with the body.
  noticeNewPage();
  await part(pressed).click();
  expect(isFocusFreeForPage()).toBe(free);
});

test("only who goes by the keys sees a ring around the page", async () => {
  document.body.innerHTML = `<input aria-label="Search" /><button type="button">Back</button><main>Plan</main>`;
  const search = page.getByLabelText("Search");
  await search.click();
  await userEvent.keyboard("plan");
  focusPage();
  expect(document.querySelector("main:focus-visible")).not.toBeNull();

  await search.click();
  await userEvent.keyboard("plan");
  // The typing has just marked the keys as the last input, as in the first half. This move of the
  // mouse alone makes the difference to the ring.
  await page.getByText("Back").hover();
  focusPage();
  expect(document.querySelector("main:focus")).not.toBeNull();
  expect(document.querySelector("main:focus-visible")).toBeNull();
});

/*
 * Presses parts of a small page in the browser, then lets a late answer ask for the focus, and
 * checks both what the call tells and where the focus ends up.
 */
import { beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { focusAfterWait } from "./focus-after-wait";

beforeEach(() => {
  document.body.innerHTML = `
    <section>
      <input aria-label="Reply" />
      <button type="button">Send</button>
      <button type="button">Mention</button>
    </section>
    <p>Notes of the day</p>
    <input aria-label="Title" />
    <div aria-label="Document" contenteditable>Plan</div>
    <button type="button">Share</button>`;
});

// The section is the asker. Mention lies in it, and a press on the plain paragraph leaves the
// focus with the body, so both are free. The last three take the focus outside the section and
// keep it.
test.each([
  { pressed: "Send", taken: true },
  { pressed: "Mention", taken: true },
  { pressed: "Notes of the day", taken: true },
  { pressed: "Title", taken: false },
  { pressed: "Document", taken: false },
  { pressed: "Share", taken: false },
])("a late answer to a comment takes the focus after a press on $pressed: $taken", async (each) => {
  const part = (name: string) => page.getByLabelText(name).or(page.getByText(name));
  const send = part("Send");
  await send.click();
  await part(each.pressed).click();
  // Many a button goes while the service works.
  send.element().remove();
  const reply = part("Reply");
  expect(focusAfterWait(reply.element() as HTMLElement, document.querySelector("section"))).toBe(each.taken);
  await expect.element(each.taken ? reply : part(each.pressed)).toHaveFocus();
});

test("a part that can't be seen any more has no say", () => {
  const [reply, title] = document.querySelectorAll("input");
  title?.focus();
  // The check follows at once, when the hidden field may still be the active element, so its
  // visibility has to decide.
  title?.setAttribute("style", "display: none");
  expect(focusAfterWait(reply)).toBe(true);
});

test("a page that had the focus as a whole has no say over who writes in it", () => {
  document.body.innerHTML = `<main tabindex="-1"><input aria-label="Title" /><input aria-label="Reply" /></main>`;
  const [title, reply] = document.querySelectorAll("input");
  const page = document.querySelector("main");
  title?.focus();
  // The title lies in main, but main doesn't count as an asker, or a field anywhere on the page
  // would lose its focus to the reply.
  expect(focusAfterWait(reply, page)).toBe(false);
  page?.focus();
  expect(focusAfterWait(reply, page)).toBe(true);
});

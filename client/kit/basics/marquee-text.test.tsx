/*
 * Checks that a long text doesn't swap the element under the pointer when hovering makes it
 * scroll.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { MarqueeText } from "./marquee-text";

test("a press that begins as a long text starts to scroll still ends on the same element", async () => {
  const text = "Draft the beta invitation for teams that joined the waiting list";
  const screen = await render(
    <a href="#there" style={{ display: "flex", width: 120 }}>
      <MarqueeText text={text} />
    </a>,
  );
  const link = screen.getByRole("link").element();
  const { left, top } = link.getBoundingClientRect();
  // A point 30 pixels in and 5 down from the link's corner, measured once so that both readings
  // hit the same place.
  const underPointer = () => document.elementFromPoint(left + 30, top + 5);
  const pressed = underPointer();
  await userEvent.hover(link);
  // The text standing there twice is the sign that scrolling has begun.
  await expect.poll(() => link.textContent).toBe(text + text);
  // `toBe` compares identity, so a new element with the same words would fail.
  expect(underPointer()).toBe(pressed);
});

/*
 * Renders a wrapped element in a real browser and checks that a changed value adds the highlight
 * class next to whatever classes the element already has.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { HighlightOnChange } from "./highlight-on-change";

const count = (value: number, className?: string) => (
  <HighlightOnChange property={value}>
    <output className={className}>{value}</output>
  </HighlightOnChange>
);

test("a change lights its element up beside the element's own classes", async () => {
  const screen = await render(count(1));
  const output = page.getByRole("status");
  // An element without classes gets no class attribute at all, not an empty one.
  expect(output.element().hasAttribute("class")).toBe(false);
  await screen.rerender(count(2));
  // The class comes an animation frame after the change, hence the wait.
  await vi.waitFor(() => expect(output.element().className).toBe("animate-highlight"));
  await screen.rerender(count(2, "font-medium"));
  expect(output.element().className).toBe("font-medium animate-highlight");
});

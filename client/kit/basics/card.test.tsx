import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { openView } from "@/client/testing/open-view";
import { Card } from "./card";
import { CoverLink } from "./cover-link";

test("a card leads to its page from everywhere but its own buttons", async () => {
  const follow = vi.fn((event: Event | { preventDefault: () => void }) => event.preventDefault());
  const install = vi.fn();
  await openView(
    <Card>
      <CoverLink to="/" aria-label="View Support Reply" onClick={follow} />
      <h3>Support Reply</h3>
      <button type="button" onClick={install}>
        Install
      </button>
    </Card>,
  );
  await page.getByRole("button", { name: "Install" }).click();
  expect(install).toHaveBeenCalledOnce();
  expect(follow).not.toHaveBeenCalled();
  // Where the words stand, the link lies over them.
  const { x, y, width, height } = page.getByRole("heading").element().getBoundingClientRect();
  expect(document.elementFromPoint(x + width / 2, y + height / 2)?.getAttribute("aria-label")).toBe(
    "View Support Reply",
  );
});

/*
 * Checks in a real browser how a card shares the pointer between its `CoverLink` and its other
 * controls. The button has to keep its clicks, even once it is disabled, while the link takes
 * those on the plain text.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { Button } from "@/client/kit/buttons/button";
import { openView } from "@/client/testing/open-view";
import { Card } from "./card";
import { CoverLink } from "./cover-link";

/**
 * Disables itself on the first click, so the second click of a double one meets a disabled button.
 */
function Install({ onInstall }: { readonly onInstall: () => void }) {
  const [isInstalling, setIsInstalling] = useState(false);
  const install = () => {
    setIsInstalling(true);
    onInstall();
  };
  return (
    <Button disabled={isInstalling} onClick={install}>
      Install
    </Button>
  );
}

test("a card leads to its page from everywhere but its own buttons", async () => {
  // Cancels the navigation, so that a click which did reach the link would be counted without
  // leaving the page.
  const follow = vi.fn((event: Event | { preventDefault: () => void }) => event.preventDefault());
  const install = vi.fn();
  await openView(
    <Card>
      <CoverLink to="/" aria-label="View Support Reply" onClick={follow} />
      <h3>Support Reply</h3>
      <Install onInstall={install} />
    </Card>,
  );
  await page.getByRole("button", { name: "Install" }).dblClick();
  expect(install).toHaveBeenCalledOnce();
  expect(follow).not.toHaveBeenCalled();
  // Where the words stand, the link lies over them.
  const { x, y, width, height } = page.getByRole("heading").element().getBoundingClientRect();
  // Asks the browser what lies topmost at the middle of the heading: the link, although the
  // heading comes after it in the markup.
  expect(document.elementFromPoint(x + width / 2, y + height / 2)?.getAttribute("aria-label")).toBe(
    "View Support Reply",
  );
});

import "@/client/testing/desktop-host";
import { Link } from "@tanstack/react-router";
import { useState } from "react";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { bootSecondaryWindow } from "./boot-secondary-window";

function Notes() {
  const [clicks, setClicks] = useState(0);
  // The second click makes the count 2, and the next drawing throws.
  if (clicks > 1) throw new Error("Too many");
  return (
    <>
      <Link to="/m/$canvasId" params={{ canvasId: "memo_1" }} search={{ chatId: "chat_1" } as never}>
        Open notes
      </Link>
      <button type="button" onClick={() => setClicks(clicks + 1)}>
        {clicks} clicks
      </button>
    </>
  );
}

test("a small window opens its links in the main one, shows the host's theme and outlives a failing view", async () => {
  desktopHost.answer("get-access-token", () => null);
  const container = document.body.appendChild(document.createElement("div"));
  await bootSecondaryWindow(container, { windowType: "transcription", Page: Notes });
  await page.getByRole("button", { name: "0 clicks" }).click();
  await page.getByRole("link", { name: "Open notes" }).click();
  // The host gets the whole address, search included, not just the path.
  await expect
    .poll(() => desktopHost.heard("transcription-window:navigate"))
    .toEqual([{ href: "/m/memo_1?chatId=chat_1" }]);
  // Still 1 and not 0: following the link has not cost the page its state.
  await expect.element(page.getByRole("button", { name: "1 clicks" })).toBeVisible();

  desktopHost.tell("app-theme-changed", { theme: "dark" });
  await expect.poll(() => document.documentElement.dataset.theme).toBe("dark");

  // This click brings the count to 2, so the boundary's view takes the page's place.
  await page.getByRole("button", { name: "1 clicks" }).click();
  await page.getByRole("button", { name: "Try again" }).click();
  // Trying again mounts a new page, whose count is back at 0.
  await expect.element(page.getByRole("button", { name: "0 clicks" })).toBeVisible();
  container.remove();
});

test("the quick-ask window stays what it is when something in its chat leads to another page", async () => {
  const container = document.body.appendChild(document.createElement("div"));
  await bootSecondaryWindow(container, { windowType: "global-ask", Page: Notes });
  await page.getByRole("link", { name: "Open notes" }).click();
  await expect
    .poll(() => desktopHost.heard("global-ask-window:navigate"))
    .toEqual([{ href: "/m/memo_1?chatId=chat_1" }]);
  // The link is still there, so the window has returned to its own page.
  await expect.element(page.getByRole("link", { name: "Open notes" })).toBeVisible();
  container.remove();
});

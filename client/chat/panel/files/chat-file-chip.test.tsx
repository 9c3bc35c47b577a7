/*
 * Checks in a real browser what a click on ChatFileChip does: an image opens in a dialog, and a
 * text file is downloaded. Both tests build their chip with chipOf and differ in name and content
 * type.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { FileRecord } from "@/api/types";
import { ChatFileChip } from "./chat-file-chip";

/**
 * An inline image, so the picture loads without a server.
 */
const PICTURE = "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/%3E";

/**
 * Both kinds get the same signed_url, so it is the content type that makes the difference. The
 * cast lets the record leave out other fields.
 */
function chipOf(filename: string, content_type: string) {
  const file = { id: "file_1", filename, content_type, signed_url: PICTURE } as FileRecord;
  return render(<ChatFileChip file={file} align="end" analyticsId="open-chat-file-attachment" />);
}

test("a picture of the chat opens in full", async () => {
  await chipOf("regions.svg", "image/svg+xml");
  await page.getByRole("button", { name: "regions.svg" }).click();
  await expect.element(page.getByRole("dialog", { name: "regions.svg" })).toBeVisible();
  // Closing by keyboard must bring the focus back to the chip, or keyboard users lose their place.
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("button", { name: "regions.svg" })).toHaveFocus();
});

test("any other file is saved under its name", async () => {
  const saved: string[] = [];
  // Catches the click on the download link and cancels it, so the browser neither leaves the page
  // nor saves a file. Clicks on anything but a link pass through.
  const keep = (event: MouseEvent) => {
    if (!(event.target instanceof HTMLAnchorElement)) return;
    event.preventDefault();
    saved.push(`${new URL(event.target.href).pathname} ${event.target.download}`);
  };
  document.addEventListener("click", keep);
  await chipOf("plan.txt", "text/plain");
  await page.getByRole("button", { name: "plan.txt" }).click();
  document.removeEventListener("click", keep);
  // An entry is the link's path, a space and the name to save under, so one pattern checks both.
  // Comparing the whole array also shows that just one link was clicked.
  expect(saved).toEqual([expect.stringMatching(/\/files\/file_1\/view plan\.txt$/)]);
});

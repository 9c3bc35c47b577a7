import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { EmojiPicker, EmojiPickerContent } from "./emoji-picker";

const emoji = page.getByRole("gridcell");

// The first test of this file: once loaded, the emoji stay.
test("emoji that fail to load can be asked for again", async () => {
  vi.stubGlobal("fetch", () => Promise.reject(new TypeError("Failed to fetch")));
  // The library keeps its data in the browser, where another test can have left it.
  const storage = vi.spyOn(Storage.prototype, "getItem").mockReturnValue(null);
  await render(
    <EmojiPicker className="h-72">
      <EmojiPickerContent showCategoryHeaders={false} />
    </EmojiPicker>,
  );
  await expect.element(page.getByRole("alert")).toHaveTextContent("The emoji couldn't be loaded.");
  vi.unstubAllGlobals();
  storage.mockRestore();
  await userEvent.click(page.getByRole("button", { name: "Try again" }));
  await expect.element(emoji.first()).toBeVisible();
});

test("without headers the rows of all groups are drawn, one after the other", async () => {
  await render(
    <EmojiPicker className="h-72">
      <EmojiPickerContent showCategoryHeaders={false} />
    </EmojiPicker>,
  );
  await expect.poll(() => emoji.elements().length).toBeGreaterThan(80);
  expect(page.getByText("Smileys & emotion").elements()).toHaveLength(0);
});

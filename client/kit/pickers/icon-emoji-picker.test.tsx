/*
 * Checks the combined picker in a browser: which tab is open as the value changes, when the clear
 * button exists and can be pressed, and how an icon or emoji is chosen by keyboard. The tests go
 * through roles and visible names, so they also depend on the labels that the tabs, icons and
 * emoji carry.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { IconEmojiPicker, type IconEmojiPickerProps } from "./icon-emoji-picker";

const openTab = () => page.getByRole("tab", { selected: true });
const clear = page.getByRole("button", { name: "Remove icon" });

// The image wins although the value is still an emoji. After that the Icons tab is opened by hand,
// and emptying the value must leave it open, since no value belongs to no tab.
test("the tab that holds the value opens, and follows it", async () => {
  const image = { imageTabContent: "A picture" };
  const screen = await render(<IconEmojiPicker {...image} value="IconRocket" />);
  await expect.element(openTab()).toHaveTextContent("Icons");
  await screen.rerender(<IconEmojiPicker {...image} value="🚀" />);
  await expect.element(openTab()).toHaveTextContent("Emoji");
  await screen.rerender(<IconEmojiPicker {...image} value="🚀" imageSelected />);
  await expect.element(openTab()).toHaveTextContent("Image");
  await userEvent.click(page.getByRole("tab", { name: "Icons" }));
  await expect.element(openTab()).toHaveTextContent("Icons");
  await screen.rerender(<IconEmojiPicker {...image} value={null} />);
  await expect.element(openTab()).toHaveTextContent("Icons");
});

// With no value the button is there only if clearDisabled is explicitly false; leaving it out and
// setting it to true both hide the button.
test.each<[Partial<IconEmojiPickerProps>, "absent" | "enabled" | "disabled"]>([
  [{ value: null }, "absent"],
  [{ value: null, clearDisabled: true }, "absent"],
  [{ value: null, clearDisabled: false }, "enabled"],
  [{ value: "IconRocket" }, "enabled"],
  [{ value: "IconRocket", clearDisabled: true }, "disabled"],
  [{ value: "IconRocket", onValueClear: undefined }, "absent"],
])("with %o the button that clears is %s", async (props, state) => {
  // The row's props come last, so an explicit undefined takes the handler away again.
  await render(<IconEmojiPicker onValueClear={() => {}} {...props} />);
  if (state === "absent") expect(clear.elements()).toHaveLength(0);
  else if (state === "enabled") await expect.element(clear).toBeEnabled();
  else await expect.element(clear).toBeDisabled();
});

test("an icon is chosen by keyboard, and stays chosen when it is chosen again", async () => {
  const onValueChange = vi.fn();
  const icons = ["IconSun", "IconMoon", "IconStar"] as const;
  await render(<IconEmojiPicker defaultValue="IconSun" icons={icons} onValueChange={onValueChange} />);
  // The panel itself is no tab stop, so two presses are enough to reach the chosen icon.
  await userEvent.keyboard("{Tab}{Tab}");
  await expect.element(page.getByRole("button", { name: "Sun" })).toHaveFocus();
  // The second Enter falls on an icon that is already chosen. It must report IconMoon once more
  // and not switch the choice off.
  await userEvent.keyboard("{ArrowRight}{Enter}{Enter}");
  expect(onValueChange.mock.calls).toEqual([["IconMoon"], ["IconMoon"]]);
  await expect.element(page.getByRole("button", { name: "Moon" })).toHaveAttribute("aria-pressed", "true");
});

test("an emoji is found by its words and chosen with Enter", async () => {
  const onValueChange = vi.fn();
  // Without a value the emoji tab opens first, so the search field is there without a click.
  await render(<IconEmojiPicker onValueChange={onValueChange} />);
  await userEvent.fill(page.getByPlaceholder("Search emoji..."), "rocket");
  await expect.element(page.getByRole("gridcell", { name: "Rocket" })).toBeVisible();
  await userEvent.keyboard("{ArrowDown}{Enter}");
  // Neither typing nor moving with the arrow may report a value; only Enter does.
  expect(onValueChange).toHaveBeenCalledExactlyOnceWith("🚀");
  await userEvent.fill(page.getByPlaceholder("Search emoji..."), "qqq");
  await expect.element(page.getByText("No emoji found.")).toBeVisible();
});

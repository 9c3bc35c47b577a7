import { HARBOUR_TOURS } from "@/service/seeds/sample-files/sample-files";
import { expect, openAs, test } from "./world";

test("a comment on a slide goes along with the next message, with a picture of the spot", async ({
  browser,
  world,
}) => {
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${HARBOUR_TOURS}`);
  await ana.getByRole("tab", { name: /^Papers of the season/ }).click();
  await ana.getByRole("button", { name: /^The coming season\.pptx/ }).click();
  await ana.getByRole("button", { name: "Next slide" }).click();
  await expect(ana.getByText("2 of 20")).toBeVisible();
  await ana.getByRole("button", { name: "Annotate", exact: true }).click();

  const slide = ana.locator("[data-annotation-capture]");
  const { x, y } = (await slide.boundingBox()) ?? { x: 0, y: 0 };
  await ana.mouse.move(x + 40, y + 30);
  await ana.mouse.down();
  await ana.mouse.move(x + 200, y + 90);
  await ana.mouse.up();
  await ana.getByRole("textbox", { name: "Describe a change, or ask a question" }).fill("Larger, please");
  await ana.keyboard.press("Enter");
  await expect(ana.getByRole("button", { name: "Annotation 1" })).toBeVisible();

  // It can go as soon as the picture is stored.
  await ana.getByRole("button", { name: "Send" }).click();
  await expect(ana.getByRole("button", { name: "Annotation 1" })).toBeHidden();
  await ana.getByRole("button", { name: "1 annotation" }).click();
  await expect(ana.getByText("Larger, please")).toBeVisible();
  await expect(ana.getByText("Slide 2", { exact: true })).toBeVisible();
});

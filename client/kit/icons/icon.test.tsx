/*
 * Checks how icon names are told from other stored text, how they are turned into words, and that
 * outlined and filled drawings differ. Only the last test draws anything, and it has to wait for
 * shapes that are loaded late.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { Icon } from "./icon";
import { furtherIcons, type IconName, iconNameLabel, isIconName } from "./registry";

// `toString` stands for the keys that every plain object inherits: a bare lookup by name would
// take it for an icon.
test.each([
  ["IconAddImage", true],
  ["iconaddimage", false],
  ["🚀", false],
  ["", false],
  ["toString", false],
])("a stored %j is told from an emoji", (text, expected) => {
  expect(isIconName(text)).toBe(expected);
});

test.each([
  ["IconAddImage", "Add Image"],
  ["IconCheckmark2", "Checkmark2"],
  ["IconAiTranslate", "Ai Translate"],
  ["IconH1", "H1"],
  ["PaperPlane", "Paper Plane"],
])("%s reads as %s", (name, words) => {
  expect(iconNameLabel(name)).toBe(words);
});

test("outlined and filled styles differ, for icons of the first paint and for later ones", async () => {
  const names: IconName[] = ["IconFolder2", Object.keys(furtherIcons)[0] as IconName];
  const screen = await render(
    names.flatMap((name) => [
      <Icon key={name} name={name} aria-label={`${name} outlined`} />,
      <Icon key={`${name}-filled`} name={name} filled aria-label={`${name} filled`} />,
    ]),
  );
  const shapeOf = (label: string) =>
    screen.getByRole("img", { name: label, exact: true }).element().querySelector("path")?.getAttribute("d");
  for (const name of names) {
    // A later icon may have no shape at first, so the outlined one is polled. The filled one is
    // read straight after, which counts on both styles arriving together.
    await expect.poll(() => shapeOf(`${name} outlined`)).toBeTruthy();
    expect(shapeOf(`${name} filled`)).toBeTruthy();
    expect(shapeOf(`${name} filled`)).not.toBe(shapeOf(`${name} outlined`));
  }
});

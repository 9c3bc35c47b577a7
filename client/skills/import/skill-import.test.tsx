/*
 * Checks the import menu as a browser shows it, against a fake service. The GitHub tests submit an
 * address and look at what the dialog keeps, shows and sends, once for a refusal that is then
 * corrected and once for an answer that comes after closing. The last test uploads a package twice
 * through the hidden input and looks at the menu's items.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { SkillImportMenu } from "./skill-import-menu";

/**
 * Locators look the element up anew at each use, so these can be shared by the tests and still
 * hold after the dialog was closed and opened again.
 */
const address = page.getByLabelText("Repository URL");
const dialog = page.getByRole("dialog", { name: "Import from GitHub" });
const failure = page.getByText("Failed to install skill. Check the URL and try again.");

async function openGithubDialog() {
  await page.getByRole("button", { name: "Import skill" }).click();
  await page.getByRole("menuitem", { name: "Import from GitHub" }).click();
  // Waits until the field has the focus, so that the dialog is ready before a test types.
  await expect.element(address).toHaveFocus();
}

test("a folder on GitHub that can't be imported stays in its field, to correct", async () => {
  const { answers, requests } = fakeService({ "POST /skills/install": () => refuse(404, "No folder there") });
  await openView(<SkillImportMenu onZipFile={() => {}} />, { user: {} });
  await openGithubDialog();
  // Spaces alone don't count as an address.
  await userEvent.fill(address, "   ");
  await expect.element(dialog.getByRole("button", { name: "Install" })).toBeDisabled();
  await userEvent.fill(address, " https://github.com/a/b ");
  await userEvent.keyboard("{Enter}");
  await expect.element(failure).toBeVisible();
  await userEvent.type(address, "/c");
  // Editing the address takes the old failure away, before anything is sent again.
  await expect.element(failure).not.toBeInTheDocument();

  // Replaces the refusal while the page is open, so the next attempt succeeds.
  answers["POST /skills/install"] = { data: null };
  await dialog.getByRole("button", { name: "Install" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // The first request is the refused one. It was typed with a space on either side and went out
  // without them.
  expect(await requests[0]?.json()).toEqual({ source: "github", url: "https://github.com/a/b" });
});

test.each([
  ["success", () => Response.json({ data: null }), "Skill installed"],
  // Reasons quote what others wrote: it stands there as it is, and no picture is fetched.
  [
    "failure",
    () => refuse(404, "No ![folder](https://a.example/b.png)"),
    "No ![folder](https://a.example/b.png)",
  ],
])("the late %s of a closed import leaves the next address alone", async (_, answer, told) => {
  // A placeholder until the promise below hands over its resolve function, which lets the test
  // choose when the service answers.
  let settle = (_: Response) => {};
  const late = new Promise<Response>((resolve) => {
    settle = resolve;
  });
  fakeService({ "POST /skills/install": () => late });
  await openView(<SkillImportMenu onZipFile={() => {}} />, { user: {} });
  await openGithubDialog();
  await userEvent.fill(address, "https://github.com/a/first");
  await userEvent.keyboard("{Enter}");
  // Makes sure that the request is under way before the dialog is cancelled.
  await expect.element(dialog.getByRole("button", { name: "Installing..." })).toBeVisible();
  await dialog.getByRole("button", { name: "Cancel" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  await openGithubDialog();
  await userEvent.fill(address, "https://github.com/a/second");

  // The answer to the first address arrives only now, with the dialog open again and a second
  // address filled in.
  settle(answer());
  await expect.element(page.getByText(told)).toBeInTheDocument();
  await expect.element(address).toHaveValue("https://github.com/a/second");
  // Even a refusal is told outside the form, since it belongs to the earlier address.
  await expect.element(failure).not.toBeInTheDocument();
});

test("the same package can be chosen twice; a browser sees no skills of the computer", async () => {
  const files: string[] = [];
  await openView(<SkillImportMenu onZipFile={({ name }) => files.push(name)} />, { user: {} });
  const input = page.getByLabelText("Skill package");
  await userEvent.upload(input, new File(["x"], "review.zip"));
  await userEvent.upload(input, new File(["x"], "review.zip"));
  // Two entries mean that the second choice of the same file also raised a change event.
  await expect.poll(() => files).toEqual(["review.zip", "review.zip"]);
  await page.getByRole("button", { name: "Import skill" }).click();
  // Shows that the menu is open, so the missing item below isn't just a closed menu.
  await expect.element(page.getByRole("menuitem", { name: "Upload ZIP file" })).toBeVisible();
  await expect
    .element(page.getByRole("menuitem", { name: "Find skills on this computer" }))
    .not.toBeInTheDocument();
});

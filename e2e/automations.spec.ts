/*
 * Sets up an automation in one tab and checks in a second tab of the same person that triggers,
 * model, prompt and state arrive there. It is switched on after its triggers are set, then run
 * once by hand and once by its webhook, and each run has to add a row. The helpers share one
 * dialog locator, so a dialog has to be closed before the next trigger is added.
 */
import { expect, openAs, test } from "./world";

test("an automation is described, set up, switched on, and runs by hand and by a webhook", async ({
  browser,
  world,
}) => {
  const ana = await openAs(browser, world, "Ana Ruiz", "/agents?create=true");
  await ana.getByLabel("What should this automation do?").fill("Sum up what moved in the beta");
  await ana.keyboard.press("Enter");
  await ana.waitForURL("**/a/**");
  await expect(ana.getByRole("textbox", { name: "Document" })).toContainText("Sum up what moved in the beta");
  const other = await ana.context().newPage();
  await other.goto(ana.url());

  const addTrigger = async (system: string) => {
    await ana.getByRole("button", { name: "Add Trigger" }).click();
    await ana.getByRole("menuitem", { name: system }).click();
  };
  // Finds whichever dialog is open at the time of use, so it serves all three triggers.
  const dialog = ana.getByRole("dialog");
  const choose = async (field: string, option: string) => {
    await dialog.getByRole("combobox", { name: field }).click();
    // Options are looked for in the whole page, as the opened list need not lie inside the dialog.
    await ana.getByRole("option", { name: option }).click();
  };
  await addTrigger("Schedule");
  await choose("Frequency", "Custom");
  await choose("Unit", "Hour");
  await dialog.getByRole("spinbutton", { name: "Repeat every" }).fill("2");
  await dialog.getByRole("radio", { name: "Between set times" }).click();
  await dialog.getByRole("button", { name: "Save" }).click();
  await expect(dialog).toBeHidden();

  await addTrigger("Slack");
  await dialog.getByRole("button", { name: "Claim a channel" }).click();
  await dialog.getByRole("checkbox", { name: "#launch", exact: true }).click();
  await choose("What Korvel answers in #launch", "Trigger phrase");
  await dialog.getByRole("textbox", { name: "Trigger phrase in #launch" }).fill("what moved");
  await dialog.getByRole("button", { name: "Save" }).click();
  await expect(dialog).toBeHidden();

  await addTrigger("Webhook");
  await dialog.getByRole("button", { name: "Done" }).click();
  await expect(dialog).toBeHidden();
  // The trigger is opened again just to read its address, and Cancel leaves it as it was.
  await ana.getByRole("button", { name: "Runs on Webhook received" }).click();
  const address = await dialog.getByRole("code").textContent();
  await dialog.getByRole("button", { name: "Cancel" }).click();

  const triggers = other.getByRole("region", { name: "Triggers" });
  // Every 2 hours from 09:00 to 17:00 makes five times, both ends included. Only the interval was
  // filled in; the weekdays and the two ends are what the form starts with.
  await expect(triggers).toContainText("Weekdays at 09:00, 11:00, 13:00, 15:00, 17:00");
  // No next run is shown before the automation is switched on; the same text is expected after
  // Activate below.
  await expect(triggers).not.toContainText("Next run");
  // There is no space before `#launch` because the texts of neighbouring elements are joined as
  // they stand.
  await expect(triggers).toContainText("Runs when someone says what moved in#launch");

  await ana.getByRole("combobox", { name: "Model" }).click();
  await ana.getByRole("option", { name: "Swift" }).click();
  const model = other.getByRole("combobox", { name: "Model" }).getByText("Swift");
  // Leaves out copies of the name that are in the control but not shown.
  await expect(model.filter({ visible: true })).toBeVisible();
  await ana.getByRole("textbox", { name: "Document" }).click();
  await ana.keyboard.type("Write at most ten lines.");
  await expect(other.getByRole("textbox", { name: "Document" })).toContainText("Write at most ten lines.");

  await ana.getByRole("button", { name: "Activate" }).click();
  await expect(other.getByRole("button", { name: "Turn off" })).toBeVisible();
  await expect(triggers).toContainText("Next run in");
  await ana.getByRole("button", { name: "Run now" }).click();
  await ana.waitForURL("**/agents/**");
  // Under the row with the columns' names.
  await expect(ana.getByRole("row")).toHaveCount(2);
  const answer = await ana.request.post(address ?? "", { data: { release: "2.1" } });
  expect(answer.ok()).toBe(true);
  // The heading row, the run by hand and the one that the webhook started.
  await expect(ana.getByRole("row")).toHaveCount(3);
});

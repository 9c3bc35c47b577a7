/*
 * Runs the bots page in a browser against a fake service and checks what admins and members can do
 * there. `openBots` sets up the answers and opens the page at an address and in a role; the tests
 * then act through visible roles and labels. Some change `answers` halfway to play a service whose
 * data has moved on. Requests are checked as well as the screen, because a missing or doubled call
 * can't be seen there.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { User } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { botUsersQuery } from "./bot-users-query";
import { BotsSettingsPage } from "./bots-settings-page";

const triage: User = {
  ...{ id: "triage", type: "bot", status: "active", email: "bot-triage@northwind.example" },
  ...{ full_name: "Triage", first_name: "Triage", title: null, description: "Sorts issues" },
};
/**
 * Differs from `triage` in id, full name and email, and is the bot whose menu offers no deletion
 * in the test further down.
 */
const korvel: User = { ...triage, id: "korvel", full_name: "Korvel", email: "assistant@korvel.example" };

/**
 * The given answers are spread last, so a test can replace even the default list. `search` is
 * appended to the address as it is and needs its own question mark.
 */
async function openBots(answers: Record<string, unknown> = {}, search = "", role: User["role"] = "admin") {
  const page_info = { has_next_page: false, end_cursor: null };
  const fake = fakeService({ "GET /users": { data: [triage, korvel], page_info }, ...answers });
  const view = (
    <SidebarProvider>
      <BotsSettingsPage />
    </SidebarProvider>
  );
  const opened = await openView(view, { address: `/settings/org/bots${search}`, user: { role } });
  return { ...fake, ...opened };
}

/**
 * Matches the whole name, so "Delete" can't find a button whose name merely contains it.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const choose = async (bot: string, entry: string) => {
  await button(`Actions for ${bot}`).click();
  await page.getByRole("menuitem", { name: entry }).click();
};

// Covers two moments at which a form could lose its input: new data for the same bot, and a failed
// save.
test("what an admin types stays while the list is read again, and after a refusal", async () => {
  const { answers, address } = await openBots(
    { "PATCH /bots/triage": () => refuse(422, "This name is taken") },
    "?editBotId=triage",
  );
  const dialog = page.getByRole("dialog", { name: "Edit bot" });
  const name = dialog.getByLabelText("First name");
  await name.fill("Sorter");
  // The title differs from the first answer, so the next read really yields a changed bot.
  answers["GET /users"] = {
    data: [{ ...triage, title: "New" }, korvel],
    page_info: { has_next_page: false, end_cursor: null },
  };
  // Waits until the open list has been read again; checking the field sooner would prove nothing
  // about the refresh.
  await appQueryClient.invalidateQueries({ queryKey: botUsersQuery().queryKey });
  await expect.element(name).toHaveValue("Sorter");

  // Puts the focus back into the field, so that Enter submits the form.
  await name.click();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("This name is taken")).toBeVisible();
  await expect.element(name).toHaveValue("Sorter");
  // The same request now succeeds, which shows that the form can still be sent after a refusal.
  answers["PATCH /bots/triage"] = { data: { ...triage, full_name: "Sorter" } };
  await dialog.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByRole("link", { name: "Sorter" })).toBeVisible();
  // The saved dialog also takes `editBotId` out of the address. Navigation finishes later, hence
  // the polling.
  await expect.poll(address).toBe("/settings/org/bots");
});

test("a bot without a name isn't created", async () => {
  const { requests } = await openBots();
  await button("Add bot").click();
  // Whoever opens the dialog can begin to type.
  await expect.element(page.getByLabelText("First name")).toHaveFocus();
  // Two spaces are input but no name, so Enter must send nothing.
  await userEvent.keyboard("  {Enter}");
  await expect.element(button("Create")).toBeDisabled();
  expect(requests.some(({ method }) => method === "POST")).toBe(false);
});

test("whoever clicks twice gets one bot", async () => {
  const { asked } = await openBots({ "POST /bots": { data: { ...triage, id: "scribe" } } });
  await button("Add bot").click();
  await page.getByLabelText("First name").fill("Scribe");
  // Both clicks come before the answer can close the dialog, so the second has to be ignored while
  // the first is under way.
  await button("Create").dblClick();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  // Counted after the dialog has closed, when a second request would have been recorded.
  expect(asked().filter((request) => request === "POST /bots")).toHaveLength(1);
});

test("a bot that is still needed stays in the list, disabled, and can be had back", async () => {
  // The service decides what a deletion means: it answers with the bot when that was only
  // disabled, and with null when it is gone, as in the next test.
  const disabled = { ...triage, status: "disabled" };
  const { asked } = await openBots({
    "GET /bots/triage/automations": { data: [{ id: "digest", name: "Weekly digest" }] },
    "DELETE /bots/triage": { data: disabled },
    "PATCH /bots/triage/activate": { data: triage },
  });
  await choose("Triage", "Delete bot...");
  // Others rely on what it does.
  await expect.element(page.getByText("Weekly digest")).toBeVisible();
  // With an automation that depends on the bot, choosing the menu entry only asks; the request
  // waits for the button.
  expect(asked()).not.toContain("DELETE /bots/triage");
  await button("Delete").click();
  await expect.element(page.getByText("Bot disabled")).toBeVisible();
  // An exact match, since "Bot disabled" in the message also contains the word.
  await expect.element(page.getByText("Disabled", { exact: true })).toBeVisible();
  await choose("Triage", "Re-enable bot");
  await expect.element(page.getByText("Disabled", { exact: true })).not.toBeInTheDocument();
});

// Without automations there is no question to answer: the menu entry deletes at once.
test("a deleted bot leaves the list, and one that comes with Korvel can't be deleted", async () => {
  await openBots({ "GET /bots/triage/automations": { data: [] }, "DELETE /bots/triage": { data: null } });
  await choose("Triage", "Delete bot...");
  await expect.element(page.getByText("Bot deleted")).toBeVisible();
  await expect.element(page.getByRole("link", { name: "Triage" })).not.toBeInTheDocument();
  await button("Actions for Korvel").click();
  await expect.element(page.getByRole("menuitem", { name: "Managed by Korvel" })).toBeDisabled();
  await expect.element(page.getByRole("menuitem", { name: "Delete bot..." })).not.toBeInTheDocument();
});

// The address asks to edit a bot, which a member mustn't be able to do that way either. The row's
// button is awaited first, so the list has loaded by the time the dialog's absence is checked.
test("members see the bots, but no way to change them", async () => {
  await openBots({}, "?editBotId=triage", "member");
  await expect.element(button("Actions for Triage")).toBeDisabled();
  await expect.element(button("Add bot")).toBeDisabled();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

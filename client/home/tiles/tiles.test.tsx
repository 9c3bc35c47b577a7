/*
 * Tests the checklist and the suggestion tiles as a user meets them, with a fake service behind
 * them. The first test changes the onboarding answer step by step and invalidates the cached query
 * each time, so the mounted checklist sees the transitions. The others check that the fixed tiles
 * don't depend on suggestions, and that the automation dialog leaves the page as it was.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { OnboardingStatus } from "@/api/types";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { OnboardingChecklist } from "./onboarding/onboarding-checklist";
import { HomeSuggestions } from "./suggestions/home-suggestions";

/**
 * Covers five of the six tasks. The sixth, `org-workspace`, is decided by the organization below,
 * whose logo and name make it count as done.
 */
const ALL_DONE: OnboardingStatus = {
  has_sent_first_message: true,
  has_created_agent: true,
  has_connected_chat_platform: true,
  has_invited_members: true,
  has_transcribed_meeting: true,
};
const organization = { id: "org_1", name: "Northwind", icon_file: { id: "file_1", signed_url: "/logo.png" } };

test("who had finished before sees no checklist, who finishes it here is told so once", async () => {
  const service = fakeService({ "GET /onboarding/status": () => refuse(500) });
  const { queryKey } = apiQueryOptions("get", "/onboarding/status");
  const user = { ...ana, organization: organization as never };
  await openView(<OnboardingChecklist />, { user });
  const list = page.getByRole("region", { name: "Let's get you set up" });
  // Waiting for the error matters: before it, the list could be missing merely because the answer
  // was still on its way.
  await expect.poll(() => appQueryClient.getQueryState(queryKey)?.status).toBe("error");
  await expect.element(list).not.toBeInTheDocument();
  service.answers["GET /onboarding/status"] = { data: ALL_DONE };
  await appQueryClient.invalidateQueries({ queryKey });
  const complete = page.getByRole("region", { name: "You're all set up" });
  // All tasks are done in the first answer that arrives, so nothing was finished in front of the
  // user and there is nothing to announce.
  await expect.element(complete).not.toBeInTheDocument();

  // One open task is enough to bring up the whole list, with the done ones disabled in it.
  service.answers["GET /onboarding/status"] = { data: { ...ALL_DONE, has_created_agent: false } };
  await appQueryClient.invalidateQueries({ queryKey });
  await expect.element(list.getByRole("button", { name: "Invite 3 team members" })).toBeDisabled();
  await list.getByRole("button", { name: "Create your first automation" }).click();
  await expect
    .element(list.getByRole("link", { name: "Create automation" }))
    .toHaveAttribute("href", "/agents?create=true");

  // Now the last open task is done while the checklist is on screen, and this is the change that
  // brings up the closing card.
  service.answers["GET /onboarding/status"] = { data: ALL_DONE };
  await appQueryClient.invalidateQueries({ queryKey });
  await complete.getByRole("button", { name: "Done, let's go!" }).click();
  await expect.element(complete).not.toBeInTheDocument();
  // Hiding the card is stored, which is how it is shown only once.
  await expect.poll(() => localStorage.getItem("home-onboarding-card-dismissed")).toBe("true");
});

test("without suggestions there is still something to begin with", async () => {
  const service = fakeService({ "GET /suggested_prompts": () => refuse(500) });
  await openView(<HomeSuggestions onSuggestionClick={() => {}} />, { user: {} });
  // The refused request has to be made first, or the tiles would be checked before the failure
  // could affect them.
  await expect.poll(service.asked).toEqual(["GET /suggested_prompts"]);
  await expect.element(page.getByRole("button", { name: "Create an automation" })).toBeVisible();
  // This runs outside the desktop app, so the notes tile takes its download form.
  await expect.element(page.getByRole("button", { name: "Take notes (app needed)" })).toBeVisible();
});

test("an automation is begun over the page, which is still there afterwards", async () => {
  fakeService({ "GET /suggested_prompts": { data: [] }, "GET /automation-templates": { data: [] } });
  const { address } = await openView(
    <FeedbackDialogProvider>
      <HomeSuggestions onSuggestionClick={() => {}} />
    </FeedbackDialogProvider>,
    { address: "/home", user: {} },
  );
  const tile = page.getByRole("button", { name: "Create an automation" });
  const dialog = page.getByRole("dialog", { name: "Create automation" });
  await tile.click();
  // One press both loads the dialog's module and opens it, and focus lands in its text field.
  await expect.element(dialog.getByRole("textbox")).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
  // The plain tile has been replaced by the dialog's own trigger in the meantime. The locator
  // looks it up anew, so this checks that focus returns to the tile now on the page.
  await expect.element(tile).toHaveFocus();
  expect(address()).toBe("/home");
});

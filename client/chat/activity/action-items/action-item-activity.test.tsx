/*
 * Opens the activity popover in a browser and checks what it tells the owner and what it tells
 * others. The fake service answers the users request and nothing else, so a chat that is asked for
 * fails to load; one test relies on that for its error, and another checks that the request isn't
 * made at all.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ActionItemInteraction } from "@/api/types";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ActionItemActivityButton } from "./action-item-activity-button";

/**
 * Carries just the user's id, to be spread into an interaction. "ana" is the person signed in,
 * "ben" somebody else.
 */
const startedBy = (id: string) => ({ user: { id } }) as Pick<ActionItemInteraction, "user">;
/**
 * Taken when the module loads, so the attempt still counts as recent when the tests run, whereas
 * the fixed time below is long past.
 */
const NOW = { started_at: new Date().toISOString() };
const LONG_AGO = { started_at: "2020-01-01T00:00:00Z" };

const panel = page.getByRole("dialog", { name: "Subagent activity" });

const viewOf = (interaction: ActionItemInteraction, visible = true) => (
  <FeedbackDialogProvider>
    <ActionItemActivityButton interaction={interaction} visible={visible} />
  </FeedbackDialogProvider>
);

async function openActivity(interaction: ActionItemInteraction) {
  const service = fakeService({ "GET /users": { data: [] } });
  const screen = await openView(viewOf(interaction), { user: {} });
  await userEvent.click(screen.getByRole("button", { name: "Activity" }));
  return { service, screen };
}

// None of these has a chat id, so the text depends on the state and, while running, on the age
// alone.
test.each([
  ["waits", { state: "running", ...NOW }, "Waiting for this change to start…"],
  ["fell silent", { state: "running", ...LONG_AGO }, "This attempt hasn’t reported progress recently."],
  ["left nothing", { state: "done" }, "No activity was recorded for this attempt."],
] as const)("an agent without a chat %s", async (_, interaction, text) => {
  await openActivity({ ...interaction, ...startedBy("ana") });
  await expect.element(panel).toHaveTextContent(text);
});

test("others learn who started it, and their window never asks for the chat", async () => {
  const { service } = await openActivity({
    state: "running",
    subagent_chat_id: "chat_secret",
    ...NOW,
    ...startedBy("ben"),
  });
  await expect.element(panel).toHaveTextContent("Only they can view this subagent’s activity.");
  // The id would be part of the request's address, so searching the recorded requests for it shows
  // whether the chat was asked for.
  expect(service.asked().filter((request) => request.includes("chat_secret"))).toEqual([]);
});

test("a chat that can't be read says so, and folding the card closes the panel", async () => {
  // Keeps the expected load failure out of the test output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  const interaction = { state: "error", subagent_chat_id: "chat_1", ...startedBy("ana") } as const;
  const { screen } = await openActivity(interaction);
  await expect.element(panel).toHaveTextContent("Couldn't load this activity");
  await screen.rerender(viewOf(interaction, false));
  await expect.element(panel).not.toBeInTheDocument();
  // Showing the button again must not bring the popover back: its open state was cleared while it
  // was hidden.
  await screen.rerender(viewOf(interaction));
  await expect.element(screen.getByRole("button", { name: "Activity" })).toBeVisible();
  // Looks once without waiting, which is enough because the button was awaited on the line before.
  expect(panel.query()).toBeNull();
});

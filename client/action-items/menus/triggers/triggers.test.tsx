/*
 * Opens the trigger dialog in a browser the way a card does, by an app event, and checks what the
 * card gets back. openTriggers supplies two entries of one channel, a schedule and an event
 * trigger; each test then works through the buttons and reads the calls of onChange after the
 * dialog has gone.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { AutomationTriggerWrite, BlueprintChannelWrite } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { getLocalTimeZone } from "@/client/things/schedule/schedule";
import { AgentTriggerDialog } from "./agent-trigger-dialog";

const channel = (name: string, phrase: string): BlueprintChannelWrite => ({
  type: "slack_channel",
  origin_id: name,
  origin_name: name,
  origin_url: "",
  require_mention: false,
  custom_trigger_word: phrase,
});
/**
 * Has neither id nor time zone, so it shows what is filled in on the way.
 */
const DAILY: AutomationTriggerWrite = { type: "rrule", rrule_expression: "FREQ=DAILY" };
/**
 * Has an id, which has to come back unchanged.
 */
const HOOK: AutomationTriggerWrite = { id: "trigger_hook", type: "event", event_type: "webhook.received" };

async function openTriggers() {
  // The dialog may ask for both lists; empty ones do, since the tests add nothing but schedules.
  fakeService({
    "GET /event_triggers/schema": { data: { systems: [] } },
    "GET /blueprint_channel_types": { data: [] },
  });
  const screen = await openView(<AgentTriggerDialog />, { user: {} });
  const onChange = vi.fn();
  const value = { channels: [channel("beta", "late"), channel("beta", "slow")], triggers: [DAILY, HOOK] };
  // Sent after the view is there, because the component begins to listen when it is mounted.
  appEvents.emit("open-agent-trigger-dialog", { value, onChange, canvasId: "memo_1" });
  const dialog = screen.getByRole("dialog");
  // The dialog's module is loaded on demand, so its heading may take a moment.
  await expect.element(dialog.getByRole("heading", { name: "Manage triggers" })).toBeVisible();
  return { screen, dialog, onChange };
}

test("a channel goes with all its phrases, and the card gets what is left, once", async () => {
  const { dialog, onChange } = await openTriggers();
  // The first row is the channel's. Both entries have the id "beta", so this one click takes out
  // "late" and "slow" together.
  await dialog.getByRole("button", { name: "Remove trigger" }).first().click();
  await expect.element(dialog.getByRole("button", { name: "Add Trigger" })).toHaveFocus();
  await dialog.getByRole("button", { name: "Done" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  const triggers = [
    { ...DAILY, id: null, timezone: getLocalTimeZone(), start_at: null },
    { ...HOOK, filters: null, data: null },
  ];
  // Comparing the whole list of calls also proves that there was just one.
  expect(onChange.mock.calls).toEqual([[{ channels: [], triggers }]]);
});

test("a trigger that is added has no id yet; one that was only begun is left out", async () => {
  const { screen, dialog, onChange } = await openTriggers();
  const addSchedule = async () => {
    await dialog.getByRole("button", { name: "Add Trigger" }).click();
    await screen.getByRole("menuitem", { name: "Schedule" }).click();
    await expect.element(dialog.getByRole("heading", { name: "Run on a schedule" })).toBeVisible();
  };
  await addSchedule();
  await dialog.getByRole("button", { name: "Save" }).click();
  await expect.element(dialog.getByRole("heading", { name: "Manage triggers" })).toBeVisible();
  await addSchedule();
  // The focus moves a frame after the step changes. Escape pressed before that might not reach the
  // dialog.
  await expect.poll(() => dialog.element().contains(document.activeElement)).toBe(true);
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
  expect(onChange).toHaveBeenCalledOnce();
  const ids = onChange.mock.lastCall?.[0].triggers.map(({ id }: AutomationTriggerWrite) => id);
  // The daily schedule, the hook and the saved schedule, in this order. The second schedule, left
  // by Escape, would have been a fourth.
  expect(ids).toEqual([null, "trigger_hook", null]);
});

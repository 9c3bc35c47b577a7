/*
 * Renders the activate button against a fake service and checks what was requested, what the page
 * shows and what the query cache holds afterwards. The cache is filled by hand before a view
 * opens, so that a change, or its absence, can be read from it. The tests cover two buttons for
 * one automation, a refused request and an automation that nothing can start.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, PromptBlueprint } from "@/api/types";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { AutomationActivateButton } from "./automation-activate-button";

const weekly: PromptBlueprint = {
  id: "blueprint_1",
  canvas_id: "memo_1",
  name: "Weekly",
  enabled: true,
  triggers: [{ id: "trigger_1", type: "event", event_type: "webhook.received" }],
  run_as_user: null,
  default_model: null,
  memory_canvas_id: null,
};

/**
 * The changes are laid over the weekly automation, so a test names just the fields it is about.
 */
const automation = (changes: Partial<PromptBlueprint> = {}): Canvas => ({
  id: "memo_1",
  type: "detailed",
  canvas_type: "agent",
  prompt_blueprint: { ...weekly, ...changes },
});

/**
 * Reads the cached canvas itself, not what a button shows: the buttons get their canvas as a fixed
 * prop and would not follow the cache here.
 */
const cached = () => appQueryClient.getQueryData(canvasQueryOptions("memo_1").queryKey)?.data;
const button = (name: string) => page.getByRole("button", { name });

test("an automation is turned off once, wherever it shows", async () => {
  // Replaced by the request's own resolve once the fake service is asked. Until the test calls it,
  // the change stays under way.
  let finish = (_: Response) => {};
  const { asked } = fakeService({
    "PATCH /blueprints/memo_1": () =>
      new Promise((resolve) => {
        finish = resolve;
      }),
  });
  // The list of enabled automations, which an automation has to leave once it is turned off.
  const running = apiQueryOptions("get", "/canvas/", { params: { query: { blueprint_enabled: true } } });
  appQueryClient.setQueryData(running.queryKey, {
    data: [automation()],
    page_info: { has_next_page: false, end_cursor: null },
  });
  appQueryClient.setQueryData(canvasQueryOptions("memo_1").queryKey, { data: automation() });
  await openView(
    <>
      <AutomationActivateButton canvas={automation()} />
      <AutomationActivateButton canvas={automation()} />
    </>,
    { user: ana },
  );
  await button("Turn off").first().click();
  // The second button was not clicked. It is disabled because both look for running changes of the
  // same automation.
  await expect.element(button("Turn off").last()).toBeDisabled();
  // Waiting for the request also makes sure that finish is the real resolve before it is called.
  await expect.poll(asked).toEqual(["PATCH /blueprints/memo_1"]);
  finish(Response.json({ data: { ...weekly, enabled: false } }));
  await expect.element(page.getByText("Weekly disabled")).toBeVisible();
  expect(asked()).toHaveLength(1);
  expect(cached()?.prompt_blueprint?.enabled).toBe(false);
  // The entry is taken out of the list, not kept there with enabled set to false.
  expect(appQueryClient.getQueryData(running.queryKey)?.data).toEqual([]);
});

test("a refused change is told and changes nothing", async () => {
  fakeService({ "PATCH /blueprints/memo_1": () => refuse(403, "Ask its owner") });
  appQueryClient.setQueryData(canvasQueryOptions("memo_1").queryKey, { data: automation() });
  await openView(<AutomationActivateButton canvas={automation()} />, { user: ana });
  // Worked by the keyboard, because the focus has to survive the time in which the button is
  // disabled.
  button("Turn off").element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Ask its owner")).toBeVisible();
  await expect.element(button("Turn off")).toBeEnabled();
  // Whoever works by the keys can try again at once.
  await expect.element(button("Turn off")).toHaveFocus();
  // The cache is written after a successful answer, so a refusal leaves nothing to roll back.
  expect(cached()?.prompt_blueprint?.enabled).toBe(true);
});

test("without a trigger an automation can be turned off, but not on", async () => {
  fakeService();
  const view = await openView(
    <AutomationActivateButton canvas={automation({ triggers: [], enabled: false })} />,
    { user: ana },
  );
  // No triggers and no channels give a count of 0, so an automation that is off can't start. The
  // reason is then found as a note beside the button.
  await expect.element(button("Activate")).toBeDisabled();
  await expect.element(page.getByRole("note", { name: /^You need to add a trigger/ })).toBeVisible();
  // The same automation, now enabled: having no trigger doesn't keep it from being turned off.
  await view.rerender(<AutomationActivateButton canvas={automation({ triggers: [] })} />);
  await expect.element(button("Turn off")).toBeEnabled();
});

/*
 * Drives the dialog for new automations in a real browser page against a faked service. Each test
 * opens it through one helper, either for a new automation or for an existing canvas, then checks
 * what was sent, where the router went and what is left in the editor. The query client and the
 * map of current editors are shared by the module, so tests that register an editor take it out
 * again.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { AutomationTemplate } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { AutomationsTemplatesDialog } from "./automations-templates-dialog";

/**
 * Has a schedule and no channels, so it can be used without any further choice.
 */
const standup: AutomationTemplate = {
  id: "standup",
  name: "Standup summary",
  description: "What everybody finished",
  category: "Planning",
  prompt: "Sum up the day.",
  integrations: [],
  suggested_schedule: { rrule_expression: "FREQ=DAILY", suggested_start_time: "09:00" },
  suggested_channel_types: null,
};
/**
 * The reverse of the first template: no schedule, but a Slack channel that the user must choose
 * before it can be created.
 */
const support: AutomationTemplate = {
  ...standup,
  id: "support",
  name: "Answers",
  category: "Customers",
  suggested_schedule: null,
  suggested_channel_types: ["slack_channel"],
};
const general = {
  type: "slack_channel",
  origin_id: "C1",
  origin_name: "general",
  origin_url: "https://chat.example/C1",
};
/**
 * Answers both creating and updating. Its canvas_id is what the address /a/memo_1 is made from.
 */
const created = {
  id: "blueprint_1",
  canvas_id: "memo_1",
  name: "Standup summary",
  triggers: [],
  channels: [],
};

/**
 * Without a canvas id the dialog creates an automation; with one it changes the automation of that
 * canvas. The address asks for the dialog, so tests can see whether that request is gone
 * afterwards.
 */
async function openDialog(canvasId?: string) {
  const service = fakeService({
    "GET /automation-templates": { data: [standup, support] },
    "GET /blueprint_channels": { data: [general] },
    "POST /blueprints": { data: created },
    "PATCH /blueprints/memo_1": { data: created },
    "PATCH /canvas/memo_1": { data: { id: "memo_1", title: "Standup summary", prompt_blueprint: created } },
  });
  const screen = await openView(
    <FeedbackDialogProvider>
      <Dialog {...(canvasId && { canvasId })} />
    </FeedbackDialogProvider>,
    { address: "/agents?create=true", user: {} },
  );
  // A request's body can be read only once, so a clone is read and the kept request stays usable
  // for another call.
  const bodies = (method: string) =>
    Promise.all(service.requests.filter((each) => each.method === method).map((each) => each.clone().json()));
  return { ...screen, service, bodies };
}

/**
 * Holds the open state that the real page would hold, so the dialog can close itself. No onClose
 * is passed, which leaves clearing the address to the dialog.
 */
function Dialog(props: { readonly canvasId?: string }) {
  const [isOpen, setIsOpen] = useState(true);
  return <AutomationsTemplatesDialog {...props} isOpen={isOpen} setIsOpen={setIsOpen} />;
}

const button = (name: string | RegExp) => page.getByRole("button", { name });

test("a described automation is made once, and its chat is handed the description as it was typed", async () => {
  const { router, address, bodies } = await openDialog();
  const prompt = page.getByRole("textbox", { name: "What should this automation do?" });
  await expect.element(prompt).toHaveFocus();
  // Blanks alone can't be sent, and this Enter adds no line either: the text expected below begins
  // with the two blanks and then "Sum up".
  await userEvent.keyboard("  {Enter}");
  await expect.element(button("Send")).toBeDisabled();
  // Shift and Enter break the line, Enter alone sends. The second Enter comes while the first may
  // still be on its way and must not create another automation.
  await userEvent.keyboard("Sum up{Shift>}{Enter}{/Shift}the week {Enter}{Enter}");
  await expect.poll(address).toBe("/a/memo_1");
  // Comparing the whole list proves that there was a single POST. Its prompt is empty because the
  // description goes to the chat instead.
  expect(await bodies("POST")).toEqual([
    { type: "agent", name: "New automation", triggers: [], prompt: "", enabled: false },
  ]);
  // The first chat message travels in the router's state under the canvas id, with outer blanks
  // and the line break kept.
  expect(router.state.location.state.memoNavigationData).toEqual({
    memo_1: {
      initialChatMessage: [{ type: "bootstrap_agent", instructions: "  Sum up\nthe week " }],
    },
  });
  // Going back finds the page without create=true, so the dialog doesn't open again.
  router.history.back();
  await expect.poll(address).toBe("/agents");
});

test("a template waits for its channel, and a refusal loses nothing that was entered", async () => {
  const { service, address, bodies } = await openDialog();
  // Choosing a category leaves only its own templates, so the one from "Planning" disappears.
  await button("Customers").click();
  await expect.element(button(/Standup summary/)).not.toBeInTheDocument();
  await button(/Answers/).click();
  await expect.element(page.getByLabelText("Enter your instructions here")).toHaveFocus();
  await userEvent.fill(page.getByRole("textbox", { name: "Name" }), "First aid");
  // The template needs a Slack channel and none is chosen yet, so this click gives an alert
  // instead of a request.
  await button("Create automation").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Please add at least one slack channel");
  await button("Add slack channel").click();
  await page.getByRole("option", { name: "#general" }).click();
  // Closes the list of channels; the dialog itself stays open for the next steps.
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument();

  // The working answer is kept aside, so that the same form can be sent again after the refusal.
  const { "POST /blueprints": accept } = service.answers;
  service.answers["POST /blueprints"] = () => refuse(409, "Too many automations");
  await button("Create automation").click();
  await expect.element(page.getByText("Too many automations")).toBeVisible();
  await expect.element(page.getByRole("textbox", { name: "Name" })).toHaveValue("First aid");
  service.answers["POST /blueprints"] = accept;
  await button("Create automation").click();
  await expect.poll(address).toBe("/a/memo_1");
  // The refused attempt was a POST as well, so only the last body counts. It carries the name
  // typed over the template's own and the template's prompt, and no triggers since this template
  // suggests no schedule.
  expect((await bodies("POST")).at(-1)).toEqual({
    type: "agent",
    name: "First aid",
    triggers: [],
    prompt: "Sum up the day.",
    enabled: false,
    channels: [general],
    source_template_id: "support",
  });
});

test("a template takes the place of an automation's name, triggers and instructions", async () => {
  // Made now but registered only later, so the first attempt finds no editor for the canvas.
  const editor = openEditor({ content: "<p>Old</p>" });
  const { bodies } = await openDialog("memo_1");
  await button(/Standup summary/).click();
  await button("Update automation").click();
  // As long as the instructions are loading, nothing else changes either.
  await expect.element(page.getByText("Please try again")).toBeVisible();
  // The editor is there from here on, and the same click now goes through.
  currentContentEditors.set("memo_1", editor);
  await button("Update automation").click();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(getEditorMarkdown(editor).trim()).toBe("Sum up the day.");
  currentContentEditors.set("memo_1", null);
  // Exactly two requests in this order: triggers and channels first, then the title. Their number
  // also shows that the attempt without an editor sent nothing. The trigger is matched in part, as
  // its other fields don't matter here.
  expect(await bodies("PATCH")).toEqual([
    {
      type: "agent",
      triggers: [expect.objectContaining({ type: "rrule", rrule_expression: "FREQ=DAILY" })],
      channels: [],
    },
    { title: "Standup summary" },
  ]);
  // The new title must be in the cached canvas too, so that views reading it from there show it.
  const cached = appQueryClient.getQueryData(canvasQueryOptions("memo_1").queryKey)?.data;
  expect(cached?.title).toBe("Standup summary");
});

test("an automation that begins anew from a description has its chat build it", async () => {
  const editor = openEditor({ content: "<p>Old</p>" });
  currentContentEditors.set("memo_1", editor);
  const { router } = await openDialog("memo_1");
  await userEvent.fill(page.getByRole("textbox", { name: "What should this automation do?" }), "Sum up");
  await button("Send").click();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  currentContentEditors.set("memo_1", null);
  // The old text is gone and no prompt replaces it, because the chat is to write the instructions
  // from the description.
  expect(getEditorMarkdown(editor).trim()).toBe("");
  // Polled, because the router's state may change after the dialog has closed.
  await expect
    .poll(() => router.state.location.state.memoNavigationData)
    .toEqual({ memo_1: { initialChatMessage: [{ type: "bootstrap_agent", instructions: "Sum up" }] } });
});

test("templates that can't be loaded can be asked for again, and a task can be described meanwhile", async () => {
  const { service } = await openDialog();
  // Waits for the first load to finish, so that the failure below belongs to the reset and not to
  // the opening.
  await expect.element(button(/Blank template/)).toBeVisible();
  service.answers["GET /automation-templates"] = () => refuse(500);
  // A reset drops the loaded templates and reads them again at once, now against the refusing
  // answer. Merely marking them stale would keep the old ones in the cache.
  await appQueryClient.resetQueries();
  await expect.element(page.getByText("Failed to load templates")).toBeVisible();
  await expect.element(button(/Blank template/)).not.toBeInTheDocument();
  // Only one text field is on the page at this point, so it needs no name. It must stay usable
  // while the templates are missing.
  await userEvent.fill(page.getByRole("textbox"), "Sum up");
  await expect.element(button("Send")).toBeEnabled();
  // From here the service answers again, but the list returns only through the button, which has
  // to start a new read.
  service.answers["GET /automation-templates"] = { data: [standup] };
  await button("Try again").click();
  await expect.element(button(/Standup summary/)).toBeVisible();
});

/*
 * Runs the whole models page in a browser against a fake service and checks what people see, what
 * is sent and where the focus lands. Each test calls open with the replies it needs, then acts
 * through the accessible names of controls. To imitate a change on the service, a test replaces an
 * entry in service.answers before the click that triggers the next request. The page shows what it
 * reads back, so that order matters.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { LlmModelOptions, OrgLlmModel } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { OrganizationModelsPage } from "./organization-models-page";

const ADDRESS = "/settings/org/models";
const MODELS = "GET /organization/llm-models";

// Returning the import's promise makes Vitest wait until the toast module has loaded before the
// first test, so loading it doesn't eat into a test's own waiting time.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

/**
 * Names no default model, so the page starts with nothing to reset and the picker shows the model
 * marked as default.
 */
const organization = { id: "org_1", name: "Northwind", llm_models_default_enabled: true };
const own: OrgLlmModel = {
  value: "own",
  label: "Ours",
  kind: "custom",
  enabled: true,
  model_api: "openai_chat_completions",
  base_url: "http://localhost:8080/v1",
  provider_model_id: "small",
  context_limit: 8000,
};
/**
 * One built-in model for each case: Balanced is the default and locked by a setting, Brief can be
 * switched, and First is archived and must not be listed.
 */
const models: LlmModelOptions = {
  models: [
    { value: "balanced", label: "Balanced", default: true, availability_required: true },
    { value: "brief", label: "Brief", enabled: true },
    { value: "first", label: "First", archived: true },
  ],
  org_models: [own],
};

interface Setting {
  readonly role?: "admin" | "member";
  readonly features?: Readonly<Record<string, boolean>>;
}

/**
 * Replies and features given by a test are spread last, so they override the defaults. By default
 * the user is an admin with both features on.
 */
async function open(answers: Record<string, unknown> = {}, { role = "admin", features }: Setting = {}) {
  const service = fakeService({ [MODELS]: { data: models }, ...answers });
  const openFeedbackDialog = vi.fn();
  const view = (
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog, closeFeedbackDialog: () => {} }}>
        <OrganizationModelsPage />
      </FeedbackDialogContext>
    </SidebarProvider>
  );
  const screen = await openView(view, {
    address: ADDRESS,
    user: { role, organization },
    features: { organization_llm_model_controls: true, organization_custom_models: true, ...features },
  });
  // Promise.all keeps the order of the recorded requests, so the last body belongs to the latest
  // request.
  const bodiesOf = (method: string) =>
    Promise.all(service.requests.filter((request) => request.method === method).map((each) => each.json()));
  return { screen, service, openFeedbackDialog, bodiesOf };
}

/**
 * Exact names matter: "Remove" would otherwise match "Remove model" as well.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const field = (name: string) => page.getByLabelText(name, { exact: true });
const switchOf = (name: string) => page.getByRole("switch", { name, exact: true });
const dialog = (name: string) => page.getByRole("dialog", { name });

/**
 * Works while the page has a single "More actions" button, which holds because the fixture has one
 * own model.
 */
async function choose(entry: string) {
  await userEvent.click(button("More actions"));
  await userEvent.click(page.getByRole("menuitem", { name: entry }));
}

test("a model is switched once the service has done so, and never one that a setting needs", async () => {
  const { service } = await open({ "PATCH /organization/llm-models/brief": { data: null } });
  // The user is an admin here, so it's availability_required alone that locks the switch.
  await expect.element(switchOf("Balanced")).toHaveAttribute("aria-disabled", "true");
  await expect
    .element(page.getByRole("note", { name: /powers an organization model setting/ }))
    .toBeVisible();
  // elements() looks once without waiting. That is enough because Balanced, from the same list, is
  // already on screen.
  expect(page.getByRole("switch", { name: "First" }).elements()).toEqual([]);

  // The PATCH answers with null, so the new state can only come from the list. The reply is
  // replaced before the click because the page reads the list again right after the PATCH.
  const off = { ...models, models: [{ value: "brief", label: "Brief", enabled: false }] };
  service.answers[MODELS] = { data: off };
  await userEvent.click(switchOf("Brief"));
  await expect.element(switchOf("Brief")).not.toBeChecked();
  // The reply has no disabled_by_user, so the row falls back to the word "admin".
  await expect.element(page.getByRole("listitem").filter({ hasText: "Disabled by admin" })).toBeVisible();
});

test("what was typed for a new model stays until its provider has answered", async () => {
  const { service, bodiesOf } = await open({
    "POST /organization/org-llm-models": () => refuse(422, "The provider refused the key"),
  });
  await userEvent.click(button("Add model"));
  await userEvent.click(button("Custom endpoint"));
  // With the required fields still empty, the form can't be sent.
  await expect.element(dialog("Add custom model").getByRole("button", { name: "Add model" })).toBeDisabled();
  await userEvent.fill(field("Name"), "Fast");
  await userEvent.fill(field("API base URL"), "http://localhost:1234/v1");
  await userEvent.fill(field("Model ID"), "fast-1");
  await userEvent.fill(field("API key"), "sk-1");
  // Enter in the last field submits the form, so this sends the first POST, which is refused.
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("The provider refused the key")).toBeVisible();
  await expect.element(field("API key")).toHaveValue("sk-1");

  // Both replies change: the POST now succeeds, and the list read afterwards has to contain the
  // new model for its switch to appear.
  service.answers["POST /organization/org-llm-models"] = { data: { ...own, value: "fast", label: "Fast" } };
  service.answers[MODELS] = { data: { ...models, org_models: [{ ...own, value: "fast", label: "Fast" }] } };
  // Looked up inside the dialog, since the button that opened it has the same name.
  await userEvent.click(dialog("Add custom model").getByRole("button", { name: "Add model" }));
  await expect.element(dialog("Add custom model")).not.toBeInTheDocument();
  await expect.element(switchOf("Fast")).toBeChecked();
  // Two POSTs were sent, the refused one and this one, so the last body is checked.
  expect((await bodiesOf("POST")).at(-1)).toMatchObject({ kind: "custom", api_key: "sk-1" });
  await userEvent.click(button("Add model"));
  // A new form starts empty: the key typed before must not come back.
  await expect.element(field("API key")).toHaveValue("");
});

test("an edited model sends what changed, and can't lose its name", async () => {
  const { bodiesOf } = await open({ "PATCH /organization/org-llm-models/own": { data: own } });
  await choose("Edit");
  // A name of only spaces counts as empty.
  await userEvent.fill(field("Name"), " ");
  await expect.element(button("Save")).toBeDisabled();
  await userEvent.fill(field("Name"), "Ours too");
  await userEvent.fill(field("Context window (tokens)"), "");
  await userEvent.click(button("Save"));
  await expect.element(dialog("Edit Ours")).not.toBeInTheDocument();
  // toEqual compares the whole body, so an untouched field such as base_url would fail the test.
  // The emptied context window goes out as null, which differs from leaving it out.
  expect(await bodiesOf("PATCH")).toEqual([{ display_name: "Ours too", context_limit: null }]);
  await expect.element(button("More actions")).toHaveFocus();
});

test("a model goes after a question, and the settings that named it are read again", async () => {
  const { service } = await open({
    "DELETE /organization/org-llm-models/own": { data: null },
    "GET /organization": { data: organization },
  });
  await choose("Remove");
  // Set before the confirmation, so the list read after the DELETE has the model archived and its
  // switch goes.
  service.answers[MODELS] = { data: { ...models, org_models: [{ ...own, archived: true }] } };
  await userEvent.click(button("Remove model"));
  await expect.element(switchOf("Ours")).not.toBeInTheDocument();
  // Removing a model can empty a setting that named it, so the organisation has to be fetched
  // again as well as the list.
  expect(service.asked()).toContain("GET /organization");
  // The removed model's menu button is gone, so the focus needs another place to land.
  await expect.element(button("Add model")).toHaveFocus();
});

test("members see the models and can change none", async () => {
  await open({}, { role: "member" });
  // The switches are checked by aria-disabled, the buttons below by being disabled.
  for (const control of [switchOf("Ours"), switchOf("Brief")]) {
    await expect.element(control).toHaveAttribute("aria-disabled", "true");
  }
  for (const name of ["More actions", "Add model", "Reset"])
    await expect.element(button(name)).toBeDisabled();
});

test("where own models aren't available yet, people can ask for them", async () => {
  const { openFeedbackDialog } = await open({}, { features: { organization_custom_models: false } });
  await expect.element(button("Add model")).toBeDisabled();
  await userEvent.click(button("Request access"));
  expect(openFeedbackDialog).toHaveBeenCalledWith(
    expect.objectContaining({ title: "Request access to custom models" }),
  );
});

test("without its feature the page leads to the organisation's details", async () => {
  const { screen } = await open({}, { features: { organization_llm_model_controls: false } });
  // Polled, because the redirect takes place after the page has first rendered.
  await expect.poll(screen.address).toBe("/settings/org/details");
});

test("the keyboard stays where it chose the default model and reset it", async () => {
  // The reply carries the chosen model, and the picker takes its new name from it.
  const { service } = await open({
    "PATCH /organization": { data: { ...organization, default_model: "brief" } },
  });
  await userEvent.click(button("Model: Balanced"));
  await userEvent.click(page.getByRole("menuitemradio", { name: "Brief" }));
  await expect.element(button("Model: Brief")).toHaveFocus();

  // This reply names no default model, so the picker returns to Balanced. Reset then has nothing
  // left to do, yet must keep the focus.
  service.answers["PATCH /organization"] = { data: organization };
  await userEvent.click(button("Reset"));
  await expect.element(button("Model: Balanced")).toBeVisible();
  await expect.element(button("Reset")).toHaveFocus();
});

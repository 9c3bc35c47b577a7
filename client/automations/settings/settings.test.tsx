/*
 * Tests the settings in a browser against a fake service that remembers what it is sent. The
 * helper opens a page that loads the canvas by query and passes it to the view under test, so the
 * settings get their data as query results. Saves change the stored blueprint and are recorded,
 * which lets the tests check both the screen and the request bodies. Some tests swap single
 * answers to make a save fail and put the original back for the second try.
 */
import { useQuery } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { AccessLevelKey, BlueprintUpdate, PromptBlueprint, User } from "@/api/types";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { AutomationAppRestrictions } from "./automation-app-restrictions";
import { AutomationDefaultModelSetting } from "./automation-default-model-setting";
import { RunAsSetting } from "./run-as/run-as-setting";
import { RunNowButton } from "./run-now-button";

const ID = "memo_1";
const SAVE = `PATCH /blueprints/${ID}`;
const bot: User = { id: "bot_1", full_name: "Triage", type: "bot" };
/**
 * Shares its id with the test user, so by default the viewer counts as the creator. Tests that
 * need somebody else pass another user id.
 */
const creator: User = { id: ana.id, full_name: "Ana Ruiz" };
const FEATURES = { agent_bots_ui: true, agent_run_as_creator: true };
const level = (key: AccessLevelKey, label: string) => ({
  key,
  label,
  description: null,
  grants_write_actions: true,
});

/** An automation's page as far as its settings go, with a service that keeps what it is sent. */
async function openSettings(
  view: (canvas: AutomationCanvas) => ReactNode,
  {
    user = {},
    features = FEATURES,
  }: Pick<NonNullable<Parameters<typeof openView>[1]>, "user" | "features"> = {},
) {
  // Replaced on each accepted save, so later answers build on earlier ones. It begins with the
  // invoker, the default model and full access.
  let blueprint = {
    id: "blueprint_1",
    canvas_id: ID,
    run_as_user: null,
    default_model: null,
    policy: { default_access: level("full_access", "Full access") },
  } as unknown as PromptBlueprint;
  // Filled only by the default save answer. A test that swaps that answer for a refusal therefore
  // finds no entry for the refused request.
  const bodies: BlueprintUpdate[] = [];
  const service = fakeService({
    "GET /users": { data: [bot] },
    "GET /organization/llm-models": {
      data: {
        models: [
          { value: "balanced", label: "Balanced", default: true, enabled: true },
          { value: "swift", label: "Swift", enabled: true },
        ],
        model_replacements: {},
      },
    },
    "GET /restrictions/schema": {
      data: {
        default_access_levels: [level("no_access", "No access"), level("full_access", "Full access")],
        systems: [],
      },
    },
    [`GET /canvas/${ID}/effective_restriction_policy`]: { data: {} },
    // A function and not a fixed answer, so each request reads the blueprint as it is then,
    // including earlier saves.
    [`GET /canvas/${ID}`]: () =>
      Response.json({ data: { id: ID, canvas_type: "agent", creator, prompt_blueprint: blueprint } }),
    [SAVE]: async (request: Request) => {
      const body: BlueprintUpdate = await request.json();
      bodies.push(body);
      // The default applies only when the body has no model, which keeps the stored one. An
      // explicit null passes through and resets the model.
      const { run_as_user_id: runAs, default_model = blueprint.default_model } = body;
      // Turns the sent id into a full user, as the page expects one. Null matches neither of the
      // two and so stores the invoker.
      const run_as_user = [creator, bot].find(({ id }) => id === runAs) ?? null;
      const policy = { default_access: level("no_access", "No access") };
      // Only a switch to the creator replaces the policy by "No access". For other saves the
      // condition is false, and spreading false adds nothing.
      blueprint = { ...blueprint, default_model, run_as_user, ...(runAs === creator.id && { policy }) };
      return Response.json({ data: blueprint });
    },
  });
  const screen = await openView(<Page view={view} />, { user, features });
  return { ...screen, service, bodies };
}

/**
 * Draws nothing until the canvas has arrived, and draws the view anew whenever the query's data
 * changes.
 */
function Page({ view }: { readonly view: (canvas: AutomationCanvas) => ReactNode }) {
  const { data } = useQuery(canvasQueryOptions(ID));
  return data && view(data.data as AutomationCanvas);
}

const button = (name: string | RegExp) => page.getByRole("button", { name });
const choice = (name: string | RegExp) => page.getByRole("menuitemradio", { name });

test("creators confirm that everybody acts with their rights, and learn when that wasn't saved", async () => {
  const { service, bodies } = await openSettings((canvas) => (
    <>
      <RunAsSetting canvas={canvas} />
      <AutomationAppRestrictions canvas={canvas} />
    </>
  ));
  // Kept aside so that the working answer can return after the refusal.
  const { [SAVE]: accept } = service.answers;
  service.answers[SAVE] = () => refuse(503, "Try again later");
  await button("Run as invoker").click();
  await choice("Run as creator (you)").click();
  await button("Yes").click();
  await expect.element(page.getByText("Try again later")).toBeVisible();
  // The button is enabled again after the refusal, which shows that the lock was released and the
  // dialog stayed open for the second attempt.
  await expect.element(button("Yes")).toBeEnabled();
  service.answers[SAVE] = accept;
  await button("Yes").click();
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  await expect
    .element(page.getByText("Always acts as the creator, no matter who triggers it."))
    .toBeVisible();
  await expect.element(page.getByRole("note", { name: /default access stays “No access”/ })).toBeVisible();

  // Choosing the creator again closes the menu but must neither ask for confirmation nor save
  // anything.
  await button("Run as creator (you)").click();
  await choice("Run as creator (you)").click();
  await expect.element(choice(/creator/)).not.toBeInTheDocument();
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  await button("Run as creator (you)").click();
  await choice("Triage (bot)").click();
  await expect.element(page.getByRole("link", { name: "Triage" })).toHaveAttribute("href", "/users/bot_1");
  // Exactly two bodies: the accepted creator save and the bot. The refused attempt never reached
  // the recording answer, and choosing the creator twice sent nothing.
  expect(bodies.map(({ run_as_user_id }) => run_as_user_id)).toEqual([ana.id, bot.id]);
});

test("others may see whom an automation could run as, but change nothing", async () => {
  const { bodies } = await openSettings((canvas) => <RunAsSetting canvas={canvas} />, {
    user: { id: "ben" },
  });
  await button("Run as invoker").click();
  await expect.element(choice("Run as creator")).toHaveAttribute("aria-disabled", "true");
  // Forced, as the choice is disabled and an ordinary click would wait for it to become enabled.
  // The menu must stay open afterwards, with the tooltip giving the reason.
  await choice("Triage (bot)").click({ force: true });
  await expect.element(choice("Triage (bot)")).toBeVisible();
  await expect.element(page.getByText(/^Only the automation creator can change/)).toBeVisible();
  expect(bodies).toEqual([]);
});

test("what isn't switched on is announced, and no bots are asked for", async () => {
  // An empty feature set switches off both the bots and the creator choice, even though the viewer
  // is the creator.
  const { service } = await openSettings((canvas) => <RunAsSetting canvas={canvas} />, { features: {} });
  await button("Run as invoker").click();
  await expect
    .element(choice(/Run as creator \(you\).*Coming soon/))
    .toHaveAttribute("aria-disabled", "true");
  await expect.element(page.getByRole("menuitem", { name: /Run as bot.*Coming soon/ })).toBeVisible();
  // Hiding the bots isn't enough: the request for them must not be sent either.
  expect(service.asked()).not.toContain("GET /users");
});

test("a model is shown once it is stored", async () => {
  const { service, bodies } = await openSettings((canvas) => (
    <AutomationDefaultModelSetting canvas={canvas} />
  ));
  const select = page.getByRole("combobox", { name: "Model" });
  const { [SAVE]: accept } = service.answers;
  service.answers[SAVE] = () => Response.json({}, { status: 500 });
  await select.click();
  await page.getByRole("option", { name: "Swift" }).click();
  await expect.element(page.getByText("Failed to update default model")).toBeVisible();
  // After the failure the select still shows the former model, so the choice wasn't displayed
  // ahead of the service's answer.
  await expect.element(select).toHaveTextContent("Default (Balanced)");
  service.answers[SAVE] = accept;
  await select.click();
  await page.getByRole("option", { name: "Swift" }).click();
  // Polled because the click returns before the request has been recorded. The single entry is the
  // second attempt, as the failed one was answered elsewhere.
  await expect.poll(() => bodies).toEqual([{ type: "agent", default_model: "swift" }]);
  await select.click();
  await expect.element(page.getByRole("option", { name: "Swift" })).toHaveAttribute("aria-selected", "true");
  await page.getByRole("option", { name: "Default (Balanced)" }).click();
  // Returning to the default is sent as null and not as "balanced", the model that is the default
  // at present.
  await expect.poll(() => bodies.at(-1)).toEqual({ type: "agent", default_model: null });
});

test("an automation is run although it is turned off", async () => {
  const { service, address } = await openSettings((canvas) => <RunNowButton canvas={canvas} />);
  service.answers["POST /blueprint_runs"] = { data: { canvas_id: "run_1", created_at: "" } };
  await button("Run now").click();
  await expect.poll(address).toBe(`/agents/${ID}`);
  // The body is read from a clone, which leaves the recorded request unread.
  const request = service.requests.find(({ method }) => method === "POST");
  // The automation is named by its canvas id, "memo_1", and not by the blueprint's own id,
  // "blueprint_1". The override is what lets a turned-off automation run.
  expect(await request?.clone().json()).toEqual({ blueprint_id: ID, override_disabled: true });
});

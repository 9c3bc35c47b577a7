/*
 * Runs the list of triggers in a browser against a fake service that answers from memory. The
 * tests begin with `openTriggers`, which seeds a blueprint, draws the list from the canvas query
 * and hands back locators, the service and the bodies of the saves. A PATCH replaces the blueprint
 * that the next GET returns, so successive saves build on each other as they would with a real
 * service. The tests then compare what stands on the screen with what was sent.
 */
import { useQuery } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { BlueprintUpdate, Canvas, EventTriggerSchema, PromptBlueprint } from "@/api/types";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { AutomationTriggersList } from "./automation-triggers-list";

/**
 * Stands for the canvas in the GET path and for the blueprint in the PATCH path, because a save
 * addresses the blueprint by the id of its canvas.
 */
const ID = "memo_digest";
const DAILY = {
  id: "trigger_daily",
  type: "rrule",
  rrule_expression: "FREQ=DAILY",
  timezone: "Europe/Madrid",
  start_at: "2027-01-01T09:00:00+01:00",
  next_run_at: null,
} as const;
const WEBHOOK = {
  id: "trigger_hook",
  type: "event",
  event_type: "webhook.received",
  event_type_label: "Webhook received",
  event_system_key: "webhook",
  data: { url: "https://in.example/1" },
} as const;

/**
 * GitHub is both here and among the channel types below, which gives it two kinds of trigger to
 * choose from. Linear is only a channel type and so has one. CRM is the system without a
 * connection.
 */
const schema: EventTriggerSchema = {
  systems: [
    {
      key: "webhook",
      label: "Webhook",
      connected: true,
      event_types: [{ type: "webhook.received", label: "Webhook received", filters: [] }],
    },
    {
      key: "github",
      label: "GitHub",
      connected: true,
      event_types: [
        {
          type: "github.issue_opened",
          label: "Issue opened",
          filters: [
            { key: "author", label: "Author", multiple: false, required: true },
            {
              key: "team",
              label: "Team",
              multiple: false,
              required: false,
              options_endpoint: "/action_items/github/teams",
              options_endpoint_params: { first: 5 },
            },
          ],
        },
      ],
    },
    { key: "crm", label: "CRM", connected: false, event_types: [], connection_scope: "organization" },
  ],
};

/** The automation's page as far as its triggers go, with a service that keeps what it is sent. */
async function openTriggers(triggers: PromptBlueprint["triggers"] = [DAILY], record: Partial<Canvas> = {}) {
  // Shared by the GET and PATCH answers below and replaced on each save. The cast allows it to
  // hold just the fields these tests need.
  let blueprint = { id: "blueprint_1", canvas_id: ID, triggers, channels: [] } as unknown as PromptBlueprint;
  const bodies: BlueprintUpdate[] = [];
  const service = fakeService({
    "GET /event_triggers/schema": { data: schema },
    "GET /blueprint_channel_types": {
      data: [
        { type: "github_repo", name: "GitHub", connected: true },
        { type: "linear_team", name: "Linear", connected: true },
      ],
    },
    "GET /blueprint_channels": { data: [] },
    "GET /action_items/github/teams": { data: [{ key: "team_1", label: "Design" }] },
    // A function rather than a fixed answer, so that it reads the blueprint as it is at the time
    // of the request. `id` and `prompt_blueprint` come after `record`, which therefore can't
    // replace them.
    [`GET /canvas/${ID}`]: () => Response.json({ data: { ...record, id: ID, prompt_blueprint: blueprint } }),
    [`PATCH /blueprints/${ID}`]: async (request: Request) => {
      const body: BlueprintUpdate = await request.json();
      // Kept before anything is answered, so `bodies` has the saves in the order in which they
      // were read.
      bodies.push(body);
      // A trigger that is new comes without an id and gets one from its place: added after `DAILY`
      // it has index 1 and becomes `new_1`. Ids that are already there stay.
      const saved = body.triggers?.map((trigger, index) => ({
        ...trigger,
        id: trigger.id ?? `new_${index}`,
      }));
      // A body without triggers leaves `saved` undefined; spreading that adds nothing, and the
      // earlier list remains.
      blueprint = { ...blueprint, ...(saved && { triggers: saved }) } as PromptBlueprint;
      return Response.json({ data: blueprint });
    },
  });
  const screen = await openView(<Triggers />, { user: {} });
  // No dialog is open yet. The locator searches anew at each use, so this one serves for every
  // dialog whose name fits the pattern.
  const dialog = screen.getByRole("dialog", { name: /trigger|Connect system/ });
  const add = async (system: string) => {
    await screen.getByRole("button", { name: "Add Trigger" }).click();
    await screen.getByRole("menuitem", { name: system }).click();
  };
  return { screen, dialog, add, service, bodies };
}

/**
 * Reads the canvas through the query instead of taking it as a prop, so that what a save writes to
 * the cache reaches the list. Draws nothing until the canvas has arrived.
 */
function Triggers() {
  const { data } = useQuery(canvasQueryOptions(ID));
  return data && <AutomationTriggersList canvas={data.data as AutomationCanvas} />;
}

test("systems that offer one kind of trigger lead straight to it, others back to their choice", async () => {
  const { screen, dialog, add } = await openTriggers();
  const back = dialog.getByRole("button", { name: "Back" });
  await add("Linear");
  await expect
    .element(dialog.getByRole("heading", { name: "Linear · When @Korvel is mentioned" }))
    .toBeVisible();
  // With a single kind there was no choice to go back to.
  await expect.element(back).not.toBeInTheDocument();
  await dialog.getByRole("button", { name: "Cancel" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Closing must return the focus to the button that opened the menu, or someone using the
  // keyboard would lose their place.
  await expect.element(screen.getByRole("button", { name: "Add Trigger" })).toHaveFocus();

  await add("GitHub");
  await dialog.getByRole("button", { name: "Watch for events" }).click();
  await dialog.getByRole("button", { name: "Issue opened" }).click();
  await expect.element(dialog.getByRole("heading", { name: "GitHub · Issue opened" })).toBeVisible();
  // Leads past the list of events to the first choice, where claiming a repo stands beside
  // watching for events.
  await back.click();
  await expect.element(dialog.getByRole("button", { name: "Claim a repo" })).toBeVisible();
  await expect.element(dialog.getByRole("button", { name: "Issue opened" })).not.toBeInTheDocument();
});

test("an event needs its required filters, and is sent with what was chosen", async () => {
  const { dialog, add, service, bodies } = await openTriggers();
  await add("GitHub");
  await dialog.getByRole("button", { name: "Watch for events" }).click();
  await dialog.getByRole("button", { name: "Issue opened" }).click();
  const done = dialog.getByRole("button", { name: "Done" });
  // Only the author is required, so filling it in is enough to enable the button while the team is
  // still empty.
  await expect.element(done).toBeDisabled();
  await userEvent.fill(dialog.getByRole("textbox", { name: "Author" }), "ana");
  await expect.element(done).toBeEnabled();
  await dialog.getByPlaceholder("Search team...").click();
  await userEvent.click(page.getByRole("option", { name: "Design" }));
  await expect.element(dialog.getByRole("button", { name: "Remove Design" })).toBeVisible();
  // `first=5` comes from `options_endpoint_params` in the schema above; the second parameter is
  // not in the schema, so the form's own request has to add it.
  const asked = service.requests.find(({ url }) => url.includes("/github/teams"));
  expect(asked?.url).toMatch(/\?first=5&dedupe_by_name=true$/);

  await done.click();
  await expect.element(dialog).not.toBeInTheDocument();
  // The service keeps what a colleague has added to that list meanwhile.
  expect(service.requests.find(({ method }) => method === "PATCH")?.url).toContain(`?known=${DAILY.id}`);
  // The list goes out whole, with the existing trigger first. Text that was typed is sent as an
  // `id` alone, whereas a picked option has its key as `id` and keeps its label.
  expect(bodies).toEqual([
    {
      type: "agent",
      triggers: [
        expect.objectContaining({ id: DAILY.id }),
        {
          type: "event",
          event_type: "github.issue_opened",
          filters: { author: { id: "ana" }, team: { id: "team_1", label: "Design" } },
        },
      ],
    },
  ]);
});

test("a system that isn't connected leads to where that is done", async () => {
  const { dialog, add } = await openTriggers();
  await add("CRM");
  const link = dialog.getByRole("link", { name: "Connect CRM" });
  await expect.element(link).toHaveAttribute("href", "/settings/org/channels?channel=crm");
  await expect.element(dialog).toHaveTextContent("requires CRM to be connected to your workspace.");
  // Following the link must also close the dialog, which would otherwise stay over the page it
  // leads to.
  await link.click();
  await expect.element(dialog).not.toBeInTheDocument();
});

test("a save that fails keeps the dialog, and one that ends late leaves the next dialog open", async () => {
  const { screen, dialog, add, service } = await openTriggers([DAILY, WEBHOOK]);
  const path = `PATCH /blueprints/${ID}`;
  // Keeps the answer that works, since the entry is replaced twice below and the delayed one still
  // has to save.
  const { [path]: save } = service.answers;
  service.answers[path] = () => refuse(409, "Somebody else is at it");
  await add("Schedule");
  await dialog.getByRole("button", { name: "Save" }).click();
  await expect.element(screen.getByText("Somebody else is at it")).toBeVisible();
  // The button must be usable again after the refusal, because the same dialog is used for the
  // second try.
  await expect.element(dialog.getByRole("button", { name: "Save" })).toBeEnabled();

  // A promise runs its executor at once, so `allow` is already the real `resolve` when the next
  // answer is set up. The empty function only gives the variable a value until then.
  let allow = () => {};
  const permission = new Promise<void>((resolve) => {
    allow = resolve;
  });
  service.answers[path] = async (request: Request) => {
    // Holds the save open until the test calls `allow`, which leaves time to cancel and open
    // another dialog.
    await permission;
    return (save as (request: Request) => Promise<Response>)(request);
  };
  await dialog.getByRole("button", { name: "Save" }).click();
  await expect.element(dialog.getByRole("button", { name: "Saving..." })).toBeDisabled();
  // Closes the dialog while its request is still under way.
  await dialog.getByRole("button", { name: "Cancel" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Runs on Webhook received" }).click();
  await expect.element(dialog.getByText("https://in.example/1")).toBeVisible();
  // The first save ends only now, with the webhook's dialog open. Its success must not close a
  // dialog that it doesn't belong to, hence the second look at the address.
  allow();
  await expect.element(dialog.getByRole("button", { name: "Done" })).toBeEnabled();
  await expect.element(dialog.getByText("https://in.example/1")).toBeVisible();
});

test("a double click on the button that saves adds one trigger", async () => {
  const { dialog, add, bodies } = await openTriggers();
  await add("Schedule");
  await userEvent.dblClick(dialog.getByRole("button", { name: "Save" }));
  await expect.element(dialog).not.toBeInTheDocument();
  // The dialog closes when the save is done, so by now a single body shows that the second click
  // sent nothing.
  expect(bodies).toHaveLength(1);
});

test("triggers removed one right after the other are both gone", async () => {
  // The third is a copy of the first under another id, as removal goes by id alone.
  const { screen, bodies } = await openTriggers([DAILY, WEBHOOK, { ...DAILY, id: "trigger_2" }]);
  const remove = screen.getByRole("button", { name: "Remove trigger" });
  await expect.element(remove.first()).toBeInTheDocument();
  // The first removal is done by keyboard, because the focused button disappears with its trigger
  // and the focus has to move on.
  (remove.first().element() as HTMLElement).focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByRole("button", { name: "Add Trigger" })).toHaveFocus();
  // `elements()` is read once, and both clicks happen without a pause, so the second removal is
  // asked for before the first has been answered.
  for (const button of remove.elements()) (button as HTMLElement).click();
  await expect.element(screen.getByText("When should this run?")).toBeVisible();
  // From three triggers the saves send two, one and none. Had both quick removals started from the
  // same list of two, the last two bodies would each hold one trigger, and one of them would have
  // come back.
  expect(bodies.map(({ triggers }) => triggers?.length)).toEqual([2, 1, 0]);
});

test.each([
  ["one's own", {}, 1],
  ["an installed one, whose instructions are its listing's", { source_template_canvas_id: "memo_2" }, 0],
])("an automation that nothing starts yet can begin with a template: %s", async (_, record, tiles) => {
  const { screen } = await openTriggers([], record);
  // Waits until the list is drawn; otherwise a count of no tiles would also hold for a page that
  // is still loading.
  await expect.element(screen.getByRole("button", { name: "Add Trigger" })).toBeVisible();
  expect(screen.getByRole("button", { name: "Browse templates" }).elements()).toHaveLength(tiles);
});

import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { AgentRunStatus, Canvas } from "@/api/types";
import { AgentRuns } from "@/client/automations/runs/agent-runs";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { MINUTE_MS } from "@/shared/durations";
import { AgentDetailHeader } from "./agent-detail-header";
import { AgentDetailsPanel } from "./agent-details-panel";

const ben = { id: "ben", full_name: "Ben Okafor", email: "ben@northwind.example" };

const blueprint = {
  id: "blueprint_1",
  canvas_id: "memo_1",
  name: "Weekly",
  enabled: false,
  triggers: [],
  channels: [],
  run_as_user: null,
  default_model: null,
  memory_canvas_id: null,
};
const automation: Canvas = {
  id: "memo_1",
  type: "detailed",
  canvas_type: "agent",
  title: "Weekly",
  creator: ana,
  current_permission_level: "owner",
  prompt_blueprint: blueprint,
};

function run(id: string, status: AgentRunStatus | null, minutesAgo: number): Canvas {
  const created_at = new Date(Date.now() - minutesAgo * MINUTE_MS).toISOString();
  return {
    id,
    type: "out",
    canvas_type: "workflow_run",
    title: `Run ${id}`,
    creator: ana,
    created_at,
    agent_execution: status && { status, status_message: null, created_at, invoked_by_user: ben },
    blueprint_workflow_run: { id: `run_${id}`, canvas_id: id, created_at },
  };
}

const runsPage = { "/agents/$agentId": {} };
const listed = (runs: Canvas[]) => ({ data: runs, page_info: { has_next_page: false, end_cursor: null } });
const row = (name: string) => page.getByRole("row").filter({ hasText: name });

test("runs are narrowed by their state, which the address keeps", async () => {
  const { requests } = fakeService({
    "GET /canvas/": listed([run("one", "running", 5), run("two", null, 9)]),
  });
  const { address } = await openView(<AgentRuns agentId="memo_1" scrollRootRef={{ current: null }} />, {
    pages: runsPage,
    address: "/agents/memo_1",
    user: {},
  });
  await expect.element(row("Run one")).toHaveTextContent(/5:0\d/);
  await expect.element(row("Run two")).toHaveTextContent("–");

  await page.getByRole("button", { name: "Status" }).click();
  await page.getByRole("option", { name: "Failed" }).click();
  await page.getByRole("option", { name: "Pending" }).click();
  await expect.element(page.getByRole("button", { name: "Status: Failed, Pending" })).toBeVisible();
  const askedFor = () => new URL(requests.at(-1)?.url ?? "").searchParams.getAll("run_status");
  await expect.poll(askedFor).toEqual(["error_failed", "pending"]);
  for (const name of ["Running", "Retrying", "Completed"]) await page.getByRole("option", { name }).click();
  await expect.poll(address).toBe("/agents/memo_1");
});

test("runs that can't be read are asked for again", async () => {
  const { answers } = fakeService({ "GET /canvas/": () => refuse(500, "Out of order") });
  await openView(
    <FeedbackDialogProvider>
      <AgentRuns agentId="memo_1" scrollRootRef={{ current: null }} />
    </FeedbackDialogProvider>,
    { user: {} },
  );
  await expect.element(page.getByText("Failed to load runs")).toBeVisible();
  answers["GET /canvas/"] = listed([]);
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByText("Runs will appear here once this automation runs.")).toBeVisible();
});

test("an automation that nothing starts can be run, but not activated", async () => {
  await page.viewport(1280, 800);
  const { asked } = fakeService({ "POST /blueprint_runs": { data: { canvas_id: "one", created_at: "" } } });
  const view = await openView(<AgentDetailHeader canvas={automation} blueprint={blueprint} />, { user: {} });
  await expect.element(page.getByRole("button", { name: "Activate" })).toBeDisabled();
  await page.getByRole("button", { name: "Run now" }).dblClick();
  await expect.element(page.getByText("Workflow run created successfully")).toBeVisible();
  expect(asked().filter((request) => request === "POST /blueprint_runs")).toHaveLength(1);

  const asViewer: Canvas = { ...automation, current_permission_level: "viewer" };
  await view.rerender(<AgentDetailHeader canvas={asViewer} blueprint={blueprint} />);
  await expect.element(page.getByRole("button", { name: "Activate" })).not.toBeInTheDocument();
});

test("the details name whom it is shared with and what it costs", async () => {
  fakeService({
    "GET /usage/by-blueprint/blueprint_1": {
      data: { total_credits: "12.6", models: [], additional_usage: [] },
    },
  });
  const shared = { permission_level: "viewer", source: "direct" } as const;
  const permissions: Canvas["permissions"] = [
    { ...shared, id: "1", grantee_type: "user", grantee_user: ana },
    { ...shared, id: "2", grantee_type: "user", grantee_user: ben },
    { ...shared, id: "3", grantee_type: "pending_invitation", email: "cleo@northwind.example" },
  ];
  const bot = { id: "bot", type: "bot" } as const;
  await openView(
    <AgentDetailsPanel
      canvas={{ ...automation, permissions }}
      blueprint={{ ...blueprint, run_as_user: bot }}
      triggerItems={[]}
    />,
    { user: {} },
  );
  const fact = (name: string) => page.getByRole("definition").filter({ hasText: name });
  await expect.element(fact("13 credits this month")).toBeVisible();
  await expect.element(fact("+1 invite pending")).toHaveTextContent(/^Private/);
  await expect.element(fact("Bot")).toBeVisible();
  await expect.element(page.getByText("No triggers added")).toBeVisible();
});

import { useQuery } from "@tanstack/react-query";
import { Outlet } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { AutomationPage } from "./automation-page";
import { AutomationSettings } from "./automation-settings";
import { AutomationIconEditor } from "./header/automation-icon-editor";
import { AutomationTitleInput } from "./header/automation-title-input";
import { SourceAutomationMessage } from "./source-automation-message";
import { AutomationTopBar } from "./top-bar/automation-top-bar";

const ID = "memo_digest";
const PATH = `/canvas/${ID}`;
const PICTURE = "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg'/>";
const DIGEST = {
  id: ID,
  type: "detailed",
  canvas_type: "agent",
  title: "Launch digest",
  current_permission_level: "owner",
  permissions: [],
  prompt_blueprint: { id: "blueprint_1", canvas_id: ID, name: "Launch digest", enabled: false },
} as unknown as AutomationCanvas;

/** The service keeps what it is sent, and answers with the whole record. */
function keepCanvas(canvas: Canvas = DIGEST) {
  let record = canvas;
  const bodies: unknown[] = [];
  const service = fakeService({
    [`GET ${PATH}`]: () => Response.json({ data: record }),
    [`PATCH ${PATH}`]: async (request: Request) => {
      const body = await request.json();
      bodies.push(body);
      record = { ...record, ...body };
      return Response.json({ data: record });
    },
  });
  appQueryClient.setQueryData(canvasQueryOptions(ID).queryKey, { data: canvas });
  return { service, bodies };
}

/** A part of the page, which follows the record as the page does. */
function Following({ children }: { readonly children: (canvas: Canvas) => ReactNode }) {
  const { data } = useQuery({ ...canvasQueryOptions(ID), staleTime: Number.POSITIVE_INFINITY });
  return data && children(data.data);
}

test("a title is saved when somebody is done with it, and only if it is another one", async () => {
  const { service, bodies } = keepCanvas();
  await openView(<Following>{(canvas) => <AutomationTitleInput canvas={canvas} />}</Following>, { user: {} });
  const title = page.getByRole("textbox", { name: "Automation title" });
  await title.fill("Something else");
  await userEvent.keyboard("{Escape}");
  await expect.element(title).toHaveValue("Launch digest");
  await title.fill("  Launch digest ");
  await userEvent.keyboard("{Enter}");
  await title.fill(" Beta digest ");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => bodies).toEqual([{ title: "Beta digest" }]);

  service.answers[`PATCH ${PATH}`] = () => refuse(500);
  await title.fill("Kept as typed");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Refused")).toBeVisible();
  await expect.element(title).toHaveValue("Kept as typed");
  await userEvent.keyboard("{Escape}");
});

test("an icon shows at once, and the old one again when it can't be saved", async () => {
  const { service } = keepCanvas({ ...DIGEST, icon_url: PICTURE });
  await openView(<Following>{(canvas) => <AutomationIconEditor canvas={canvas} />}</Following>, { user: {} });
  const icon = page.getByRole("button", { name: "Change automation icon" });
  const pictures = () => icon.element().getElementsByTagName("img").length;
  expect(pictures()).toBe(1);
  let answer = () => {};
  service.answers[`PATCH ${PATH}`] = () =>
    new Promise<Response>((resolve) => {
      answer = () => resolve(Response.json({}, { status: 500 }));
    });
  await icon.click();
  await page.getByRole("button", { name: "Clear icon" }).click();
  await expect.poll(pictures).toBe(0);
  answer();
  await expect.element(page.getByText("Could not remove automation icon")).toBeVisible();
  await expect.poll(pictures).toBe(1);
});

const EDITING = ["Run now", "Activate", "Share", "Automation menu"];
test.each<[string, Partial<Canvas>, string, string[]]>([
  ["whoever may edit it", {}, "Automations/Launch digest/Edit", EDITING],
  ["a reader", { current_permission_level: "viewer" }, "Automations/Launch digest/Edit", ["Automation menu"]],
  ["a template", { canvas_type: "agent_template" }, "Marketplace/Launch digest", ["Automation menu"]],
])("the bar over an automation has what is there for %s", async (_, changes, way, buttons) => {
  await page.viewport(1200, 800);
  fakeService({ [`GET ${PATH}/history`]: { data: [], page_info: { has_next_page: false } } });
  const canvas = { ...DIGEST, ...changes } as AutomationCanvas;
  await openView(
    <SidebarProvider>
      <div style={{ width: "70rem" }}>
        <AutomationTopBar canvas={canvas} isDeleted={false} onToggleVersionHistory={() => {}} />
      </div>
    </SidebarProvider>,
    { user: {} },
  );
  await expect.element(page.getByRole("navigation", { name: "breadcrumb" })).toHaveTextContent(way);
  const names = page
    .getByRole("button")
    .elements()
    .map((button) => button.getAttribute("aria-label") ?? button.textContent);
  expect(names).toEqual(buttons);
  await page.getByRole("button", { name: "Automation menu" }).click();
  await expect.element(page.getByRole("menuitem", { name: "Copy link" })).toBeVisible();
  expect(page.getByRole("menuitem", { name: "History" }).elements()).toHaveLength(
    buttons === EDITING ? 1 : 0,
  );
});

test("a record without a definition is reported, and shown as out of reach", async () => {
  const chats = { data: [], page_info: { has_next_page: false } };
  const { service } = keepCanvas({ ...DIGEST, prompt_blueprint: null } as unknown as Canvas);
  Object.assign(service.answers, { "GET /chats": chats, [`GET ${PATH}/default_chat`]: { data: null } });
  await openView(<Outlet />, {
    address: `/a/${ID}`,
    user: {},
    pages: {
      "/a/$workflowId": {
        component: AutomationPage,
        notFoundComponent: ({ data }: { readonly data?: unknown }) => <p>{JSON.stringify(data)}</p>,
      },
    },
  });
  await expect.element(page.getByText("canvas_access_not_allowed")).toBeVisible();
  expect(crashReporter.recorded.at(-1)).toMatchObject({
    level: "error",
    extra: { canvasId: ID, canvasType: "agent" },
  });
});

test("the owner of a template is led to the automation behind it", async () => {
  const message = { ownerAction: "change this template", viewerMessage: "Install it" };
  const { rerender } = await openView(
    <p>
      <SourceAutomationMessage {...message} isOwner sourceAgentId="memo_source" />
    </p>,
    { user: {} },
  );
  const link = page.getByRole("link", { name: "source automation" });
  await expect.element(link).toHaveAttribute("href", "/a/memo_source");
  const whole = "Update the source automation and publish again to change this template.";
  await expect.element(page.getByText(whole)).toBeVisible();
  await rerender(<SourceAutomationMessage {...message} isOwner={false} sourceAgentId="memo_source" />);
  await expect.element(page.getByText("Install it")).toBeVisible();
});

test("whoever reads a template installs it there, or opens what they have of it", async () => {
  keepCanvas();
  const template = { ...DIGEST, canvas_type: "agent_template", current_permission_level: "viewer" } as const;
  const { rerender } = await openView(<AutomationSettings canvas={template} />, { user: {} });
  await expect.element(page.getByRole("button", { name: "Install for you" })).toBeVisible();
  await rerender(
    <AutomationSettings canvas={{ ...template, current_user_install_canvas_id: "memo_installed" }} />,
  );
  const own = page.getByRole("link", { name: "Open your automation" });
  await expect.element(own).toHaveAttribute("href", "/agents/memo_installed");
});

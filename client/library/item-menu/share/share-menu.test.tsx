/*
 * Checks the share button's tooltip, the share dialog's link in the address, and the entries
 * offered for each publishing state. The views are rendered in a browser through openView, with a
 * signed-in user whose organization has a name. The entries are tested on their own with a
 * hand-made publication object, so no publishing request is needed.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { AgentTemplatePublication, Canvas, CanvasPermission } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import type { MarketplacePublishing } from "@/client/things/publication/use-marketplace-publishing";
import { makeGrant } from "@/client/things/sharing/model/grants";
import { CanvasShareControl } from "./canvas-share-control";
import { ShareMenuEntries } from "./share-menu-entries";

const canvas: Canvas = { id: "canvas_1", type: "detailed", current_permission_level: "owner" };
/**
 * The creator's own grant is left out of the access summary, so a canvas with this grant alone
 * reads "Nobody else".
 */
const creator = makeGrant({
  grantee_type: "user",
  grantee_user: ana,
  permission_level: "owner",
  source: "creator",
  mutable: false,
});
const open = (kind: "organization" | "public") =>
  makeGrant({ grantee_type: kind, permission_level: "viewer" });
const user = { organization: { id: "org_1", name: "Northwind" } };

// Each row adds a wider grant to the one before, which shows that the widest wins: with both an
// organization and a public grant the text is "Anyone with the link". The second row also covers
// the swap of "Organization" for the user's organization name.
test.each<[string, CanvasPermission[]]>([
  ["Nobody else has access", [creator]],
  ["Northwind has access", [creator, open("organization")]],
  ["Anyone with the link has access", [creator, open("organization"), open("public")]],
])("the button of a canvas says: %s", async (text, permissions) => {
  await openView(<CanvasShareControl canvas={{ ...canvas, permissions }} />, { user });
  await userEvent.hover(page.getByRole("button", { name: "Share" }));
  await expect.element(page.getByText(text)).toBeVisible();
});

test("a link opens the dialog with who has access by now, and its end leaves the address clean", async () => {
  // Answers the fetch that the open dialog triggers for the canvas.
  const service = fakeService({ "GET /canvas/canvas_1": { data: canvas } });
  const view = await openView(<CanvasShareControl canvas={{ ...canvas, permissions: [creator] }} />, {
    user,
    address: "/m/canvas_1?chatId=chat_1&open=shareSettings",
  });
  // Nothing has clicked Share yet: the dialog is open because the address says so.
  await userEvent.click(page.getByRole("button", { name: "Done" }));
  // Polled because navigation finishes later than the click. The chatId must survive, since
  // closing removes only the open parameter.
  await expect.poll(view.address).toBe("/m/canvas_1?chatId=chat_1");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await userEvent.click(page.getByRole("button", { name: "Share" }));
  await expect.element(page.getByRole("dialog")).toBeVisible();
  // Can be read without polling, as the dialog is visible only once the address holds the
  // parameter.
  expect(view.address()).toContain("open=shareSettings");
  // Opening and closing must not write any permissions.
  expect(service.asked()).not.toContain("PUT /canvas/canvas_1/permissions");
});

const submission = { id: "submission_1" } as AgentTemplatePublication;
// Each row overrides the empty publication below and lists the entries expected between the two
// fixed ones. The "refused" row has a submission but nothing approved, so it offers to republish
// and shows no listing to view.
test.each<[string, Partial<MarketplacePublishing>, string[]]>([
  ["never published", {}, ["Publish to Marketplace"]],
  ["refused", { history: [submission] }, ["Republish to Marketplace"]],
  [
    "listed",
    { history: [submission], latestApproved: submission, listingCanvasId: "canvas_2" },
    ["View in Marketplace", "Update Marketplace listing"],
  ],
])("an automation that was %s", async (_, publication, expected) => {
  const calls: string[] = [];
  await openView(
    <ShareMenuEntries
      canvas={canvas}
      type="popover"
      publication={{
        history: [],
        latestApproved: null,
        listingCanvasId: null,
        openPublishDialog: vi.fn(),
        openHistoryDialog: vi.fn(),
        openUnpublishDialog: vi.fn(),
        publishDialog: null,
        historyDialog: null,
        unpublishDialog: null,
        ...publication,
      }}
      onManageAccess={() => calls.push("manage")}
      onClose={() => calls.push("close")}
      analyticsCategory="test"
    />,
    { user },
  );
  // Collects every button on the page in order, so a missing, extra or misplaced entry fails the
  // test.
  const entries = page
    .getByRole("button")
    .elements()
    .map((entry) => entry.textContent);
  expect(entries).toEqual(["Manage access", ...expected, "Publication status & history"]);
  await userEvent.click(page.getByRole("button", { name: "Manage access" }));
  // The order matters: the popover closes before the action runs.
  expect(calls).toEqual(["close", "manage"]);
});

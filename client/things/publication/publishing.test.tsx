/*
 * Runs the publishing dialogs and the deletion hook in a browser against a fake service, and
 * checks both what people see and what is sent. Small components stand in for the pages that would
 * use the hooks. Tests replace entries of the service's answers midway to let a later request turn
 * out differently, and collect request bodies or read the recorded requests to prove what was
 * sent, and how often.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { AgentTemplatePublication, Canvas } from "@/api/types";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { useDeleteWithListing } from "@/client/things/publication/installers/use-delete-with-listing";
import { useMarketplacePublishing } from "./use-marketplace-publishing";

/**
 * An automation that is already published, so its listing is known without asking. The paths below
 * are built on these two ids.
 */
const canvas: Canvas = {
  id: "memo_digest",
  type: "detailed",
  canvas_type: "agent",
  published_template_canvas_id: "memo_listing",
};
const PUBLICATIONS = "/canvas/memo_digest/agent_template_publications";
const SUBMIT = "POST /agent_templates/publications";
const UNPUBLISH = "POST /agent_templates/memo_listing/unpublish";
const DELETE = "DELETE /canvas/memo_digest";
const LISTING = "GET /canvas/memo_listing";

/**
 * Each version shares an audience of admins and a grant that is off. The tests rely on both: the
 * dialog should start from "Admins", and flipping the switch should turn the grant on.
 */
const version = (number: number, changes: Partial<AgentTemplatePublication>) =>
  ({
    id: `publication_${number}`,
    version: number,
    created_by_user_id: "ana",
    created_at: "2026-10-07T09:00:00.000Z",
    snapshot: { audience: [{ grantee_type: "admins" }], grants_user_access: false },
    ...changes,
  }) as AgentTemplatePublication;
/**
 * The version people can install throughout; tests put a newer one on top of it, or use it as the
 * newest itself.
 */
const live = version(3, { status: "approved" });

/**
 * Draws only the publish and history dialogs, since a dialog opens only where it is drawn.
 */
function Publishing() {
  const publishing = useMarketplacePublishing(canvas);
  return (
    <>
      <button type="button" onClick={publishing.openPublishDialog}>
        Offer
      </button>
      <button type="button" onClick={publishing.openHistoryDialog}>
        History
      </button>
      {publishing.publishDialog}
      {publishing.historyDialog}
    </>
  );
}

/**
 * The newest version leads the history while version 3 stays the approved one. A function given as
 * the second argument replaces that answer, for instance with a failure.
 */
async function openPublishing(newest: AgentTemplatePublication, publications?: () => Response) {
  const service = fakeService({
    [`GET ${PUBLICATIONS}`]: publications ?? {
      data: { publications: [newest, live], latest_approved: live, template_canvas_id: "memo_listing" },
    },
    [`POST ${PUBLICATIONS}/access_review`]: { data: { entries: [] } },
    // Submitting is refused by default; a test that wants it to succeed has to replace this answer
    // first.
    [SUBMIT]: () => refuse(422, "Not now"),
    [LISTING]: { data: { id: "memo_listing", installer_user_ids: [] } },
  });
  const view = await openView(
    <FeedbackDialogProvider>
      <Publishing />
    </FeedbackDialogProvider>,
    { user: {} },
  );
  // The service is handed back so that a test can change its answers after the view is open.
  return { ...view, service };
}

test("an update is for the same people as before, and a refused one keeps what was chosen", async () => {
  const { service } = await openPublishing(version(4, { status: "rejected" }));
  await userEvent.click(page.getByRole("button", { name: "Offer" }));
  const dialog = page.getByRole("dialog", { name: "Publish to Marketplace" });
  await expect.element(dialog.getByRole("button", { name: "Remove Admins" })).toBeVisible();
  // Turns the grant on, which the earlier version had off, so that a value chosen here can be told
  // from one that was only taken over.
  await userEvent.click(dialog.getByRole("switch"));
  await userEvent.click(dialog.getByRole("button", { name: "Submit for review" }));
  await expect.element(page.getByText("Not now")).toBeVisible();
  // The refusal must leave the dialog open with the switch as it was set, not return it to the
  // earlier version's value.
  await expect.element(dialog.getByRole("switch")).toBeChecked();

  const bodies: unknown[] = [];
  // From here on submitting succeeds, and each body is kept so that the number of requests can be
  // checked as well.
  service.answers[SUBMIT] = async (request: Request) => {
    bodies.push(await request.json());
    return Response.json({ data: version(5, { status: "pending" }) });
  };
  // A double click must submit once; a second request would add a second body to the list below.
  await userEvent.dblClick(dialog.getByRole("button", { name: "Submit for review" }));
  await expect.element(page.getByText("Version 3 stays live until it's approved.")).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();
  // The audience comes from the earlier version, untouched, and the grant from the switch that
  // survived the refusal.
  expect(bodies).toEqual([
    { source_canvas_id: canvas.id, audience: [{ grantee_type: "admins" }], grants_user_access: true },
  ]);
});

test("an update waits until it is known for whom the version before it was", async () => {
  // Loading the publications fails, so the dialog cannot know the earlier audience.
  const { service } = await openPublishing(live, () => refuse(500));
  await page.getByRole("button", { name: "Offer" }).click();
  const dialog = page.getByRole("dialog", { name: "Publish to Marketplace" });
  const retry = dialog.getByRole("button", { name: "Try again" });
  await expect.element(retry).toBeVisible();
  // Publishing must not be offered yet, as it could replace the earlier audience with an empty
  // one.
  expect(dialog.getByRole("button", { name: "Publish" }).elements()).toHaveLength(0);
  // The answer is replaced before the retry, which then loads the audience and shows the form.
  service.answers[`GET ${PUBLICATIONS}`] = {
    data: { publications: [live], latest_approved: live, template_canvas_id: "memo_listing" },
  };
  await retry.click();
  await expect.element(dialog.getByRole("button", { name: "Remove Admins" })).toBeVisible();
});

// Version 4 was rejected, so the dialog has to show its reason and still name version 3 as live.
test("the history names the version that stays live, and ends the listing", async () => {
  const { service, address } = await openPublishing(
    version(4, { status: "rejected", decision_reason: "Too long" }),
  );
  await userEvent.click(page.getByRole("button", { name: "History" }));
  const dialog = page.getByRole("dialog", { name: "Publication status & history" });
  await expect.element(dialog.getByText("Reason: Too long")).toBeVisible();
  await expect.element(dialog.getByText("Approved version 3 remains live")).toBeVisible();

  const bodies: unknown[] = [];
  service.answers[UNPUBLISH] = async (request: Request) => {
    bodies.push(await request.json());
    return Response.json({ data: null });
  };
  await userEvent.click(dialog.getByRole("button", { name: "Remove from Marketplace" }));
  // A reason of nothing but spaces is to be sent as null, as the body below shows.
  await page.getByRole("textbox", { name: "Reason" }).fill("   ");
  // Clicked twice to show that the listing is ended by a single request.
  await userEvent.dblClick(page.getByRole("button", { name: "Unpublish" }));
  // Ending the listing leads to the automation's page, which is what the publishing hook does
  // unless told otherwise.
  await expect.poll(address).toBe("/a/memo_digest");
  await expect.element(dialog).not.toBeInTheDocument();
  expect(bodies).toEqual([{ reason: null }]);
});

/**
 * The dialog counts as open throughout, so a listing found by a refused deletion is kept for the
 * second click. The button follows canConfirm, as a real dialog's would.
 */
function Deletion({ canvas }: { readonly canvas: Canvas }) {
  const { deleteCanvas, canConfirm, listingNotice } = useDeleteWithListing(canvas, { open: true });
  return (
    <>
      {listingNotice}
      <button type="button" disabled={!canConfirm} onClick={() => void deleteCanvas()}>
        Delete
      </button>
    </>
  );
}

test("a deletion asks what becomes of the copies that others have installed", async () => {
  // "ben" is listed twice, so three ids must be counted as two people.
  const service = fakeService({
    [LISTING]: { data: { id: "memo_listing", installer_user_ids: ["ben", "mila", "ben"] } },
    [DELETE]: { data: null },
  });
  await openView(<Deletion canvas={canvas} />, { user: {} });
  await expect.element(page.getByText("Currently 2 people are using it")).toBeVisible();
  await userEvent.click(page.getByText("Delete their copies"));
  await userEvent.click(page.getByRole("button", { name: "Delete" }));
  // Both flags are sent, because a listing exists, somebody has installed it and deleting the
  // copies was chosen.
  const flags = "?delete_marketplace_listing=true&delete_marketplace_installations=true";
  await expect.poll(() => deletionsOf(service)).toEqual([flags]);
});

// A listing that is gone does not hold up the deletion, while a failed check does: it is then
// unknown whose copies would be affected.
test.each([
  ["gone", 404, true],
  ["not to be checked", 500, false],
])("a deletion whose listing is %s", async (_, status, canConfirm) => {
  const service = fakeService({ [LISTING]: () => refuse(status), [DELETE]: { data: null } });
  await openView(<Deletion canvas={canvas} />, { user: {} });
  const button = page.getByRole("button", { name: "Delete" });
  if (canConfirm) {
    await userEvent.click(button);
    // An empty query string means that no flag was sent: with the listing gone, there is nothing
    // to remove along with the canvas.
    await expect.poll(() => deletionsOf(service)).toEqual([""]);
  } else {
    await expect.element(page.getByText("Couldn't check who is using it.")).toBeVisible();
    await expect.element(button).toBeDisabled();
  }
});

test("a listing that only the service knew of is asked about before it goes", async () => {
  const service = fakeService({
    // Refuses until the listing flag is in the address, and the refusal carries the listing's id
    // and its installers.
    [DELETE]: (request: Request) =>
      request.url.includes("delete_marketplace_listing")
        ? Response.json({ data: null })
        : Response.json(
            {
              detail: "This also removes a listing",
              status_code: 409,
              code: "marketplace_listing_exists",
              data: { template_canvas_id: "memo_listing", installer_user_ids: [] },
            },
            { status: 409 },
          ),
  });
  // Without a published id nothing is looked up and no notice is drawn, so the first click sends a
  // plain deletion.
  await openView(<Deletion canvas={{ ...canvas, published_template_canvas_id: null }} />, { user: {} });
  await userEvent.click(page.getByRole("button", { name: "Delete" }));
  await expect.element(page.getByText("Nobody can install it from Marketplace anymore.")).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "Delete" }));
  // Two requests: the first without flags was refused, the second names the listing. The flag for
  // installations is left out because nobody has installed it.
  await expect.poll(() => deletionsOf(service)).toEqual(["", "?delete_marketplace_listing=true"]);
});

/**
 * Gives the query string of each deletion in the order sent, with "" for one that had no flags.
 */
function deletionsOf({ requests }: ReturnType<typeof fakeService>): string[] {
  return requests.filter(({ method }) => method === "DELETE").map(({ url }) => new URL(url).search);
}

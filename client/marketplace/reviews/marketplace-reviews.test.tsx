/*
 * Runs the whole route in a browser against a fake service, from the list through the panel to the
 * decision. `openReviews` sets up three listings and opens the view; the tests then replace single
 * entries of `service.answers` to make requests fail or to let a submission change behind the
 * admin's back. The order counts: an answer has to be replaced before the click that asks for it.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { AgentTemplatePublication, PublicationSummary } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MarketplaceReviewsRoute } from "./marketplace-reviews-route";

const ben = { id: "ben", full_name: "Ben Okafor" };
const REJECT = "POST /agent_templates/publications/digest/reject";

/**
 * The changes are spread last and replace whole fields. A changed snapshot therefore has to bring
 * all its parts, as `live` does by spreading the one of `digest` first.
 */
function publication(id: string, changes: Partial<AgentTemplatePublication> = {}): AgentTemplatePublication {
  return {
    ...{ id, version: 2, status: "pending", source_canvas_id: `memo_${id}`, created_by_user_id: "ben" },
    created_at: "2026-10-07T09:00:00.000Z",
    snapshot: {
      ...{ title: id, content: "Write three lines.", policy: {}, grants_user_access: false },
      audience: [{ grantee_type: "admins" }],
    },
    ...changes,
  };
}

const digest = publication("digest");
/**
 * The approved version 1 on the same canvas as `digest`, which is version 2. Their snapshots
 * differ in the audience alone, which is where "1 field has changed" comes from.
 */
const live = publication("live", {
  ...{ version: 1, status: "approved", source_canvas_id: digest.source_canvas_id },
  snapshot: { ...digest.snapshot, audience: [{ grantee_type: "organization" }] },
});
/**
 * The first version on a canvas of its own, so there is nothing to compare it with.
 */
const news = publication("news", { version: 1 });

async function openReviews(address = "/agents/marketplace-reviews") {
  // Wide enough for list and review side by side; in a narrow container the list is hidden while a
  // review is open.
  await page.viewport(1280, 800);
  // The third listing has nothing submitted after its approved version. The page has to skip it,
  // which is why the count is 2 and not 3.
  const summaries: PublicationSummary[] = [
    { is_published: true, latest_approved: live, latest_after_approved: digest },
    { is_published: false, latest_approved: null, latest_after_approved: news },
    { is_published: true, latest_approved: live, latest_after_approved: null },
  ];
  // Keyed by method and path. An entry is either the answer itself or a function that makes one,
  // which lets a test refuse a request or read its body.
  const service = fakeService({
    "GET /agent_templates/publication_summaries": {
      data: summaries,
      page_info: { has_next_page: false, end_cursor: null },
    },
    "POST /users/by_ids": { data: [ben] },
    "GET /canvas/memo_digest/agent_template_publications": { data: { publications: [digest, live] } },
    "GET /canvas/memo_news/agent_template_publications": { data: { publications: [news] } },
    ...Object.fromEntries(
      [digest, news].flatMap((each) => [
        [`GET /agent_templates/publications/${each.id}`, { data: each }],
        [`GET /agent_templates/publications/${each.id}/access_review`, { data: { entries: [] } }],
      ]),
    ),
  });
  // A user without a role given may review here; the last test passes "member" to get the
  // opposite.
  const view = await openView(
    <SidebarProvider>
      <MarketplaceReviewsRoute />
    </SidebarProvider>,
    { address, user: {}, features: { agent_templates: true } },
  );
  return { ...view, service };
}

const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * Matches a part of the name, because the version and the lines below the title belong to the name
 * of the row too.
 */
const item = (title: string) => page.getByRole("button", { name: `Automation icon ${title}` });
const dialog = page.getByRole("dialog");

test("admins see what a submission changes, and only that until they ask for all", async () => {
  const { address } = await openReviews();
  await expect.element(page.getByText("2 awaiting review")).toBeVisible();
  await item("digest").click();
  // Polled, since the address follows the click only after the navigation.
  await expect.poll(address).toContain("publication_id=digest");
  await expect.element(page.getByText("1 field has changed from the currently live version.")).toBeVisible();
  const audience = page.getByRole("region", { name: "Audience" });
  await expect.element(audience.getByRole("deletion")).toHaveTextContent("Everyone in the organization");
  await expect.element(audience.getByRole("insertion")).toHaveTextContent("Organization admins");
  // The instructions are the same in both versions, so they appear only in the full snapshot,
  // marked as unchanged.
  await expect.element(page.getByRole("region", { name: "Instructions" })).not.toBeInTheDocument();
  await button("Full snapshot").click();
  await expect.element(page.getByRole("region", { name: "Instructions" })).toHaveTextContent("Unchanged");
  await button("Close review").click();
  // The button that had the focus went away with the review, so the row has to take it back.
  await expect.element(item("digest")).toHaveFocus();
});

test("a typed reason stays with the submission that it was meant for", async () => {
  const { service } = await openReviews("/agents/marketplace-reviews?publication_id=digest");
  await button("Reject").click();
  const reason = dialog.getByRole("textbox", { name: "Reason" });
  // Spaces alone count as no reason: the field is invalid and the rejection can't be sent.
  await reason.fill("  ");
  await expect.element(reason).toBeInvalid();
  await expect.element(dialog.getByRole("button", { name: "Reject publication" })).toBeDisabled();
  await reason.fill(" Too long ");
  // A failure other than a conflict leaves the dialog open, so it has to be cancelled by hand
  // before the next submission is chosen.
  service.answers[REJECT] = () => refuse(500, "Try later");
  await dialog.getByRole("button", { name: "Reject publication" }).click();
  await expect.element(page.getByText("Try later")).toBeVisible();
  await dialog.getByRole("button", { name: "Cancel" }).click();
  await expect.element(dialog).not.toBeInTheDocument();

  await item("news").click();
  await expect.element(page.getByText("New Marketplace listing")).toBeVisible();
  const bodies: string[] = [];
  // Records what is sent and also changes what the publication's own request returns, so that
  // loading it again after the approval shows the decision.
  service.answers["POST /agent_templates/publications/news/approve"] = async (request: Request) => {
    bodies.push(await request.text());
    const approved = { ...news, status: "approved", decided_by_user_id: "ana" };
    service.answers["GET /agent_templates/publications/news"] = { data: approved };
    return Response.json({ data: approved });
  };
  await button("Approve").click();
  // The locator is looked up anew each time, so it now finds the field in the approval dialog. The
  // text typed for `digest` must not turn up there.
  await expect.element(reason).toHaveValue("");
  // The second click of the two must not send a second approval; the recorded bodies prove it
  // below.
  await dialog.getByRole("button", { name: "Approve publication" }).dblClick();
  await expect.element(page.getByText("Publication approved")).toBeVisible();
  await expect.element(page.getByRole("region", { name: "Review decision" })).toBeVisible();
  await expect.element(button("Approve")).not.toBeInTheDocument();
  // Exactly one request, and an empty field is sent as a JSON null rather than as an empty text.
  expect(bodies).toEqual(["null"]);
});

test("a submission that was taken back meanwhile shows what became of it", async () => {
  const { service } = await openReviews("/agents/marketplace-reviews?publication_id=digest");
  await button("Reject").click();
  // Changed after the review was opened, so the page still shows the submission as pending when
  // the rejection is refused. The 409 has to make it load the withdrawn version and close the
  // dialog.
  service.answers[REJECT] = () => refuse(409);
  const withdrawn = { ...digest, status: "withdrawn", decided_by_user_id: "ben" };
  service.answers["GET /agent_templates/publications/digest"] = { data: withdrawn };
  await dialog.getByRole("textbox", { name: "Reason" }).fill("Too long");
  await userEvent.click(dialog.getByRole("button", { name: "Reject publication" }));
  await expect.element(page.getByText("This publication changed")).toBeVisible();
  await expect.element(page.getByText("Withdrawn by Ben Okafor")).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();
});

test("nobody approves what couldn't be compared", async () => {
  const { service } = await openReviews();
  const history = "GET /canvas/memo_news/agent_template_publications";
  const access = "GET /agent_templates/publications/news/access_review";
  // A shallow copy is enough, as entries are replaced and not changed in place.
  const answers = { ...service.answers };
  // Both requests start when the review opens. The failed history alone wouldn't block the
  // approval here: the summary already says that nothing was live before. The failed access check
  // does.
  service.answers[history] = () => refuse(500);
  service.answers[access] = () => refuse(500);
  await item("news").click();
  await expect.element(button("Approve")).toBeDisabled();
  // Rejecting grants nobody anything, so it doesn't wait for the comparison or the access check.
  await expect.element(button("Reject")).toBeEnabled();
  Object.assign(service.answers, { [history]: answers[history], [access]: answers[access] });
  await button("Try again").click();
  await expect.element(button("Approve")).toBeEnabled();
});

test("who isn't an admin is led to the automations", async () => {
  const { router } = await openView(<MarketplaceReviewsRoute />, {
    address: "/agents/marketplace-reviews",
    user: { role: "member" },
    features: { agent_templates: true },
  });
  // Polled, because the redirect takes place after the first drawing.
  await expect.poll(() => router.state.location.pathname).toBe("/agents");
});

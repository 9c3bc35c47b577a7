/*
 * Draws the panel with one page and one claim in a browser, using the real update hook against a
 * faked service. The first test holds the service's answer back to look at a pending change, then
 * lets one change fail and another succeed. The second looks at the claim's link, and at the
 * missing button for readers who can't edit.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { WikiClaimStatus, WikiDigestRow } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { useUpdateClaimStatus } from "./use-update-claim-status";
import { WikiActivityPanel } from "./wiki-activity-panel";

/**
 * Has a space, a percent sign, a hash and a slash, which all need encoding in a path.
 */
const SLUG = "50% by #1/May";
/**
 * The path as `decodeURI` would give it: `%25` and `%20` are read back, while `%23` and `%2F`
 * stay.
 */
const CHANGE = `PATCH /wiki/claims/memo_1/50% by %231%2FMay`;

function Activity({
  status = "supported",
  can_edit = true,
}: {
  status?: WikiClaimStatus;
  can_edit?: boolean;
}) {
  const row: WikiDigestRow = {
    id: "memo_1",
    title: "Halden Freight",
    last_activity_at: "2026-12-04T10:00:00Z",
    new_page: true,
    can_edit,
    chips: [{ slug: SLUG, text: "Half of them by May", status }],
  };
  return <WikiActivityPanel digest={{ rows: [row] }} onUpdateClaimStatus={useUpdateClaimStatus()} />;
}

const contest = page.getByRole("button", { name: "Contest claim" });
const restore = page.getByRole("button", { name: "Restore claim" });

test("a contested claim is struck through at once, sent once, and comes back when that fails", async () => {
  // Each request puts its own resolver here, so this does nothing until one has arrived.
  let answer = (_response: Response) => {};
  const { requests, asked } = fakeService({
    [CHANGE]: () =>
      new Promise<Response>((resolve) => {
        answer = resolve;
      }),
  });
  const { rerender } = await openView(<Activity />);
  await userEvent.hover(page.getByText("Half of them by May"));
  await contest.click();
  await expect.element(page.getByText("1 contested")).toBeVisible();
  // A pending button takes no pointer events, so the DOM's own `click` is used. The hook has to
  // ignore it, which leaves one request in the list below.
  (restore.element() as HTMLElement).click();
  await expect.poll(asked).toEqual([CHANGE]);
  expect(await requests[0]?.json()).toEqual({ status: "contested" });

  answer(refuse(409, "Somebody else edits this page"));
  await expect.element(page.getByText("Somebody else edits this page")).toBeVisible();
  await expect.element(contest).toBeInTheDocument();
  expect(page.getByText("1 contested").query()).toBeNull();

  // What the service stored counts, and then what the wiki's data says.
  await contest.click();
  await expect.poll(asked).toEqual([CHANGE, CHANGE]);
  answer(Response.json({ data: { slug: SLUG, text: "", status: "contested" } }));
  await expect.element(restore).not.toHaveClass("pointer-events-none");
  // The first pass agrees with the override and clears it. Without that, the second would still
  // show the claim as contested.
  await rerender(<Activity status="contested" />);
  await rerender(<Activity status="supported" />);
  await expect.element(contest).toBeInTheDocument();
});

test("claims lead into their page, and only who may edit it contests them", async () => {
  const { address } = await openView(<Activity can_edit={false} />);
  expect(page.getByRole("button").elements()).toEqual([]);
  await page.getByRole("link", { name: "Half of them by May" }).click();
  await expect.poll(address).toContain("/m/memo_1#wiki-claim:");
});

/*
 * Checks the deletion of an automation that turns out to have a marketplace listing, which the
 * client learns from the server's refusal. A small button component runs `useDeleteCanvas`, and
 * the fake service refuses the first request and accepts the repeated one.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { useDeleteCanvas } from "./use-delete-canvas";

const digest: Canvas = { id: "memo_digest", type: "detailed", canvas_type: "agent", title: "Digest" };

function DeleteButton({ canvas }: { readonly canvas: Canvas }) {
  const askToDelete = useDeleteCanvas(canvas, { listPage: "/agents" });
  return (
    <button type="button" onClick={() => void askToDelete("Delete Digest?")}>
      Start
    </button>
  );
}

test("an automation that was published in the meantime goes with its listing only once that is said", async () => {
  // The code and the listing's canvas id are what the refusal tells the client. The same id,
  // memo_listing, is answered below so that the installers can be looked up.
  const refusal = {
    detail: "This also removes a listing",
    status_code: 409,
    code: "marketplace_listing_exists",
    data: { template_canvas_id: "memo_listing", installer_user_ids: ["ben"] },
  };
  // The query parameter decides the answer: a plain DELETE gets the 409, and one that agrees to
  // remove the listing succeeds.
  const { requests } = fakeService({
    "DELETE /canvas/memo_digest": ({ url }: Request) =>
      url.includes("delete_marketplace_listing=true")
        ? Response.json({ data: null })
        : Response.json(refusal, { status: 409 }),
    "GET /canvas/memo_listing": { data: { id: "memo_listing", installer_user_ids: ["ben"] } },
  });
  await openView(<DeleteButton canvas={digest} />, { user: {} });
  await userEvent.click(page.getByRole("button", { name: "Start" }));
  await userEvent.click(page.getByRole("alertdialog").getByRole("button", { name: "Delete" }));
  // The count matches the single installer in the answers, and the second button appears only
  // after the first confirmation was refused.
  await expect.element(page.getByText("Currently 1 person is using it")).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "Delete and remove listing" }));
  await expect.element(page.getByText("Automation deleted")).toBeVisible();
  // One refused request and one accepted. A third would mean a needless retry, and a single one
  // that the listing was never asked about.
  expect(requests.filter(({ method }) => method === "DELETE")).toHaveLength(2);
});

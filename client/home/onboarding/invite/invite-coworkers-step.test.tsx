/*
 * Runs the invitation step against a fake service that accepts every invitation, and follows the
 * address to see where people end up. One test sends several invitations, one of them twice, and
 * reads the list; the other opens the step as a member.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CurrentUser } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { InviteCoworkersStep } from "./invite-coworkers-step";

/**
 * Not marked as set up, so an admin stays on the step instead of being redirected.
 */
const northwind = { id: "org_1", name: "Northwind" };

function openStep(user: Partial<CurrentUser> = {}) {
  fakeService({
    "POST /invitations": async (request: Request) => {
      const { email, role } = await request.json();
      // The address serves as the id, so inviting somebody twice gives two answers with the same
      // id, as the list's keys would meet it.
      return Response.json({ data: { id: email, email, role, state: "pending", updated_at: "" } });
    },
  });
  return openView(<Outlet />, {
    address: "/onboarding/invite-coworkers",
    user: { organization: northwind, ...user },
    pages: {
      "/onboarding/invite-coworkers": { component: InviteCoworkersStep },
      "/onboarding/connect": {},
      "/onboarding/ready": {},
    },
  });
}

test("one coworker after another is invited, and each is listed once", async () => {
  const { address } = await openStep();
  const field = page.getByRole("textbox", { name: "Coworker email" });
  const invited = page.getByRole("list", { name: "Invited coworkers" }).getByRole("listitem");
  const names = () => invited.elements().map((row) => row.textContent);
  await expect.element(page.getByRole("button", { name: "Skip for now" })).toBeVisible();

  await userEvent.click(page.getByRole("combobox", { name: "Role" }));
  await userEvent.click(page.getByRole("option", { name: "Admin" }));
  await field.click();
  // The list grows to 1, then 2, and stays at 2 for the second "kim", hence the `Math.min`. Each
  // address is typed with a leading space that must not show up in the list.
  for (const [index, name] of ["kim", "lea", "kim"].entries()) {
    await userEvent.keyboard(` ${name}@northwind.example{Enter}`);
    await expect.element(field).toHaveValue("");
    await expect.poll(names).toHaveLength(Math.min(index + 1, 2));
  }
  // "kim" moved to the end with the later invitation. Her role now reads Member: Admin was chosen
  // for the first invitation only and didn't carry over.
  await expect
    .poll(names)
    .toEqual(["lea@northwind.exampleMemberInvite sent", "kim@northwind.exampleMemberInvite sent"]);
  await page.getByRole("button", { name: "Continue" }).click();
  await expect.poll(address).toBe("/onboarding/ready");
});

test("who joins an organisation goes on to the connections", async () => {
  const { address } = await openStep({ role: "member" });
  await expect.poll(address).toBe("/onboarding/connect");
});

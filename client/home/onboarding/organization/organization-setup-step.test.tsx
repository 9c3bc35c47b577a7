/*
 * Tests the organisation's step with a fake service that keeps one organisation and records what
 * is sent to it. `openStep` returns those recorded changes along with the view, so a test can
 * check both what was saved and where the person went. The pages without a component are there
 * only as places to arrive at.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { CurrentUser, Organization } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { OrganizationSetupStep } from "./organization-setup-step";

/**
 * Has no time zone, which is what makes the step send one unless a test sets it.
 */
const northwind: Organization = { id: "org_1", name: "Northwind" };

async function openStep(user: Partial<CurrentUser> = {}) {
  const sent: object[] = [];
  // Each change is merged into this record and the whole of it is returned, so later answers keep
  // what was saved earlier.
  let stored = { ...northwind, ...user.organization };
  fakeService({
    "PATCH /organization": async (request: Request) => {
      const changes = await request.json();
      sent.push(changes);
      stored = { ...stored, ...changes };
      return Response.json({ data: stored });
    },
  });
  const view = await openView(<Outlet />, {
    address: "/onboarding/org/create",
    user: { organization: stored, ...user },
    pages: {
      "/onboarding/org/create": { component: OrganizationSetupStep },
      "/onboarding/chat-platform": {},
      "/onboarding/profile": {},
    },
  });
  return { ...view, sent };
}

test("a founder goes on with a name, and an organisation never loses the one it has", async () => {
  // With a time zone already set, the name is the only thing left to be sent.
  const { sent, address } = await openStep({
    organization: { ...northwind, default_timezone: "Europe/Oslo" },
  });
  const name = page.getByRole("textbox", { name: "Organization name" });
  const onwards = page.getByRole("button", { name: "Continue" });
  // Two spaces count as no name: the way on is blocked and a substitute name is shown.
  await name.fill("  ");
  await expect.element(onwards).toBeDisabled();
  await expect.element(page.getByText("Your organization", { exact: true })).toBeVisible();
  await name.fill("<b>Northwind</b> Labs");
  await expect.element(page.getByText("<b>Northwind</b> Labs", { exact: true })).toBeVisible();
  // Exactly one change: the blank name before it never reached the service. The markup is sent and
  // shown as plain text.
  await expect.poll(() => sent).toEqual([{ name: "<b>Northwind</b> Labs" }]);
  await onwards.click();
  await expect.poll(address).toBe("/onboarding/chat-platform");
});

test("an organisation without a time zone gets the founder's, once", async () => {
  const { sent } = await openStep();
  // Asked from the same browser as the step asks, so the test holds in whatever zone it runs.
  const zone = Intl.DateTimeFormat().resolvedOptions().timeZone;
  await expect.poll(() => sent).toEqual([{ default_timezone: zone }]);
});

test("who joins is sent on and changes nothing", async () => {
  const { sent, address } = await openStep({ role: "member" });
  await expect.poll(address).toBe("/onboarding/profile");
  // The organisation lacks a time zone here as well, so this shows that a member's zone isn't
  // offered.
  expect(sent).toEqual([]);
});

test("only people with an address of their own read that Korvel is for teams", async () => {
  await openStep({ has_personal_email: true });
  await expect.element(page.getByText("Korvel works best with your team")).toBeVisible();
});

/*
 * Checks both ends of onboarding in a browser: which step somebody is led to first, and what
 * remains in the cached user and at the service once they finish. The first table opens the index
 * page with different users and waits for the address. The later tests go through `end`, which
 * fills the query cache, draws a button around the hook and presses it. They then compare that
 * cache entry with the requests the fake service received.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { CurrentUser, Organization } from "@/api/types";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { OnboardingIndexPage } from "./onboarding-index-page";
import { useCompleteOnboarding } from "./use-complete-onboarding";

const DONE = "2026-09-14T08:30:00Z";
/**
 * Without `onboarding_completed_at` an organisation counts as not set up; that field is all that
 * sets it apart from `finished`.
 */
const unfinished: Organization = { id: "org_1", name: "Northwind" };
const finished: Organization = { ...unfinished, onboarding_completed_at: DONE };

// Each row holds a name, what differs in the user, the query the index page is opened with, and
// the address expected in the end.
test.each<[string, Partial<CurrentUser>, string, string]>([
  ["a founder", { organization: unfinished }, "", "/onboarding/org/create"],
  ["an admin who joins", { organization: finished }, "", "/onboarding/profile"],
  ["a member who came first", { organization: unfinished, role: "member" }, "", "/onboarding/profile"],
  [
    "whoever opens the organisation's steps again",
    { organization: finished },
    "?forceOrgSetup=true",
    "/onboarding/org/create?forceOrgSetup=true",
  ],
])("%s begins with the step meant for them", async (_, user, search, first) => {
  const { address } = await openView(<Outlet />, {
    address: `/onboarding${search}`,
    user,
    pages: {
      "/onboarding": { component: OnboardingIndexPage },
      "/onboarding/org/create": {},
      "/onboarding/profile": {},
    },
  });
  await expect.poll(address).toBe(first);
});

/**
 * A hook runs only inside a component, so this button stands in for the last step.
 */
function End() {
  const { completeOnboarding } = useCompleteOnboarding();
  return (
    <button type="button" onClick={() => void completeOnboarding()}>
      End
    </button>
  );
}

const meKey = apiQueryOptions("get", "/users/me").queryKey;

/**
 * The user goes into the cache before the view opens, since the hook changes that entry and the
 * tests read their result from it.
 */
async function end(user: CurrentUser) {
  appQueryClient.setQueryData(meKey, { data: user });
  await openView(<End />, { user });
  await page.getByRole("button", { name: "End" }).click();
}

test("who is done may go on before the service knows, and even if it never hears of it", async () => {
  const service = fakeService({
    "PATCH /organization": () => refuse(500),
    "PATCH /users/me": () => refuse(500),
  });
  await end({ ...ana, organization: unfinished });
  // The order counts: the organisation is saved first, and its refusal must not keep the user's
  // own request from going out.
  await expect.poll(service.asked).toEqual(["PATCH /organization", "PATCH /users/me"]);
  await expect.element(page.getByText("Refused").first()).toBeVisible();
  const user = appQueryClient.getQueryData(meKey)?.data;
  expect(user?.onboarding_completed_at).toBeTruthy();
  // Both records get the same moment, taken once before anything is sent, and keep it although
  // both requests were refused.
  expect(user?.organization?.onboarding_completed_at).toBe(user?.onboarding_completed_at);
});

test.each<[string, Partial<CurrentUser>]>([
  ["set up already", { organization: finished }],
  ["that only its admins set up", { role: "member", organization: unfinished }],
])("joining ends without a change of an organisation %s", async (_, user) => {
  const me = { ...ana, ...user };
  const service = fakeService({ "PATCH /users/me": { data: { ...me, onboarding_completed_at: DONE } } });
  await end(me);
  // `DONE` can only come from the service's answer, as the hook's own stamp has milliseconds. Once
  // it is there no request is still to come, so the list below is read without polling.
  await expect.poll(() => appQueryClient.getQueryData(meKey)?.data.onboarding_completed_at).toBe(DONE);
  expect(service.asked()).toEqual(["PATCH /users/me"]);
});

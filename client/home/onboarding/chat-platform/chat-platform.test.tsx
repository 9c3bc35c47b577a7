/*
 * Walks through the chat tool steps with real navigation and a fake list of connections. openStep
 * mounts both steps under their addresses, and the tests follow where the user ends up by polling
 * the address. They cover the automatic move, the way back that suspends it, skipping with a
 * confirmation, and the redirects for missing connections and for members.
 */
import { Outlet } from "@tanstack/react-router";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CurrentUser, OrgConnection } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { clearChatPlatformAutoAdvanceSuppression } from "./auto-advance";
import { ChatPlatformStep } from "./chat-platform-step";
import { TeamsSetupStep } from "./teams-setup-step";

const CHAT = "/onboarding/chat-platform";
const TEAMS = "/onboarding/teams-setup";
const SLACK = "/onboarding/slack-channels";
const PROFILE = "/onboarding/profile";
const CONNECTIONS = "GET /integrations/org_connections";

type Tool = OrgConnection["data"]["type"];
/**
 * The type serves as id and name too, since the tests tell connections apart by nothing else.
 */
const connected = (...tools: Tool[]) => ({
  data: tools.map((type) => ({ id: type, name: type, data: { type } })),
});

/**
 * The pages for Slack channels and the profile have no component: for them only the address
 * matters.
 */
async function openStep(address: string, tools: readonly Tool[] = [], user: Partial<CurrentUser> = {}) {
  const service = fakeService({ [CONNECTIONS]: connected(...tools) });
  const view = await openView(<Outlet />, {
    address,
    user,
    pages: {
      [CHAT]: { component: ChatPlatformStep },
      [TEAMS]: { component: TeamsSetupStep },
      [SLACK]: {},
      [PROFILE]: {},
    },
  });
  return { ...view, service };
}

const teamsHeading = page.getByRole("heading", { name: "Almost done setting up Microsoft Teams" });
/**
 * Exact, because a name would otherwise also match as part of a longer one.
 */
const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

// The flag lives in the module and outlasts a view, so one test could hold back the automatic move
// in the next.
beforeEach(clearChatPlatformAutoAdvanceSuppression);

// In the last row Teams is listed first and Slack still wins, so the order of the answer doesn't
// decide.
test.each<[string, Tool[], string]>([
  ["Slack", ["slack"], SLACK],
  ["Microsoft Teams", ["microsoft_teams"], TEAMS],
  ["both, of which Slack comes first", ["microsoft_teams", "slack"], SLACK],
])("who comes back from connecting %s is led on without a click", async (_, tools, next) => {
  const { address, service } = await openStep(CHAT);
  const card = page.getByRole("link", { name: /^Slack/ });
  // The card has no href until the connections have loaded. Waiting for it makes sure that the
  // first, empty answer is in before the next one is set.
  await expect.element(card).toHaveAttribute("href", expect.stringContaining("/integrations/slack/connect?"));
  service.answers[CONNECTIONS] = connected(...tools);
  // Leaving the window and coming back is what makes the step look for new connections.
  window.dispatchEvent(new Event("blur"));
  window.dispatchEvent(new Event("focus"));
  await expect.poll(address).toBe(next);
});

test("the way back from Teams stays open, and so does the way on", async () => {
  const { address } = await openStep(TEAMS, ["microsoft_teams"]);
  await expect.element(teamsHeading).toBeVisible();
  await press("Back");
  await expect.element(page.getByRole("link", { name: /^Connected Teams/ })).toBeVisible();
  // Teams is connected, so without this search the step would lead straight back to the setup.
  expect(address()).toBe(`${CHAT}?skipAutoAdvance=true`);
  await press("Continue");
  await expect.element(teamsHeading).toBeVisible();
  await press("Continue");
  await expect.poll(address).toBe(PROFILE);
});

// Cancel and Escape both close the dialog and leave the user on the step; only the second button
// moves on.
test("the chat tool is skipped only by who says so twice", async () => {
  const { address } = await openStep(CHAT);
  await press("Skip for now");
  await press("Cancel");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(address()).toBe(CHAT);
  await press("Skip for now");
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await press("Skip for now");
  await press("Yes, skip");
  await expect.poll(address).toBe(PROFILE);
});

// Nothing is connected here, so the Teams step sends the user to the choice of tools.
test("the steps in Teams wait for its connection", async () => {
  const { address } = await openStep(TEAMS);
  await expect.poll(address).toBe(CHAT);
});

// Teams is connected in both cases, yet a member goes to the profile and not to the Teams setup.
test.each([CHAT, TEAMS])("members have no part in %s", async (step) => {
  const { address } = await openStep(step, ["microsoft_teams"], { role: "member" });
  await expect.poll(address).toBe(PROFILE);
});

/*
 * Opens the connectors dialog in a browser against a fake service and checks what its switches and
 * notes say. Each test sets the shares that the service answers with, and those that click replace
 * answers afterwards to play the server's reaction.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { ReceivedConnectionShare } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { BotConnectorsDialog } from "./bot-connectors-dialog";

const SHARES = "GET /users/triage/connection_shares";
const INSTALLATION = "/users/triage/connection_shares/linear/installation";

/**
 * A share that is granted and can be installed but isn't yet. The tests spread it and override
 * only the fields that make their case.
 */
const linear: ReceivedConnectionShare = {
  ...{ id: "linear", name: "Linear", label: "Platform", owner: ana, restriction_system_key: "linear" },
  ...{ granted: true, installable: true, installed: false, available: true, enabled: true },
  policy: { default_access: { key: "read_only", label: "Read only" } },
};

/**
 * Called without shares it answers with an empty list. The service is returned so that a test can
 * change its answers once the dialog is open.
 */
async function openDialog(...data: ReceivedConnectionShare[]) {
  const service = fakeService({ [SHARES]: { data } });
  await openView(<BotConnectorsDialog botId="triage" botName="Triage" open onOpenChange={() => {}} />, {
    user: {},
  });
  return service;
}

const use = (name: string) => page.getByRole("switch", { name: `Use ${name} shared by Ana Ruiz` });

test("a bot can be given what is shared with it, and loses what isn't any more", async () => {
  // Installed but no longer granted: it stays in the list with its switch on, so that it can be
  // turned off.
  const gone = { ...linear, id: "figma", name: "Figma", granted: false, installable: false, installed: true };
  // Neither installable nor installed, so no switch is expected for it.
  const never = { ...linear, id: "jira", name: "Jira", installable: false };
  const broken = { ...linear, id: "slack", name: "Slack", available: false, enabled: false };
  const { answers, asked } = await openDialog(linear, gone, never, broken);
  await expect.element(use("Figma")).toBeChecked();
  await expect
    .element(page.getByText("No longer shared with this bot, so it can't use it"))
    .toBeInTheDocument();
  await expect.element(use("Jira")).not.toBeInTheDocument();
  await expect
    .element(page.getByText("· Read only · Needs reconnecting · Disabled by your organization"))
    .toBeInTheDocument();

  // Both answers change after the first read and before the click: a list read after the PUT then
  // has Linear as installed.
  answers[`PUT ${INSTALLATION}`] = { data: null };
  answers[SHARES] = { data: [{ ...linear, installed: true }, gone] };
  await use("Linear").click();
  await expect.element(use("Linear")).toBeChecked();
  expect(asked()).toContain(`PUT ${INSTALLATION}`);
});

test("a refused change shows what holds", async () => {
  const { answers } = await openDialog({ ...linear, installed: true });
  answers[`DELETE ${INSTALLATION}`] = () => refuse(403, "Only admins can change a bot's connections");
  await use("Linear").click();
  await expect.element(page.getByText("Only admins can change a bot's connections")).toBeVisible();
  await expect.element(use("Linear")).toBeChecked();
  // After the refusal the switch must not stay blocked, or nobody could try again.
  await expect.element(use("Linear")).not.toHaveAttribute("aria-disabled", "true");
});

test("a bot with which nobody shares anything says how that changes", async () => {
  await openDialog();
  await expect.element(page.getByText(/^Nothing is shared with this bot yet/)).toBeVisible();
});

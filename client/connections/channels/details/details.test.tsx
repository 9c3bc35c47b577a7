/*
 * Runs the details view in a browser against a fake service, whose answers are keyed by method and
 * path. Two tests go the whole way through the menu entry and the dialog, covering a refresh and a
 * failed reading with counts already known. The last one renders the details alone, to see a
 * failure without counts and its retry.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { OrgConnection, PersistedContext } from "@/api/types";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MINUTE_MS } from "@/shared/durations";
import { ConnectionDetails } from "./connection-details";
import { ConnectionDetailsDialog } from "./connection-details-dialog";

const DETAILS = "GET /integrations/org_connections/acme";
const REFRESH = "POST /integrations/org_connections/acme/persisted_context/refresh";

/**
 * The label is plural whatever the count, so the tests can tell whether the view adapts it.
 */
const repos = (count: number) => ({ type: "github_repo", label: "private repos", count });

const acme = (context: PersistedContext | null): OrgConnection => ({
  id: "acme",
  name: "Acme",
  data: { type: "github_installation" },
  persisted_context: context,
});

const menu = page.getByRole("button", { name: "Connected" });
const dialog = page.getByRole("dialog", { name: "Connection details" });

/**
 * Opens the dialog the way a person does, through the menu, and returns once it is visible. The
 * menu matters because its entry is gone by the time the dialog closes.
 */
async function openDetails(connection: OrgConnection, answers: Record<string, unknown>, canSync = true) {
  const service = fakeService(answers);
  await openView(
    <DropdownMenu>
      <DropdownMenuTrigger>Connected</DropdownMenuTrigger>
      <DropdownMenuContent>
        <ConnectionDetailsDialog connection={connection} canSync={canSync} />
      </DropdownMenuContent>
    </DropdownMenu>,
  );
  await menu.click();
  await page.getByRole("menuitem", { name: "View details" }).click();
  await expect.element(dialog).toBeVisible();
  return service;
}

test("an admin sees what is indexed, has it indexed anew, and comes back to the menu", async () => {
  // Taken relative to the present, so that the text reads "3 minutes ago" whenever the test runs.
  const refreshed_at = new Date(Date.now() - 3 * MINUTE_MS).toISOString();
  // The connection starts without a context, so the counts that appear first must come from the
  // details answer.
  await openDetails(acme(null), {
    [DETAILS]: {
      data: acme({ items: [repos(1234), { type: "issue", label: "issues", count: 1 }], refreshed_at }),
    },
    [REFRESH]: { data: { connections: [acme({ items: [repos(1)] })] } },
  });
  await expect.element(dialog.getByText("Updates automatically · Last updated 3 minutes ago")).toBeVisible();
  // Formatted by the browser's own locale, since the separator in 1234 depends on it.
  await expect.element(dialog.getByText((1234).toLocaleString(), { exact: true })).toBeVisible();
  // A count of 1 turns the label "issues" into "Issue".
  await expect.element(dialog.getByText("Issue", { exact: true })).toBeVisible();

  await dialog.getByRole("button", { name: "Refresh data" }).click();
  await expect.element(page.getByText(/^Refresh started\./)).toBeVisible();
  // One repo is what the refresh answered, while the details answer still says 1234, so the view
  // must have taken over the refresh response.
  await expect.element(dialog.getByText("Private Repo", { exact: true })).toBeVisible();
  // The refreshed context has no `refreshed_at`, so the "Last updated" part has to go; the exact
  // match makes sure of that.
  await expect.element(dialog.getByText("Updates automatically", { exact: true })).toBeVisible();

  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
  // Focus returns to the menu's trigger, as the entry that opened the dialog no longer exists.
  await expect.element(menu).toHaveFocus();
});

test("counts that are known stay when they can't be read anew", async () => {
  // The 7 comes with the connection itself, and the only request for details is refused. `canSync`
  // is false here, which is why no refresh button is expected.
  await openDetails(acme({ items: [repos(7)] }), { [DETAILS]: () => refuse(500) }, false);
  await expect.element(dialog.getByText(/^These counts may be out of date/)).toBeVisible();
  await expect.element(dialog.getByText("7", { exact: true })).toBeVisible();
  await expect.element(dialog.getByRole("button", { name: "Refresh data" })).not.toBeInTheDocument();
  // The window keeps its one dialog open from test to test.
  await dialog.getByRole("button", { name: "Close" }).first().click();
  // Waits until the dialog is really gone, so that it can't reach into the next test.
  await expect.element(dialog).not.toBeInTheDocument();
});

test("without any counts a failure is told, and can be tried again", async () => {
  const service = fakeService({ [DETAILS]: () => refuse(500) });
  await openView(
    <FeedbackDialogProvider>
      <ConnectionDetails connection={acme(null)} canSync onClose={() => {}} />
    </FeedbackDialogProvider>,
  );
  await expect.element(page.getByText("Failed to load indexed data")).toBeVisible();
  // Swapped only after the failure is on screen, so the retry is the request that gets this
  // answer. It has no context, and so leads to the empty text and not to the error.
  service.answers[DETAILS] = { data: acme({}) };
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByText("No indexed data yet")).toBeVisible();
});

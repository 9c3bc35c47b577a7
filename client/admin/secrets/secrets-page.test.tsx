/*
 * Tests the pages of secrets in a browser against a fake service. Each test calls open with an
 * address and the answers that differ from the defaults, acts through roles and labels, and then
 * checks the screen, the collected bodies or the recorded requests. Answers can be swapped in
 * service.answers while a test runs, which is how a refusal turns into a success.
 */
import { beforeAll, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { AuditEvent, OrganizationSecret } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { SecretDetailPage } from "./secret-detail-page";
import { SecretsPage } from "./secrets-page";

const LIST = "/settings/org/secrets";

beforeAll(() => import("@/client/kit/feedback/toast-stack"));

const secret: OrganizationSecret = {
  id: "secret_1",
  name: "DEPLOY_TOKEN",
  description: null,
  access_count: 3,
  last_accessed_at: null,
  value_updated_at: "2026-12-03T10:00:00Z",
  created_at: "2026-12-03T10:00:00Z",
};
const listOf = (...secrets: OrganizationSecret[]) => ({ data: { secrets } });
const uses = (data: AuditEvent[] = []) => ({ data, page_info: { has_next_page: false, end_cursor: null } });

/**
 * The given answers are spread over the defaults, so a test names only what differs: listOf() for
 * an empty list, for example, in place of the one with DEPLOY_TOKEN.
 */
async function open(address: string, answers: Record<string, unknown>, role: "admin" | "member" = "admin") {
  const bodies: unknown[] = [];
  const service = fakeService({
    "GET /organization/secrets": listOf(secret),
    "GET /audit/events": uses(),
    "POST /users/by_ids": { data: [] },
    ...answers,
  });
  // Answers a write with success and keeps its body. A test has to put it under the addresses it
  // writes to, since open does not install it.
  const accept = async (request: Request) => {
    bodies.push(await request.json());
    return Response.json({ data: null });
  };
  // Of the pages one is shown: the list draws the other itself only where routes lie inside each other.
  const view = (
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        {address === LIST ? <SecretsPage /> : <SecretDetailPage />}
      </FeedbackDialogContext>
    </SidebarProvider>
  );
  // Both routes are registered whatever the address, so that links and navigation between them
  // have a target. Without organization_secrets, SecretsPage would redirect instead of drawing the
  // list.
  const screen = await openView(view, {
    address,
    user: { role },
    features: { organization_secrets: true },
    pages: { [LIST]: {}, [`${LIST}/$secretId`]: {} },
  });
  return { screen, service, bodies, accept };
}

/**
 * Exact, because "Delete" would otherwise match "Delete secret" as well.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const field = (name: string) => page.getByRole("textbox", { name });

test("a secret is added under an upper-case name with the value as typed, and kept when that fails", async () => {
  const { service, bodies, accept } = await open(LIST, {
    "GET /organization/secrets": listOf(),
    "POST /organization/secrets": () => refuse(409, "That name is taken"),
  });
  await userEvent.click(button("Add secret"));
  await userEvent.fill(field("Value"), " a\nb ");
  await userEvent.click(field("Name"));
  await userEvent.keyboard("api key");
  // Typed in lower case and shown in upper case. The space stays in the field but breaks
  // secretNamePattern, so the rule is shown and saving is disabled.
  await expect.element(field("Name")).toHaveValue("API KEY");
  await expect.element(page.getByText("Must start with a letter", { exact: false })).toBeVisible();
  await expect.element(button("Save secret")).toBeDisabled();
  // In the middle of the name, where the caret has to stay.
  await userEvent.keyboard("{ArrowLeft}{ArrowLeft}{ArrowLeft}{Backspace}_my_");
  // Three steps left in "API KEY" put the caret before the K, Backspace takes the space, and the
  // four characters go in there. Had the caret jumped to the end after the first of them, the
  // field would read API_KEYMY_.
  await expect.element(field("Name")).toHaveValue("API_MY_KEY");
  await userEvent.click(button("Save secret"));
  await expect.element(page.getByText("That name is taken")).toBeVisible();
  await expect.element(field("Value")).toHaveValue(" a\nb ");

  service.answers["POST /organization/secrets"] = accept;
  // The list is swapped as well, since the link checked below has to come from a new reading of
  // it.
  service.answers["GET /organization/secrets"] = listOf({ ...secret, name: "API_MY_KEY" });
  await userEvent.click(button("Save secret"));
  await expect
    .element(page.getByText("API_MY_KEY saved. Korvel will not show the value again."))
    .toBeVisible();
  // One body only, because the refused request was answered by a function that keeps none. The
  // description, never filled in, is sent as null.
  expect(bodies).toEqual([{ name: "API_MY_KEY", value: " a\nb ", description: null }]);
  await expect.element(page.getByRole("link", { name: "API_MY_KEY" })).toBeVisible();
  // A second opening has to start empty, which rests on the key that SecretDialog gives its form.
  await userEvent.click(button("Add secret"));
  await expect.element(field("Name")).toHaveValue("");
  await expect.element(field("Value")).toHaveValue("");
});

test("a value is replaced and a description changed", async () => {
  const { service, bodies, accept } = await open(`${LIST}/secret_1`, {});
  service.answers["POST /organization/secrets/secret_1/rotate"] = accept;
  service.answers["PATCH /organization/secrets/secret_1"] = accept;
  await userEvent.click(button("Replace value"));
  // The page's button and the save button of the dialog have the same name, so the latter is
  // looked for inside the dialog.
  const dialog = page.getByRole("dialog");
  await expect.element(dialog.getByRole("button", { name: "Replace value" })).toBeDisabled();
  await userEvent.fill(field("New value"), "new");
  await userEvent.click(dialog.getByRole("button", { name: "Replace value" }));
  await expect.element(page.getByText("DEPLOY_TOKEN updated.")).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();
  await userEvent.click(button("Edit description"));
  // Spaces alone count as no description, so the body expected below holds null and not the
  // spaces.
  await userEvent.fill(field("Description"), "  ");
  await userEvent.click(button("Save"));
  await expect.poll(() => bodies).toEqual([{ value: "new" }, { description: null }]);
});

test("after a deletion the list stands there, not a secret that is missing", async () => {
  const { screen, service } = await open(`${LIST}/secret_1`, {
    "DELETE /organization/secrets/secret_1": () => refuse(500, "Not now"),
  });
  const remove = async () => {
    await userEvent.click(button("Delete"));
    await userEvent.click(button("Delete secret"));
  };
  await remove();
  await expect.element(page.getByText("Not now")).toBeVisible();
  expect(screen.address()).toBe(`${LIST}/secret_1`);
  service.answers["DELETE /organization/secrets/secret_1"] = { data: null };
  // Recorded inside the answer, at the moment the list is asked for. Looking at the address after
  // the toast would say nothing about the order, as the page has been left by then either way.
  let addressWhenReadAgain = "";
  service.answers["GET /organization/secrets"] = () => {
    addressWhenReadAgain = screen.address();
    return Response.json(listOf());
  };
  await remove();
  await expect.element(page.getByText("DEPLOY_TOKEN deleted.")).toBeVisible();
  expect(addressWhenReadAgain).toBe(LIST);
});

test("the usage log tells of this secret's uses, by their command or by their tool", async () => {
  const accessOf = (event_id: string, details: object): AuditEvent => ({
    event_id,
    sent_at: "2026-12-30T10:00:00Z",
    name: "secret_accessed",
    payload: { payload_type: "secret_accessed", actor: null, tool_name: "terminal", ...details },
  });
  // Both events have the tool "terminal". The first shows its command all the same, and the
  // second, without arguments, falls back to the tool's name.
  const { service } = await open(`${LIST}/secret_1`, {
    "GET /audit/events": uses([accessOf("a", { arguments: { command: "./deploy.sh" } }), accessOf("b", {})]),
  });
  await expect.element(page.getByRole("cell", { name: "./deploy.sh" })).toBeVisible();
  await expect.element(page.getByRole("cell", { name: "terminal" })).toBeVisible();
  await expect.element(page.getByText("Showing 1–2")).toBeVisible();
  const asked = service.requests.find(({ url }) => url.includes("/audit/events"));
  const query = new URL(asked?.url ?? "").searchParams;
  expect([query.get("secret_id"), query.get("limit"), query.getAll("event_type")]).toEqual([
    "secret_1",
    "25",
    ["secret_accessed"],
  ]);
});

test("members are told who manages secrets, and nothing is asked for them", async () => {
  const { service } = await open(LIST, {}, "member");
  await expect.element(page.getByText("Only admins can manage organization secrets.")).toBeVisible();
  expect(service.asked()).toEqual([]);
});

test("an address of no secret says so", async () => {
  // The default list holds secret_1 only, so the lookup fails on a list that has arrived, which is
  // not a failure to load.
  await open(`${LIST}/secret_2`, {});
  await expect.element(page.getByText("Secret not found")).toBeVisible();
});

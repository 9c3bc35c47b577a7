/*
 * Tests the members page in a browser against a fake service that answers by method and path. The
 * open helper renders the page with default answers; a test can override them at the start or swap
 * them later through service.answers, as it does to turn a refusal into a success. Accepted
 * invitations leave their bodies in a list for comparison. Covered are inviting, permissions, the
 * list of invitations, and changing and filtering members.
 */
import { beforeAll, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CurrentUser, Invitation, User } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { invitePolicySummary } from "./invitations/invite-rules";
import { MembersPage } from "./members-page";

const PAGE = "/settings/org/members";

// Loaded ahead, so that tests waiting for a toast don't spend that time on the import.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

/**
 * The one person in the default list. She isn't directory managed, so nothing about her is locked
 * unless a test adds that.
 */
const mila: User = {
  id: "mila",
  full_name: "Mila Novak",
  first_name: "Mila",
  last_name: "Novak",
  email: "mila@northwind.example",
  title: "Designer",
  role: "member",
  status: "active",
};
const invitation = (state: string, role: Invitation["role"] = "member"): Invitation => ({
  id: `invitation_${state}`,
  email: `${state}@northwind.example`,
  role,
  state,
  updated_at: "2026-12-30T10:00:00Z",
});
/**
 * The cursor alone decides whether there is more: with "next" another page is announced, without
 * it this is the last.
 */
const listOf = <Row,>(data: Row[], end_cursor: string | null = null) => ({
  data,
  page_info: { has_next_page: end_cursor !== null, end_cursor },
});

interface OpenOptions {
  readonly search?: string;
  readonly user?: Partial<CurrentUser>;
  readonly answers?: Record<string, unknown>;
}

async function open({ search = "", user = {}, answers }: OpenOptions = {}) {
  const bodies: unknown[] = [];
  // Answers with the sent fields laid over a pending invitation, so the success toast names the
  // address that was typed. Requests answered by an override don't get into bodies.
  const accept = async (request: Request) => {
    const body = await request.json();
    bodies.push(body);
    return Response.json({ data: { ...invitation("pending"), ...body } });
  };
  // The test's answers come last and replace a default with the same key.
  const service = fakeService({
    "GET /users": listOf([mila]),
    "GET /invitations": listOf([]),
    "POST /invitations": accept,
    ...answers,
  });
  const view = (
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <MembersPage />
      </FeedbackDialogContext>
    </SidebarProvider>
  );
  // accept is handed out too, for a test that starts with a refusal and later needs the normal
  // answer.
  return { screen: await openView(view, { address: PAGE + search, user }), service, bodies, accept };
}

/**
 * Exact, since "Invite" would otherwise also match "Invite member".
 */
const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
const choose = async (menu: string, item: string) => {
  await userEvent.click(button(menu));
  await userEvent.click(page.getByRole("menuitem", { name: item }));
};
/**
 * The cast lets a test give only the settings it is about; the others are undefined when the code
 * reads them.
 */
const organization = (rules: object) => rules as NonNullable<CurrentUser["organization"]>;

// The first case sets both rules, to show that automatic joining wins over the ban on inviting.
// The third sets none, which counts as allowed.
test.for([
  [{ domain_automatic_membership: true, allow_members_to_invite: false }, /matching domain/],
  [{ allow_members_to_invite: true }, /^Anyone in the organization/],
  [{}, /^Anyone in the organization/],
  [{ allow_members_to_invite: false }, /^Only admins/],
] as const)("with %o people read %s", ([rules, text]) => {
  expect(invitePolicySummary(organization(rules))).toMatch(text);
});

test("an invitation goes to the trimmed address, and a refused one can be tried again", async () => {
  const refusal = { detail: [{ msg: "value is taken", input: "kim@northwind.example" }], status_code: 422 };
  const { screen, service, bodies, accept } = await open({
    search: "?invite=true",
    answers: { "POST /invitations": () => Response.json(refusal, { status: 422 }) },
  });
  const field = page.getByRole("textbox", { name: "Email" });
  await userEvent.click(field);
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Email is required")).toBeVisible();
  // Typing clears the first message. The button is disabled for this unfinished address, yet Enter
  // explains what is wrong with it.
  await userEvent.keyboard("kim@");
  await expect.element(button("Invite")).toBeDisabled();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Enter a valid email address")).toBeVisible();
  await userEvent.fill(field, "  kim@northwind.example ");
  await userEvent.click(page.getByRole("combobox", { name: "Role" }));
  await userEvent.click(page.getByRole("option", { name: "Admin" }));
  await userEvent.click(button("Invite"));
  await expect.element(page.getByText("kim@northwind.example is taken")).toBeVisible();

  // Only the answer changes here. Address and role have outlived the refusal, and the button has
  // the focus, so Enter alone tries again.
  service.answers["POST /invitations"] = accept;
  await expect.element(button("Invite")).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Invitation sent to kim@northwind.example")).toBeVisible();
  await expect.element(page.getByRole("dialog", { name: "Invite a member" })).not.toBeInTheDocument();
  // Holds one body, because the refused try was answered by the override, which records nothing.
  expect(bodies).toEqual([{ email: "kim@northwind.example", role: "admin" }]);
  // Where it is listed, and without asking for the dialog again.
  await expect.poll(screen.address).toBe(`${PAGE}?tab=invitees`);
});

test("members invite members while they are allowed to", async () => {
  const { screen, bodies } = await open({ user: { role: "member" } });
  // As the links do that stand around this page, too.
  await screen.router.navigate({ to: PAGE, search: { invite: true } } as never);
  await userEvent.fill(page.getByRole("textbox", { name: "Email" }), "kim@northwind.example");
  await expect.element(page.getByRole("combobox", { name: "Role" })).not.toBeInTheDocument();
  await userEvent.click(button("Invite"));
  // The role is in the body although no select was drawn: the draft fills in "member" for whoever
  // isn't an admin.
  await expect.poll(() => bodies).toEqual([{ email: "kim@northwind.example", role: "member" }]);
});

test("whoever may not invite or change members is told who may", async () => {
  // The address asks for the dialog, but the last expectation is that it stays closed for somebody
  // who may not invite.
  await open({
    search: "?invite=true",
    user: { role: "member", organization: organization({ allow_members_to_invite: false }) },
  });
  await expect.element(button("Invite member")).toBeDisabled();
  await expect.element(button("Actions for Mila Novak")).toBeDisabled();
  await expect
    .element(page.getByRole("note", { name: "Only admins can invite new members to this organization." }))
    .toBeVisible();
  await expect.element(page.getByRole("note", { name: "Only admins can change members" })).toBeVisible();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

test("a waiting invitation can be revoked and a revoked one sent again, with the role that it had", async () => {
  // One invitation for each case: the pending one can be revoked, the revoked one sent again, and
  // the accepted one has no menu.
  const listed = [invitation("pending"), invitation("revoked", "admin"), invitation("accepted")];
  const { service, bodies } = await open({
    search: "?tab=invitees",
    answers: {
      "GET /invitations": listOf(listed),
      "DELETE /invitations/invitation_pending": () => refuse(403, "Not yours"),
    },
  });
  await choose("Actions for pending@northwind.example", "Revoke");
  await expect.element(page.getByText("Not yours")).toBeVisible();
  await expect.element(page.getByText("Pending", { exact: true })).toBeVisible();
  await expect.element(button("Actions for accepted@northwind.example")).not.toBeInTheDocument();

  service.answers["DELETE /invitations/invitation_pending"] = { data: null };
  await choose("Actions for pending@northwind.example", "Revoke");
  await expect.element(page.getByText("Invitation revoked successfully")).toBeVisible();
  await choose("Actions for revoked@northwind.example", "Resend");
  await expect.element(page.getByText("Invitation resent successfully")).toBeVisible();
  // Only the address is sent. The page doesn't put a role such as "member" in place of the admin
  // role that this invitation had.
  expect(bodies).toEqual([{ email: "revoked@northwind.example" }]);
});

test("invitations are turned page by page, and a search begins at the first", async () => {
  // Collects the cursor of each request from the swap below onwards; null stands for the first
  // page.
  const cursors: (string | null)[] = [];
  const { service } = await open({ search: "?tab=invitees" });
  await expect.element(page.getByText("No invites have been sent yet")).toBeVisible();
  await expect.element(button("Next page")).not.toBeInTheDocument();

  // Without a cursor the answer is a first page that ends at "next"; with one it is the last page.
  // The search for "nobody" finds nothing.
  service.answers["GET /invitations"] = ({ url }: Request) => {
    const { searchParams } = new URL(url);
    cursors.push(searchParams.get("after"));
    if (searchParams.has("query", "nobody")) return Response.json(listOf([]));
    return Response.json(
      searchParams.has("after") ? listOf([invitation("accepted")]) : listOf([invitation("pending")], "next"),
    );
  };
  const search = page.getByRole("searchbox");
  await userEvent.fill(search, "northwind");
  await userEvent.click(button("Next page"));
  await expect.element(page.getByText("accepted@northwind.example")).toBeVisible();
  // The second page came without an end cursor, so there is no way on, only back.
  await expect.element(button("Next page")).toBeDisabled();
  await expect.element(button("Previous page")).toBeEnabled();
  await userEvent.fill(search, "nobody");
  await expect.element(page.getByText("No invites match your search")).toBeVisible();
  // The last null is the point: the new search has dropped the cursor "next" on which the old one
  // stood.
  expect(cursors).toEqual([null, "next", null]);
});

test("two quick changes of a member both stay in the list", async () => {
  // Each change waits until the test calls its function in this list, so the test decides when an
  // answer arrives.
  const answers: (() => void)[] = [];
  let stored = mila;
  await open({
    answers: {
      "PATCH /users/mila": async (request: Request) => {
        stored = { ...stored, ...((await request.json()) as Partial<User>) };
        // Made before the wait, so it holds what was stored when the request came in: the first
        // answer has the new role but still the old title.
        const answer = Response.json({ data: stored });
        await new Promise<void>((resolve) => answers.push(resolve));
        return answer;
      },
    },
  });
  await choose("Actions for Mila Novak", "Make admin");
  // The request is still held back at this point, so the cell shows the change ahead of the
  // answer.
  await expect.element(page.getByRole("cell", { name: "Admin", exact: true })).toBeVisible();
  await choose("Actions for Mila Novak", "Edit...");
  await userEvent.fill(page.getByRole("textbox", { name: "Title" }), "Lead designer");
  await userEvent.click(button("Save"));
  // The second one waits for the first.
  expect(answers).toHaveLength(1);
  // The first answer lets the second request go out, and only then does the count reach 2.
  answers[0]?.();
  await expect.poll(() => answers.length).toBe(2);
  answers[1]?.();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await expect.element(page.getByRole("cell", { name: "Lead designer" })).toBeVisible();
  // The second answer holds both changes, so the role must not fall back to "Member".
  await expect.element(page.getByRole("cell", { name: "Admin", exact: true })).toBeVisible();
});

test("what the directory decides about somebody can't be changed here", async () => {
  // It takes both the organization's synced attributes and the mark on the member to lock
  // anything. The title isn't among them and stays editable.
  await open({
    user: { organization: organization({ scim_synced_attributes: { name: true, role: true } }) },
    answers: { "GET /users": listOf([{ ...mila, directory_managed: true }]) },
  });
  await userEvent.click(button("Actions for Mila Novak"));
  // Disabling is offered even though the role is synced.
  await expect.element(page.getByRole("menuitem", { name: "Disable..." })).toBeVisible();
  await expect.element(page.getByRole("menuitem", { name: "Make admin" })).not.toBeInTheDocument();
  await userEvent.click(page.getByRole("menuitem", { name: "Edit..." }));
  await expect.element(page.getByRole("textbox", { name: "Title" })).toBeVisible();
  await expect.element(page.getByRole("textbox", { name: "First name" })).not.toBeInTheDocument();
});

test("members are narrowed by role and status, and the chosen role clears by choosing it again", async () => {
  const { service } = await open();
  // Looks at the newest request for users, so it has to be polled until a changed filter has gone
  // out.
  const lastQuery = () => {
    const { searchParams } = new URL(
      service.requests.findLast(({ url }) => url.includes("/users"))?.url ?? "",
    );
    return [searchParams.get("role"), searchParams.get("status")];
  };
  const pick = async (chip: RegExp, option: string) => {
    await userEvent.click(button(chip));
    await userEvent.click(page.getByRole("option", { name: option }));
  };
  // Without any choice the list asks for active members of every role.
  await expect.poll(lastQuery).toEqual([null, "active"]);
  await pick(/^Role/, "Admin");
  await expect.poll(lastQuery).toEqual(["admin", "active"]);
  await pick(/^Status/, "Disabled");
  await expect.poll(lastQuery).toEqual(["admin", "disabled"]);
  // The same option once more takes the role out of the query, while the status stays as chosen.
  await pick(/^Role/, "Admin");
  await expect.poll(lastQuery).toEqual([null, "disabled"]);
  // Clearing the status leads back to "Active" and not to an unfiltered list, and the clear button
  // goes away with it.
  await userEvent.click(button("Clear status filter"));
  await expect.element(button("Clear status filter")).not.toBeInTheDocument();
  await expect.element(button(/^Status: Active/)).toBeVisible();
});

/*
 * Checks the profile page in a real browser against a fake service: who is offered which controls,
 * how the address follows the restrictions dialog, and what is drawn for bots, identities and
 * failing sections. The tests start with `open`, which sets up the answers, renders the page at a
 * user's address and waits for its heading. They then look for elements by role or text, much as a
 * reader would find them.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, CurrentUser, LinkedIdentity, User } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { UserProfilePage } from "./user-profile-page";

const mila: User = { id: "mila", full_name: "Mila Novak", email: "mila@northwind.example", type: "user" };
const bot: User = { id: "bot", full_name: "Release notes", email: "bot-1@northwind.example", type: "bot" };

interface OpenOptions {
  readonly shown?: User;
  readonly role?: CurrentUser["role"];
  readonly search?: string;
  readonly answers?: Record<string, unknown>;
}

/**
 * `shown` is the user whose profile is open, while `role` belongs to the viewer. The answers of a
 * test are spread last, so they replace the defaults with the same key and leave the rest. With no
 * arguments, an admin looks at Mila, who has no identities, connectors or canvases.
 */
async function open({ shown = mila, role = "admin", search = "", answers }: OpenOptions = {}) {
  const service = fakeService({
    [`GET /users/${shown.id}`]: { data: shown },
    [`GET /users/${shown.id}/identities`]: { data: [] },
    [`GET /users/${shown.id}/connections`]: { data: [] },
    "GET /canvas/": { data: [] },
    ...answers,
  });
  const view = (
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <UserProfilePage />
      </FeedbackDialogContext>
    </SidebarProvider>
  );
  // The parameter has to be called `$userId`, because the page reads its user from that name.
  const screen = await openView(view, {
    address: `/users/${shown.id}${search}`,
    user: { role },
    pages: { "/users/$userId": {}, $: {} },
  });
  // Waiting for the heading means that the profile has loaded before a test goes on. Hidden
  // elements count too, because an open dialog hides the page behind it from queries by role.
  await expect.element(page.getByRole("heading", { level: 1, includeHidden: true })).toBeVisible();
  return { screen, service };
}

/**
 * The match is exact, so that "Edit" or "Members" can't be met by a longer name that merely
 * contains it.
 */
const link = (name: string) => page.getByRole("link", { name, exact: true });

// Each case gives the shown user, the viewer's role and what should be on offer. The first changes
// Mila's id to "ana" to make the viewer and the shown user one and the same, which is why a plain
// member gets the restrictions there. A case without `edit` expects no such link.
test.for<[string, User, CurrentUser["role"], { parent: string; edit?: string; restrictions: boolean }]>([
  [
    "oneself",
    { ...mila, id: "ana" },
    "member",
    { parent: "Profile", edit: "/settings/account/profile", restrictions: true },
  ],
  [
    "a bot as an admin",
    bot,
    "admin",
    { parent: "Bots", edit: "/settings/org/bots?editBotId=bot", restrictions: true },
  ],
  ["a person as an admin", mila, "admin", { parent: "Members", restrictions: true }],
  ["a bot as a member", bot, "member", { parent: "Bots", restrictions: false }],
  ["a person as a member", mila, "member", { parent: "Members", restrictions: false }],
])("who looks at %s is offered what is theirs to see and change", async ([, shown, role, offer]) => {
  // The address asks for the dialog in every case, so those who may not see the restrictions are
  // also shown not to get them by typing the parameter.
  await open({ shown, role, search: "?agentRestrictions=true" });
  const dialog = page.getByRole("dialog", { name: "Restrictions" });
  if (offer.restrictions) {
    await expect.element(dialog).toBeVisible();
    // The dialog has to be closed first, since the button behind it can't be found by its role
    // while the dialog is open.
    await userEvent.keyboard("{Escape}");
    await expect.element(page.getByRole("button", { name: "Restrictions" })).toBeVisible();
  }
  // This holds for both paths: the dialog has been closed by now, or it was never drawn.
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(link(offer.parent)).toBeVisible();
  if (offer.edit) await expect.element(link("Edit")).toHaveAttribute("href", offer.edit);
  else await expect.element(link("Edit")).not.toBeInTheDocument();
});

test("opening and closing the restrictions keeps the address in step, without steps back", async () => {
  const { screen } = await open();
  // The length is taken before the first click. Two navigations follow, and an equal length at the
  // end shows that they replaced the entry instead of adding to it.
  const { length } = screen.router.history;
  await userEvent.click(page.getByRole("button", { name: "Restrictions" }));
  await expect.poll(screen.address).toBe("/users/mila?agentRestrictions=true");
  await userEvent.keyboard("{Escape}");
  await expect.poll(screen.address).toBe("/users/mila");
  expect(screen.router.history.length).toBe(length);
});

test("a bot has badges, but no address to write to", async () => {
  await open({ shown: { ...bot, role: "admin", status: "disabled" } });
  // The pattern is anchored at both ends, so the "Bots" link doesn't count as a badge.
  // `elements()` gives the matches in document order, and the next line therefore checks the order
  // as well.
  const badges = page.getByText(/^(Bot|Admin|Disabled)$/);
  expect(badges.elements().map(({ textContent }) => textContent)).toEqual(["Bot", "Admin", "Disabled"]);
  await expect.element(page.getByText("bot-1@northwind.example")).not.toBeInTheDocument();
});

test("identities lead to outside pages only by safe addresses", async () => {
  const identity = (changes: Partial<LinkedIdentity>): LinkedIdentity => ({
    provider: "chat",
    provider_name: "Chat",
    display_name: "Mila",
    logo_url: "",
    ...changes,
  });
  await open({
    answers: {
      "GET /users/mila/identities": {
        data: [
          identity({ external_id: "1", handle: "mila", url: "https://chat.example/mila" }),
          identity({ external_id: "2", handle: "@novak", url: "javascript:alert(1)" }),
          identity({ external_id: "3", handle: "" }),
        ],
      },
    },
  });
  await expect.element(link("Chat: @mila")).toHaveAttribute("href", "https://chat.example/mila");
  await expect.element(page.getByText("@novak", { exact: true })).toBeVisible();
  await expect.element(page.getByText("@Mila", { exact: true })).toBeVisible();
  await expect.element(link("Chat: @novak")).not.toBeInTheDocument();
});

test("a section that fails leaves the others, and only automations stand among automations", async () => {
  const canvas = (id: string, changes: Partial<Canvas> = {}): Canvas => ({
    id,
    title: id,
    type: "out",
    ...changes,
  });
  // `as never` lets the blueprint hold just the one field that the Draft badge depends on.
  const draft = canvas("Digest", { canvas_type: "agent", prompt_blueprint: { enabled: false } as never });
  // Both recent sections ask the same endpoint, and only the one for automations sends
  // `canvas_type`, so the answer is chosen by that. "Half made" comes back among the automations
  // but has no blueprint, and the section is expected to leave it out.
  await open({
    answers: {
      "GET /users/mila/connections": () =>
        Response.json({ detail: "Not now", status_code: 500 }, { status: 500 }),
      "GET /canvas/": ({ url }: Request) =>
        Response.json({
          data: url.includes("canvas_type") ? [draft, canvas("Half made")] : [canvas("Plan")],
        }),
    },
  });
  await expect.element(page.getByText("Failed to load connectors")).toBeVisible();
  // The row and the title inside it are both links to the item, so `first()` picks one of them.
  await expect.element(link("Plan").first()).toHaveAttribute("href", "/m/Plan");
  await expect
    .element(page.getByRole("link", { name: "Digest Draft" }).first())
    .toHaveAttribute("href", "/agents/Digest");
  await expect.element(page.getByText("Half made")).not.toBeInTheDocument();
  // The query repeats the fields of `madeBy` in their order, without the size and folder that only
  // the short list adds.
  await expect
    .element(link("View all automations"))
    .toHaveAttribute("href", "/agents?view=all&creator_id=mila&sort_by=updated_at&sort_direction=desc");
});

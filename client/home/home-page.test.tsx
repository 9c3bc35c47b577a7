/*
 * Opens the home page in a browser against a faked service and follows what becomes of a written
 * message: sending, failing, leaving, coming back, a link's text, suggestions and the logo's game.
 * The tests start with a fake service and then openHome, which first announces a session change,
 * because drafts outlive a page and would leak from one test into the next. Within a test the
 * steps build on each other, so their order counts.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { appQueryClient } from "@/client/core/api/queries";
import { announceSessionChange } from "@/client/core/session/session-change";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { HomePage } from "./home-page";

/**
 * A locator looks its element up anew at each use, so this one still works after the page was left
 * and drawn again.
 */
const input = page.getByRole("textbox", { name: "Ask Korvel" });
const CREATE = "POST /canvas/";

async function openHome(address = "/home", features = {}) {
  // What an earlier test wrote isn't this one's.
  announceSessionChange();
  // On a phone the keyboard would cover the page.
  await page.viewport(1200, 800);
  // The page `$` catches the other addresses, so that tests can leave for /elsewhere or be sent to
  // /m/memo_1 without those pages being there.
  return openView(
    <SidebarProvider>
      <Outlet />
    </SidebarProvider>,
    { address, pages: { "/home": { component: HomePage }, $: {} }, user: {}, features },
  );
}

test("one message makes one chat, and what went out doesn't come back", async () => {
  // Holds the resolver of the latest request, so the test decides when the service answers and
  // with what. Until then the message counts as being sent.
  let create = (_: Response) => {};
  const service = fakeService({
    [CREATE]: () =>
      new Promise((resolve) => {
        create = resolve;
      }),
  });
  const { router } = await openHome();
  await expect.element(input).toHaveFocus();
  // The second Enter arrives while the first request is still open and must not make another.
  await userEvent.keyboard("Plan the week{Enter}{Enter}");
  await expect.poll(service.asked).toContain(CREATE);
  create(refuse(500));
  // It failed: the words are there for another try.
  await expect.element(page.getByText("Refused")).toBeVisible();
  await expect.element(input).toHaveTextContent("Plan the week");

  await userEvent.click(input);
  await userEvent.keyboard("{Enter}");
  // One request failed and one is the new try. A third would mean that the doubled Enter had gone
  // out as well.
  await expect.poll(() => service.asked().filter((name) => name === CREATE)).toHaveLength(2);
  // Somebody leaves before the answer is there.
  await router.navigate({ to: "/elsewhere" as never });
  // Who comes back too early can't send it once more, nor write what would get lost.
  await router.navigate({ to: "/home" as never });
  await expect.element(page.getByRole("button", { name: "Send" })).toBeDisabled();
  await expect.element(input).toHaveAttribute("aria-disabled", "true");
  // Answers the request that began before the page was left: its result still leads to the new
  // chat.
  create(Response.json({ data: { id: "memo_1" } }));
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_1");
  expect(router.state.location.state.memoNavigationData?.memo_1).toMatchObject({
    focusChatInput: true,
    initialChatMessage: [{ type: "text", text: "Plan the week" }],
  });
  await router.navigate({ to: "/home" as never });
  await expect.element(input).toBeEmptyDOMElement();
  expect(localStorage.getItem("home-chat-draft")).toBeNull();
});

test("a link's text is taken once, never over somebody's own, and what one person wrote isn't the next one's", async () => {
  fakeService();
  const { address, router } = await openHome("/home?prompt=Draft%20a%20plan");
  await expect.element(input).toHaveTextContent("Draft a plan");
  await expect.poll(address).toBe("/home");
  await userEvent.click(input);
  // From here on the text is somebody's own. The next link's prompt leaves the address like the
  // first one, but the text stays.
  await userEvent.keyboard("{End}!");
  await expect.element(input).toHaveTextContent("Draft a plan!");
  await router.navigate({ href: "/home?prompt=Buy%20now" });
  await expect.poll(address).toBe("/home");
  await expect.element(input).toHaveTextContent("Draft a plan!");
  announceSessionChange();
  await expect.element(input).toBeEmptyDOMElement();
});

test("messages are suggested while nothing was found, and a suggestion can be changed before it goes out", async () => {
  const text = "Prepare a decision.\nAsk me first.";
  // A refused feed has no items to show, which is the case in which the page offers the prompts.
  const service = fakeService({
    "GET /suggested_prompts": { data: [{ title: "Prepare a decision", text }] },
    "GET /feed": () => refuse(500),
  });
  await openHome("/home", { home_feed: true });
  await page.getByRole("button", { name: "Prepare a decision" }).click();
  await expect.element(input).toHaveFocus();
  await userEvent.keyboard(" Please");
  await expect.element(input).toHaveTextContent("Ask me first. Please");

  const item = { id: "a", kind: "idea", headline: "A", body: "", status: "open", created_at: "2026-12-31" };
  // The fake's answer is replaced in place, and the invalidation makes the feed ask again without
  // a new page. With one item the prompts go, while the button for automations stays.
  service.answers["GET /feed"] = { data: [item], page_info: { has_next_page: false } };
  await appQueryClient.invalidateQueries({ queryKey: ["get", "/feed"] });
  await expect.element(page.getByRole("region", { name: "Feed" })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Prepare a decision" })).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Create an automation" })).toBeVisible();
});

test("the logo becomes a game, which leaves alone what was written", async () => {
  const service = fakeService({ "GET /connections": { data: [], page_info: { has_next_page: false } } });
  await openHome();
  await expect.element(input).toHaveFocus();
  await userEvent.keyboard("Plan the week");
  const logo = page.getByRole("button", { name: "Click me for a surprise" });
  const game = page.getByRole("region", { name: "Game" });
  await logo.click();
  await expect.element(game).toBeVisible();
  // A key for the game. The check of the composer's text at the end of the test would notice
  // letters that went there instead.
  await userEvent.keyboard(" ");
  await userEvent.keyboard("{Escape}");
  await expect.element(game).not.toBeInTheDocument();
  await expect.element(logo).toHaveFocus();

  await logo.click();
  await expect.element(game).toBeVisible();
  // A press near the lower left corner of the 1200 by 800 page lies outside the game and ends it,
  // as Escape did before.
  await userEvent.click(document.body, { position: { x: 5, y: 780 } });
  await expect.element(game).not.toBeInTheDocument();
  // The pattern is bound at both ends, since a plain string would also be found within a longer
  // text.
  await expect.element(input).toHaveTextContent(/^Plan the week$/);
  expect(service.asked()).toContain("GET /connections");
});

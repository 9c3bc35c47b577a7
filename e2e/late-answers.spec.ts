/*
 * Holds back an answer of the service, lets the reader write somewhere else meanwhile, and checks
 * that the late answer takes neither the focus nor the page away. The first test does this for a
 * table of actions, with one routine that blocks the matching request, types, releases it and
 * types on. The second delays the WebSocket instead, so that a new canvas connects only after the
 * notifications were opened.
 */
import type { Page } from "@playwright/test";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { createCanvas, expect, signIn, test } from "./world";

const PLAN = `/m/${LAUNCH_PLAN}`;
/**
 * The first part ends with a space, so the two join into one phrase if no key went astray between
 * them.
 */
const [BEFORE, AFTER] = ["written before the answer ", "and after it"];

const text = (page: Page) => page.getByRole("textbox", { name: "Document" });
const composer = (page: Page) => page.getByRole("textbox", { name: "Ask Korvel" });
const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });

interface Place {
  readonly name: string;
  readonly address: string;
  /** What the service takes its time for. */
  readonly request: RegExp;
  readonly isRefused?: boolean;
  /**
   * Has to send the request but must not wait for its answer, which is held until the test has
   * typed.
   */
  readonly act: (page: Page) => Promise<void>;
  /** Where people write meanwhile: in the text, unless told otherwise. */
  readonly field?: (page: Page) => ReturnType<typeof text>;
  /** What shows that the answer has come. */
  readonly sign: (page: Page) => ReturnType<typeof text>;
}

const PLACES: readonly Place[] = [
  {
    name: "a title that is refused",
    address: PLAN,
    request: /PATCH .*\/canvas\/[^/]+$/,
    isRefused: true,
    async act(page) {
      await page.getByTitle("Rename").click();
      await page.keyboard.type("Launch");
      await page.keyboard.press("Enter");
    },
    // For a refusal the sign is the title's field and no message.
    sign: (page) => page.getByRole("textbox", { name: "Title" }),
  },
  {
    name: "a comment",
    address: PLAN,
    request: /POST .*\/chats\/[^/]+\/messages$/,
    async act(page) {
      await page.getByText("Do we keep the old importer").click({ clickCount: 3 });
      await button(page, "Comment").click();
      await page.getByRole("textbox", { name: "Add a comment…" }).fill("Two weeks should do.");
      await page.keyboard.press("Enter");
    },
    sign: (page) => page.getByRole("article").filter({ hasText: "Two weeks should do." }),
  },
  {
    name: "a mention",
    address: PLAN,
    request: /POST .*\/mentions\/preflight$/,
    async act(page) {
      await text(page).click();
      await page.keyboard.press("Control+End");
      await page.keyboard.type(" @ben");
      await page.getByRole("option", { name: "Ben Okafor" }).click();
    },
    field: composer,
    sign: (page) => text(page).getByText("@Ben Okafor"),
  },
  {
    name: "a new chat",
    address: PLAN,
    request: /POST .*\/chats$/,
    async act(page) {
      // The first one, in the sidebar, begins a chat of its own.
      await expect(button(page, "New chat")).toHaveCount(2);
      await button(page, "New chat").last().click();
      await page.getByRole("menuitem", { name: "Private" }).click();
    },
    sign: (page) => page.getByRole("tab", { name: "New chat, private" }),
  },
  {
    name: "a run",
    address: "/agents",
    request: /POST .*\/blueprint_runs$/,
    async act(page) {
      await page.getByRole("link", { name: "Week in review" }).first().click();
      await page.waitForURL("**/agents/*");
      // The run is started from the automation's other address, with the same id: "/agents/x"
      // becomes "/a/x".
      await page.goto(page.url().replace("/agents/", "/a/"));
      await button(page, "Run now").click();
    },
    sign: (page) => page.getByText("Workflow run created successfully"),
  },
];

test("whoever writes elsewhere while the service takes its time goes on writing there", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", PLAN);
  for (const { name, address, request, isRefused, act, field = text, sign } of PLACES) {
    await test.step(name, async () => {
      let answer = () => {};
      // The promise runs its callback at once, so "answer" is the real release before any request
      // can be held.
      const isAnswered = new Promise<void>((resolve) => {
        answer = resolve;
      });
      await page.route("**/*", async (route) => {
        const { pathname } = new URL(route.request().url());
        // Only the one request is held. All others go on as usual, or the page could not load.
        if (!request.test(`${route.request().method()} ${pathname}`)) return route.fallback();
        await isAnswered;
        return isRefused ? route.fulfill({ status: 500, json: { detail: "Not now" } }) : route.continue();
      });
      await page.goto(world.address + address);
      await act(page);
      // Taken after the action, which may itself have led to another page, as the run does.
      const here = page.url();
      await field(page).click();
      await page.keyboard.type(BEFORE);
      answer();
      await expect(sign(page)).toBeVisible();
      // Deliberately without a click: these keys reach the field only if the answer has left the
      // focus there.
      await page.keyboard.type(AFTER);
      await expect(field(page)).toContainText(BEFORE + AFTER);
      // Only the path has to stay the same. The query may change when something opens beside the
      // text.
      expect(new URL(page.url()).pathname).toBe(new URL(here).pathname);
      // Waits for handlers that are still at work, so that none of them reaches into the next
      // step.
      await page.unrouteAll({ behavior: "wait" });
    });
  }
});

test("the notifications keep the focus when a new canvas is there only after they were opened", async ({
  page,
  world,
}) => {
  let connect = () => {};
  const isConnected = new Promise<void>((resolve) => {
    connect = resolve;
  });
  // Has to be set up before the page opens its socket, since only later sockets are caught.
  await page.routeWebSocket(/\/ws$/, async (socket) => {
    const waiting: (string | Buffer)[] = [];
    // Keeps in order what the page sends while there is no server, to be passed on when the
    // connection is made.
    socket.onMessage((message) => void waiting.push(message));
    await isConnected;
    const server = socket.connectToServer();
    for (const message of waiting) server.send(message);
    // Replaces the collecting handler. As a handler is set, the page's messages are not forwarded
    // by themselves, while the server's still reach the page.
    socket.onMessage((message) => server.send(message));
  });
  await signIn(page, world, "Ana Ruiz");
  await createCanvas(page);
  await page.getByRole("button", { name: /^Notifications/ }).click();
  // Matches one element while the focus is inside the dialog, and none once it has gone elsewhere.
  const focused = page.getByRole("dialog", { name: "Notifications" }).locator(":focus");
  await expect(focused).toHaveCount(1);
  connect();
  await expect(page.locator("[data-is-known-empty]")).toBeVisible();
  // The check after this would pass at once, so a frame and a tenth of a second give a late change
  // of focus time to happen.
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 100))));
  await expect(focused).toHaveCount(1);
});

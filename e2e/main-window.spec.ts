/*
 * Checks how the main window opens, finds its way and recovers: links followed while signed out,
 * addresses that lead nowhere, going back during a reload, onboarding, spoilt localStorage, the
 * theme, a lost connection and a narrow viewport. All tests but the first sign in through signIn,
 * mostly straight to the path under test. Two of them hold back requests or the network by hand,
 * so the order of their waits matters.
 */
import { expect, signIn, stopClock, test } from "./world";

const SALARY_REVIEW = "/m/memo_01salaryreview000000000000";
const LAUNCH_PLAN = "/m/memo_01launchplan00000000000000";

test("a link opened while signed out leads through the sign-in to its canvas", async ({ page, world }) => {
  await page.goto(world.address + LAUNCH_PLAN);
  await expect(page.getByRole("heading", { name: "Sign in to view this canvas" })).toBeVisible();
  // The heading is awaited before this, since a count of 0 also holds on a page that is still
  // blank.
  await expect(page.getByRole("complementary")).toHaveCount(0);
  await page.getByRole("link", { name: "Sign in" }).click();
  await page.getByText("Ben Okafor", { exact: true }).click();
  await expect(page).toHaveURL(world.address + LAUNCH_PLAN);
  await expect(page).toHaveTitle(/Launch plan/);
});

test("who may not open a canvas asks its owner, and every dead end leads home", async ({ page, world }) => {
  await signIn(page, world, "Ben Okafor", SALARY_REVIEW);
  await page.getByRole("button", { name: "Request access" }).click();
  await expect(page.getByRole("heading", { name: "Request sent" })).toBeVisible();

  await page.goto(`${world.address}/m/memo_0`);
  await expect(page.getByRole("heading", { name: "Canvas not found" })).toBeVisible();
  await page.goto(`${world.address}/nowhere`);
  await expect(page.getByRole("heading", { name: "Page not found" })).toBeVisible();
  await page.getByRole("link", { name: "Go to home" }).click();
  await expect(page).toHaveURL(/\/home$/);
});

test("who goes back while the window still starts anew sees the page of its address", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", "/skills");
  const pageName = page.getByRole("main").getByRole("heading", { level: 1 });
  await page.getByRole("link", { name: "Library", exact: true }).click();
  await expect(pageName).toHaveText("Library");

  // The frame waits for its sidebar, at most for a moment that doesn't pass here.
  await stopClock(page);
  // The executor of a promise runs at once, so bringSidebar is the real resolver before any
  // request can wait for held.
  let bringSidebar = () => {};
  const held = new Promise<void>((resolve) => {
    bringSidebar = resolve;
  });
  await page.route("**/sidebar-*.js", async (route) => {
    await held;
    await route.continue();
  });
  // Listening starts before the reload, or the request could pass unnoticed. The reload itself is
  // awaited only up to "commit", so that the test can act while the page is still loading.
  const firstPage = page.waitForRequest("**/library-page-*.js");
  await page.reload({ waitUntil: "commit" });
  await firstPage;
  // history.back() only schedules the move. The promise resolves at popstate, when the address is
  // /skills again while the sidebar is still held back.
  await page.evaluate(() => {
    history.back();
    return new Promise((resolve) => addEventListener("popstate", resolve, { once: true }));
  });
  // Only now can the frame finish, first with its sidebar and then with a running clock. Address
  // and heading must agree on Skills, although the reload had asked for the code of the Library
  // page.
  bringSidebar();
  await page.clock.resume();
  await expect(page).toHaveURL(`${world.address}/skills`);
  await expect(pageName).toHaveText("Skills");
});

test("newcomers see nothing of the workspace's frame on their way to onboarding", async ({ page, world }) => {
  await signIn(page, world, "Tomás Ferreira");
  await expect(page.getByRole("heading", { name: "Welcome to Korvel" })).toBeVisible();
  // An init script runs in each new document before the page's own scripts, so the observer also
  // notices an aside that stays only for a moment, which a look at the finished page would miss.
  // It takes effect from the next navigation on, hence the goto calls below.
  await page.addInitScript(() => {
    new MutationObserver(() => {
      if (document.querySelector("aside")) document.documentElement.dataset.hadSidebar = "";
    }).observe(document, { childList: true, subtree: true });
  });
  for (const path of ["/", "/home"]) {
    await page.goto(world.address + path);
    await expect(page.getByRole("heading", { name: "Welcome to Korvel" })).toBeVisible();
    await expect(page.locator("html")).not.toHaveAttribute("data-had-sidebar");
  }
});

test("what a browser remembers wrongly of its last visit keeps nobody from their work", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", "/skills");
  const skills = page.getByRole("main").getByRole("heading", { name: "Skills", level: 1 });
  // Both values are well-formed JSON, so parsing accepts them and only a look at their content can
  // turn them away.
  for (const [key, value] of [
    ["user", "{}"],
    ["features-config", '{"userId":"user_ana"}'],
  ] as const) {
    await expect(skills).toBeVisible();
    // The wait is set up before the page reloads itself. Without it, the heading of the old
    // document could satisfy the next check.
    const openedAnew = page.waitForEvent("domcontentloaded");
    await page.evaluate(
      ([name, text]) => {
        localStorage.setItem(name, text);
        location.reload();
      },
      [key, value] as const,
    );
    await openedAnew;
  }
  await expect(skills).toBeVisible();
  await expect(page).toHaveURL(`${world.address}/skills`);
});

test("the theme's shortcut turns the window over, and the choice stays", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz");
  const theme = page.locator("html[data-theme]");
  // The theme stands before the page does, which answers to keys.
  await expect(page.getByRole("button", { name: "Search", exact: true })).toBeVisible();
  // Light is confirmed before the keys are pressed, so that dark can be put down to the shortcut.
  await expect(theme).toHaveAttribute("data-theme", "light");
  await page.keyboard.press("Control+Shift+KeyL");
  await expect(theme).toHaveAttribute("data-theme", "dark");
  await page.reload();
  await expect(theme).toHaveAttribute("data-theme", "dark");
});

test("the palette finds a theme by its name", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz");
  await page.getByRole("button", { name: "Search", exact: true }).click();
  await page.getByPlaceholder("Type a command or search...").fill("dark");
  await expect(page.getByRole("option", { selected: true })).toContainText("Dark mode");
  await page.keyboard.press("Enter");
  await expect(page.locator("html")).toHaveAttribute("data-theme", "dark");
});

test("a page that can't load without a connection says so, and opens once there is one", async ({
  page,
  context,
  world,
}) => {
  // Home would go on loading, and say by itself that it can't.
  await signIn(page, world, "Ana Ruiz", "/skills");
  const sidebar = page.getByRole("complementary", { name: "Home sidebar" });
  // Both parts of the page must be there before the connection goes, since what hasn't been
  // fetched by then can't arrive.
  await expect(sidebar.getByRole("link", { name: "Launch plan" })).toBeVisible();
  await expect(page.getByRole("link", { name: "View Release Notes" })).toBeVisible();
  await context.setOffline(true);
  await sidebar.getByRole("link", { name: "Launch plan" }).click();
  await expect(page.getByRole("button", { name: "Try again" })).toBeVisible();
  await sidebar.getByRole("button", { name: "New chat" }).click();
  await expect(page.getByText("Sorry, something went wrong")).toBeVisible();

  await context.setOffline(false);
  // Nobody presses "Try again" here: being online again is enough for the canvas to open.
  await expect(page.getByText("We open the beta on")).toBeVisible();
  await expect(page).toHaveURL(world.address + LAUNCH_PLAN);
});

test("a narrow window shows a canvas's text, and its chats at a press", async ({ page, world }) => {
  // Set before signing in, so that the canvas is laid out narrow from the start.
  await page.setViewportSize({ width: 390, height: 780 });
  await signIn(page, world, "Ben Okafor", LAUNCH_PLAN);
  const text = page.getByText("We open the beta on");
  const chat = page.getByRole("region", { name: "Chat" });
  await expect(text).toBeInViewport();
  await expect(chat).toBeHidden();
  await page.getByRole("radio", { name: "Chat" }).click();
  await expect(chat).toBeInViewport();
  await expect(text).toBeHidden();
});

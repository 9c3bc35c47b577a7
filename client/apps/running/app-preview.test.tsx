/*
 * Opens one running app against a fake service and follows it through changes, failures and
 * returns to the window. Two answers steer each test: the runtime state, which tells the app's
 * present token, and the preview address, which carries the token the app was loaded with. The
 * banner depends on whether the two differ. Tests replace an answer, then return to the window or
 * press a button to have it noticed.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { returnToWindow } from "@/client/testing/return-to-window";
import { AppPreview } from "./app-preview";

const STATE = "GET /apps/crm/runtime-state";
const ADDRESS = "GET /apps/crm/preview-url";

const state = (token: string) => ({ data: { token, name: "Team crm" } });
/**
 * The token is written into the address too, so the frame's src shows which answer it was loaded
 * from. Called without one, it gives an answer that has no token.
 */
const address = (runtime_token?: string) => ({
  data: {
    url: `data:text/html,<p>${runtime_token}</p>`,
    bridge_nonce: `nonce ${runtime_token}`,
    runtime_token,
  },
});

async function openApp(answers: Record<string, unknown>) {
  const service = fakeService({
    "GET /users/me/pinned-items": { data: [], page_info: { has_next_page: false } },
    ...answers,
  });
  const view = (
    <SidebarProvider>
      <AppPreview appId="crm" showPinButton />
    </SidebarProvider>
  );
  const { router, rerender } = await openView(view, { user: {} });
  // AppNotFound draws whatever the router has as its default screen, so the tests put in one they
  // can recognise.
  router.update({ ...router.options, defaultNotFoundComponent: () => <p>App not found</p> });
  return {
    service,
    // Unmounts the app but keeps the service, so opening it again shows whether an old address was
    // kept.
    leave: () => rerender(null),
    openAgain: () => rerender(view),
    asked: (name: string) => service.asked().filter((each) => each === name).length,
  };
}

const banner = page.getByText("This app has changed.");
const frame = page.getByTitle("App");

test("a changed app is loaded anew when its user says so", async () => {
  const { service, asked } = await openApp({ [STATE]: state("one"), [ADDRESS]: address("one") });
  await expect.element(frame).toBeVisible();
  await expect.element(page.getByText("Team crm")).toBeVisible();
  await expect.element(banner).not.toBeInTheDocument();

  // The state moves on to "two" while the frame still runs with "one".
  service.answers[STATE] = state("two");
  await returnToWindow();
  await expect.element(banner).toBeVisible();
  // Coming back only reveals the change; the running app isn't reloaded, so what was typed in it
  // stays.
  expect(asked(ADDRESS)).toBe(1);

  service.answers[ADDRESS] = address("two");
  await page.getByRole("button", { name: "Reload app" }).click();
  // The second request comes from the button, and its token "two" equals the state's again, which
  // keeps the banner away.
  await expect.poll(() => asked(ADDRESS)).toBe(2);
  await expect.element(frame).toHaveAttribute("src", address("two").data.url);
  await expect.element(banner).not.toBeInTheDocument();
});

test("who opens an app again gets it as it is by then", async () => {
  const { service, leave, openAgain } = await openApp({ [STATE]: state("one"), [ADDRESS]: address("one") });
  await expect.element(frame).toBeVisible();
  await leave();
  await expect.element(frame).not.toBeInTheDocument();
  service.answers[ADDRESS] = address("two");
  await openAgain();
  await expect.element(frame).toHaveAttribute("src", address("two").data.url);
});

test("an app that doesn't say what it was loaded with never counts as changed", async () => {
  const { asked } = await openApp({ [STATE]: state("one"), [ADDRESS]: address() });
  await expect.element(frame).toBeVisible();
  await returnToWindow();
  // Waits for the second look at the state, since before it no banner could have come and its
  // absence would prove nothing.
  await expect.poll(() => asked(STATE)).toBe(2);
  await expect.element(banner).not.toBeInTheDocument();
});

test("an app that is shared meanwhile takes the place of its not-found screen", async () => {
  // Both requests are refused, so the not-found screen shows whichever answer comes first.
  const { service } = await openApp({ [STATE]: () => refuse(404), [ADDRESS]: () => refuse(404) });
  await expect.element(page.getByText("App not found")).toBeVisible();
  service.answers[STATE] = state("one");
  service.answers[ADDRESS] = address("one");
  await returnToWindow();
  await expect.element(frame).toBeVisible();
});

test("an app that didn't load is tried again when its user comes back", async () => {
  // The state answers well and only the address fails. A 500 shows the frame's own error, not the
  // not-found screen.
  const { service } = await openApp({ [STATE]: state("one"), [ADDRESS]: () => refuse(500) });
  await expect.element(page.getByText("Failed to load preview")).toBeVisible();
  service.answers[ADDRESS] = address("one");
  await returnToWindow();
  await expect.element(frame).toBeVisible();
});

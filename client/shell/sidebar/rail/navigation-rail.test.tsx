/*
 * Runs the whole rail in a browser against a fake service, to check pinning, failures, the mark of
 * the current page and the refresh on return. Each test opens the rail through one helper, which
 * starts with the apps pinned and lets the test put in its own answers. What the user sees is read
 * from the links, and what was sent from the service's list of requests.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SessionLoader } from "@/client/core/session/session-loader";
import { USER_KEY } from "@/client/core/storage/keys";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { ChangelogDialogProvider } from "@/client/shell/changelog/changelog-dialog-provider";
import { SidebarFlyoutsProvider } from "@/client/shell/sidebar/state/sidebar-flyouts";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { returnToWindow } from "@/client/testing/return-to-window";
import { NavigationRail } from "./navigation-rail";

const PIN_PATH = "PUT /users/me/navigation-rail";
/**
 * The customization switch makes pins count at all; the others make the wiki and the apps
 * available to pin.
 */
const EVERYTHING = { navigation_rail_customization: true, journal: true, data_stores: true };

beforeEach(() => page.viewport(1200, 800));

/** A window at an address, for somebody who has pinned the apps. */
async function openRail(address: string, answers: Parameters<typeof fakeService>[0] = {}) {
  const user = { ...ana, navigation_rail_pins: ["apps"] };
  localStorage.setItem(USER_KEY, JSON.stringify(user));
  // The stored user and the answer are the same, so the rail starts alike from either. The test's
  // answers are spread last and can replace this one.
  const service = fakeService({ "GET /users/me": { data: user }, ...answers });
  await openView(
    <SidebarProvider navigationRailEnabled>
      <SessionLoader isMainWindow={false} />
      <ChangelogDialogProvider>
        <SidebarFlyoutsProvider pageSidebar="home">
          <NavigationRail />
        </SidebarFlyoutsProvider>
      </ChangelogDialogProvider>
    </SidebarProvider>,
    { address, user, features: EVERYTHING },
  );
  return { service, user };
}

/**
 * The exact name keeps "Apps" from matching a longer label. Hidden links count as well, because an
 * open menu can take the rest of the page out of the accessibility tree.
 */
const entry = (name: string) =>
  page.getByRole("navigation").getByRole("link", { name, exact: true, includeHidden: true });
const pin = (label: string) => page.getByRole("menuitem", { name: `Pin ${label} to the rail` });

/** Pointing opens the menu too, after which a slow click would close it. */
async function openMore() {
  await expect.element(page.getByRole("button", { name: "More" })).toBeVisible();
  // Focus and Enter open the menu without moving the pointer onto the button.
  (page.getByRole("button", { name: "More" }).element() as HTMLElement).focus();
  await userEvent.keyboard("{Enter}");
}

test("pins show at once, reach the service in their order, and the last answer counts", async () => {
  // Collects one function per request, in order of arrival; calling it lets that answer go. An
  // entry exists only once its request has come in, so the test waits for the request before it
  // calls.
  const answerLate: (() => void)[] = [];
  const late = (pins: string[]) => () =>
    new Promise<Response>((resolve) =>
      answerLate.push(() => resolve(Response.json({ data: { ...ana, navigation_rail_pins: pins } }))),
    );
  const { service } = await openRail("/meetings", {
    [`${PIN_PATH}/wiki`]: late(["apps", "wiki"]),
    [`${PIN_PATH}/canvases`]: late(["canvases", "apps", "wiki"]),
  });
  await openMore();
  await userEvent.click(pin("Wiki"));
  await userEvent.click(pin("Canvases"));
  // No answer has been given yet, so both links can only come from the change shown in advance.
  await expect.element(entry("Wiki")).toBeInTheDocument();
  await expect.element(entry("Canvases")).toBeInTheDocument();
  const sent = () => service.asked().filter((request) => request.startsWith(PIN_PATH));
  // The second change waits in the shared scope until the first is answered.
  await expect.poll(sent).toEqual([`${PIN_PATH}/wiki`]);

  answerLate[0]?.();
  await expect.poll(sent).toEqual([`${PIN_PATH}/wiki`, `${PIN_PATH}/canvases`]);
  // This order differs from the one shown in advance, which is apps, wiki, canvases. Finding it on
  // the rail proves that the last answer was taken over.
  answerLate[1]?.();
  // Takes the links that follow the separator, in the order of the page.
  const pinned = () =>
    [...document.querySelectorAll("nav [role=separator] ~ a")].map((link) => link.getAttribute("aria-label"));
  await expect.poll(pinned).toEqual(["Canvases", "Apps", "Wiki"]);
});

test("when several changes fail, none of them stays on the rail", async () => {
  const { service } = await openRail("/meetings", {
    [`${PIN_PATH}/wiki`]: () => refuse(500),
    [`${PIN_PATH}/canvases`]: () => refuse(500),
  });
  await openMore();
  await userEvent.click(pin("Wiki"));
  await userEvent.click(pin("Canvases"));
  // The second request leaves only after the first was refused, so from here on both failures are
  // under way.
  await expect.poll(() => service.asked()).toContain(`${PIN_PATH}/canvases`);
  await expect.element(entry("Canvases")).not.toBeInTheDocument();
  await expect.element(entry("Wiki")).not.toBeInTheDocument();
  // The service still answers with the apps alone, so the pin from before must outlast both
  // failures.
  await expect.element(entry("Apps")).toBeInTheDocument();
  await expect.element(page.getByText("Refused").first()).toBeInTheDocument();
});

test("a pinned app is marked in place of all apps", async () => {
  const app = { id: "app_1", name: "Expense report" };
  await openRail("/apps/app_1", {
    "GET /users/me/pinned-items": {
      data: [
        { id: "pin_1", item_type: "app", item_id: "app_1", item: app },
        { id: "pin_2", item_type: "app", item_id: "app_2", item: "inaccessible" },
      ],
      page_info: { has_next_page: false },
    },
  });
  await expect.element(entry("Expense report")).toHaveAttribute("aria-current", "page");
  await expect.element(entry("Expense report")).toHaveTextContent("ER");
  // The address lies below /apps and the apps are pinned too, so both entries are on the rail and
  // just the closer one may be marked.
  await expect.element(entry("Apps")).not.toHaveAttribute("aria-current");
});

test("what was pinned elsewhere comes when the user returns to the window", async () => {
  const { service, user } = await openRail("/meetings");
  await expect.element(entry("Apps")).toBeInTheDocument();
  // Changed only after the rail has shown the old pins, so the wiki can come from nothing but a
  // new request.
  service.answers["GET /users/me"] = { data: { ...user, navigation_rail_pins: ["wiki"] } };
  await returnToWindow();
  await expect.element(entry("Wiki")).toBeInTheDocument();
  await expect.element(entry("Apps")).not.toBeInTheDocument();
});

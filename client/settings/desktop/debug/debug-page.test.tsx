/*
 * Exercises the debug page and its tools in a browser page, with a fake service for requests and a
 * scripted host that records what was sent over the bridge. The tests act through labels and then
 * compare the recorded messages, the environment or what is on screen. They share the page's
 * environment, so overrides are cleared after each test.
 */
import "@/client/testing/desktop-host";
import { Outlet } from "@tanstack/react-router";
import { afterEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { clearEnvOverrides, env, setEnvOverride } from "@/shared/env/page-env";
import { builtInMeetingApps } from "@/shared/meetings/meeting-apps";
import { DebugPage } from "./debug-page";
import { EnvOverridesPanel } from "./env/env-overrides-panel";
import { NotificationWindowTester } from "./notification-window-tester";
import { ToastTester } from "./toast-tester";

/**
 * Matches the whole name, so "Reset All" is not confused with the rows' "Reset".
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * The list has to be opened before its option can be clicked.
 */
const choose = async (list: string, option: string | RegExp) => {
  await page.getByRole("combobox", { name: list }).click();
  await page.getByRole("option", { name: option }).click();
};

desktopHost.answer("get-access-token", () => "token");

// The first test turns `DESKTOP_ENV` off; left in place, that would make the later tests run as a
// browser client.
afterEach(clearEnvOverrides);

test("the page shows the host's paths, and only the desktop client offers what its host does", async () => {
  fakeService();
  const appData = { appPath: "/opt/korvel", appDataPath: "/a", userDataPath: "/u", logsDir: "/logs" };
  // The page prints `appData` from the loader data, so the route given here needs a loader.
  const pages = { "/debug": { component: DebugPage, loader: () => ({ appData }) } };
  const view = (
    <SidebarProvider>
      <Outlet />
    </SidebarProvider>
  );
  const open = () => openView(view, { address: "/debug", user: {}, pages });
  const desktop = await open();
  await expect.element(page.getByText('"appPath": "/opt/korvel"')).toBeVisible();
  await expect.element(page.getByRole("heading", { name: "Notification window" })).toBeInTheDocument();

  // Taken down first, so the queries below can't find headings of the desktop view.
  await desktop.unmount();
  setEnvOverride("DESKTOP_ENV", false);
  await open();
  // Waits until the browser view has rendered. The `query()` calls below look just once and would
  // also find nothing on an empty page.
  await expect.element(page.getByRole("heading", { name: "Web update" })).toBeInTheDocument();
  for (const name of ["Notification window", "Demo Call Banner", "Recording consent reminder"]) {
    expect(page.getByRole("heading", { name }).query()).toBeNull();
  }
  // The deep link form stays on the page in a browser, but locked.
  await expect.element(page.getByLabelText("Deep link")).toBeDisabled();
});

test("a card is opened for the chosen event with the chosen application, or for that alone", async () => {
  const event = { id: "standup", title: "Stand-up", provider: "google", start_at: "2027-01-04T09:00:00Z" };
  fakeService({ "GET /calendar/events": { data: [event], page_info: { has_next_page: false } } });
  const meetingApps = builtInMeetingApps("");
  const triggerProcess = meetingApps.find(({ display_name }) => display_name === "Zoom");
  await openView(<NotificationWindowTester meetingApps={meetingApps} />);

  // With neither an event nor an application there is no card to open.
  await expect.element(button("Open notification")).toBeDisabled();
  await choose("Select a calendar event", /Stand-up/);
  await choose("Select a trigger process", "Zoom");
  await button("Open notification").click();
  // Clearing the event leaves the application chosen, which turns the next card into the
  // microphone kind.
  await choose("Select a calendar event", "None");
  await button("Open notification").click();
  expect(desktopHost.heard("notification-window:open")).toEqual([
    { type: "incoming-calendar-event", calendarEvent: event, triggerProcess },
    { type: "microphone-became-active", triggerProcess },
  ]);
});

test("a toast without a title says what its kind says, and all toasts can be removed", async () => {
  await openView(<ToastTester />);
  await choose("Toast type", "error");
  // Spaces alone count as no title, so the toast falls back to the text of its type.
  await page.getByLabelText("Title").fill("  ");
  await button("Show toast").click();
  await page.getByLabelText("Title").fill("Own words");
  await button("Show toast").click();
  const toast = (text: string) => page.getByRole("dialog").filter({ hasText: text });
  await expect.element(toast("This is an error message")).toBeInTheDocument();
  await expect.element(toast("Own words")).toBeInTheDocument();
  await button("Dismiss all toasts").click();
  // Polled because the toasts need not be gone right after the click.
  await expect.poll(() => page.getByRole("dialog").elements()).toHaveLength(0);
});

test("an address counts once it is whole, everything else with each key", async () => {
  await openView(<EnvOverridesPanel />);
  // Read before the first change, to compare with after the reset.
  const { KORVEL_API_BASE_URL: address } = env;
  const field = page.getByLabelText("KORVEL_API_BASE_URL");
  await field.fill("https://other.exam");
  // Without Enter or leaving the field the text is still a draft, so the environment keeps its
  // value.
  expect(env.KORVEL_API_BASE_URL).toBe(address);
  await field.fill("https://other.example/api");
  await userEvent.keyboard("{Enter}");
  expect(env.KORVEL_API_BASE_URL).toBe("https://other.example/api");
  await field.fill("localhost:4600");
  await userEvent.keyboard("{Enter}");
  // A refused address stays in the field and is marked, and nothing is sent.
  await expect.element(field).toHaveAttribute("aria-invalid", "true");
  await field.fill("https://half");
  await userEvent.keyboard("{Escape}");
  // Escape gives up the draft and brings back the last applied address, not the default.
  await expect.element(field).toHaveValue("https://other.example/api");
  await page.getByLabelText("LOG_LEVEL").fill("warn");
  expect(env.LOG_LEVEL).toBe("warn");
  // Five fills led to two messages: the unfinished address, the refused one and the abandoned one
  // did not reach the host.
  expect(desktopHost.heard("dev:override-env")).toEqual([
    { key: "KORVEL_API_BASE_URL", value: "https://other.example/api" },
    { key: "LOG_LEVEL", value: "warn" },
  ]);

  await button("Reset All").click();
  await expect.element(field).toHaveValue(address);
  expect(desktopHost.heard("dev:reset-env-overrides")).toHaveLength(1);
  // The reset leaves nothing in storage either.
  expect(localStorage.getItem("envOverrides")).toBeNull();
});

test("what the build decides can't be overridden", async () => {
  await openView(<EnvOverridesPanel />);
  for (const name of ["ENV_NAME", "BASE_URL"]) {
    await expect.element(page.getByRole("textbox", { name, exact: true })).toBeDisabled();
  }
  for (const name of ["DESKTOP_ENV", "PROD"]) {
    await expect.element(page.getByRole("switch", { name, exact: true })).toBeDisabled();
  }
  // The four keys above are the whole set of locked ones, so locking another key means adding it
  // to this test.
  expect(button("Can not override").elements()).toHaveLength(4);
});

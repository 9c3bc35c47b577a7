/*
 * Tests the meeting settings in a browser against a test host. Each test opens the view, works its
 * controls and checks what is shown or what the host was sent. The answers given before each test
 * are the usual ones, and a test that needs others replaces them before it opens the view.
 */
import "@/client/testing/desktop-host";
import { getDefaultStore } from "jotai";
import { beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { featuresConfigAtom } from "@/client/core/features/features-store";
import { desktopHost } from "@/client/testing/desktop-host";
import { ana, openView } from "@/client/testing/open-view";
import { builtInMeetingApps } from "@/shared/meetings/meeting-apps";
import { MeetingRecordingSettings } from "./meeting-recording-settings";

beforeEach(() => {
  desktopHost.answer("get-meeting-detection-enabled", () => true);
  // Not among the built-in apps, so it is chosen without being offered.
  desktopHost.answer("get-meeting-detection-excluded-apps", () => ["Old Phone"]);
  desktopHost.answer("get-auto-stop-recordings-enabled", () => true);
  desktopHost.answer("get-auto-record-calendar-events-enabled", () => false);
  desktopHost.answer("get-auto-record-apps-allowlist", () => []);
  desktopHost.answer("get-menu-bar-meetings-enabled", () => true);
  desktopHost.answer("get-show-non-meeting-events", () => false);
});

async function open() {
  // The list of apps is put into the store once the view is open; the rest of the state and of the
  // config is kept.
  await openView(<MeetingRecordingSettings />, { user: ana });
  const store = getDefaultStore();
  const state = store.get(featuresConfigAtom);
  const config = { ...state.snapshot.config, microphone_activity_processes: builtInMeetingApps("") };
  store.set(featuresConfigAtom, { ...state, snapshot: { ...state.snapshot, config } });
}

const toggle = (name: string) => page.getByRole("switch", { name });
/** As the host has heard it last. */
const excluded = () => desktopHost.heard("set-meeting-detection-excluded-apps").at(-1)?.apps;
/**
 * Both app lists have a combobox, so the name of the row's group tells them apart.
 */
const apps = (name: string) => page.getByRole("group", { name }).getByRole("combobox");

test("an app is excluded beside those that were, also one that nobody knows any more", async () => {
  await open();
  await apps("Excluded apps").click();
  await expect.element(page.getByRole("option", { name: "Old Phone" })).not.toBeInTheDocument();
  await page.getByRole("option", { name: "Zoom" }).click();
  // The host hears the whole list each time, not only the app that was added.
  await expect.poll(excluded).toEqual(["Old Phone", "Zoom"]);
  await page.getByRole("button", { name: /Old Phone/ }).click();
  await expect.poll(excluded).toEqual(["Zoom"]);
});

test("a list can't be changed before the host has told it", async () => {
  // Takes the promise's resolver when the host is asked, so the test decides when the answer
  // comes.
  let answer = (_apps: string[]) => {};
  desktopHost.answer("get-auto-record-apps-allowlist", () => new Promise((resolve) => (answer = resolve)));
  desktopHost.answer("get-meeting-detection-excluded-apps", () => {
    throw new Error("The host is busy");
  });
  await open();
  // With detection on, a list that is disabled below waits for its own answer and isn't held back
  // by the switch.
  await expect.element(toggle("Auto detect meetings")).toBeChecked();
  await expect.element(apps("Auto-record apps")).toBeDisabled();
  answer(["Webex"]);
  await expect.element(apps("Auto-record apps")).toBeEnabled();
  await expect.element(page.getByText("Webex", { exact: true })).toBeVisible();
  // This question failed, so the list stays disabled: an edit would start from an empty list.
  await expect.element(apps("Excluded apps")).toBeDisabled();
});

test("without detection only the apps that are recorded anyway can be chosen", async () => {
  await open();
  await toggle("Auto detect meetings").click();
  await expect.element(toggle("Auto-record calendar events")).toBeDisabled();
  await expect.element(apps("Excluded apps")).toBeDisabled();
  // Recording by app doesn't depend on detection, so its list stays open.
  await expect.element(apps("Auto-record apps")).toBeEnabled();
  expect(desktopHost.heard("set-meeting-detection-enabled").at(-1)).toEqual({ enabled: false });
});

test("the switch of the menu bar follows the menu there, even while the host is asked", async () => {
  let answer = (_enabled: boolean) => {};
  desktopHost.answer("get-menu-bar-meetings-enabled", () => new Promise((resolve) => (answer = resolve)));
  await open();
  await expect.element(toggle("Auto detect meetings")).toBeChecked();
  await expect.element(toggle("Show next meeting in menu bar")).not.toBeInTheDocument();
  // This news comes while the first question is open and makes it outdated. The answer of true
  // that follows must be dropped, so the switch shows false.
  desktopHost.tell("menu-bar-meetings-changed", { enabled: false });
  answer(true);
  await expect.element(toggle("Show next meeting in menu bar")).not.toBeChecked();
  desktopHost.tell("menu-bar-meetings-changed", { enabled: true });
  await expect.element(toggle("Show next meeting in menu bar")).toBeChecked();
});

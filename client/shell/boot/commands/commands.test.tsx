import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MainWindowCommandHandler } from "./main-window-command-handler";

desktopHost.answer("get-access-token", () => "token");

async function openWindow(address: string) {
  const { address: shown, router } = await openView(<MainWindowCommandHandler />, { address });
  return { at: () => expect.poll(shown), router };
}

test("links and menus outside the page lead the window", async () => {
  const { at } = await openWindow("/home");
  desktopHost.tell("app-deeplink", { route: "/m/memo_1?chatId=chat_1#top" });
  await at().toBe("/m/memo_1?chatId=chat_1#top");
  desktopHost.tell("open-settings");
  await at().toBe("/settings/account/profile");
  desktopHost.tell("app-deeplink", { route: "/settings/org/members" });
  await at().toBe("/settings/org/members");
  // Somebody in the settings is there already.
  desktopHost.tell("open-settings");
  desktopHost.tell("open-dev-settings");
  await at().toBe("/debug");
  desktopHost.tell("open-dev-settings");
  await at().toBe("/");
});

test("a canvas is opened with what was asked for it, or made first", async () => {
  const { requests } = fakeService({ "POST /canvas/": { data: { id: "memo_2" } } });
  const { at, router } = await openWindow("/home");
  const pageOptions = () =>
    (router.state.location.state as { memoNavigationData?: object }).memoNavigationData;

  desktopHost.tell("navigate-to-canvas", { canvasId: "memo_1", chatId: null, focusChatInput: true });
  await at().toBe("/m/memo_1");
  expect(pageOptions()).toEqual({ memo_1: { focusChatInput: true } });

  desktopHost.tell("new-chat");
  await at().toBe("/m/memo_2");
  expect(await requests[0]?.json()).toMatchObject({ canvas_type: "chat", default_chat_mode: "read_write" });
  expect(pageOptions()).toEqual({ memo_2: { autoStartRecording: false, focusChatInput: true } });
});

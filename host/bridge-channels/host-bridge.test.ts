import { describe, expect, it, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import type { MemoryPage } from "@/host/platform/memory/memory-page";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { decodeMessage, encodeMessage, type HostToPage, type PageToHost } from "@/shared/bridge/wire";
import { HeldBytes } from "./held-bytes";
import { HostBridge } from "./host-bridge";

function openHost() {
  const platform = createMemoryPlatform();
  const { windows, network } = platform;
  const log = recordingLog();
  const open = () => {
    const window = windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
    window.page.load(windows.pageAddress("index.html"));
    return window;
  };
  const [main, popout, pill] = [open(), open(), open()];
  const bridge = new HostBridge(
    windows,
    { all: () => [main, popout], primary: () => main, showPrimary: async () => main.show() },
    log,
    new HeldBytes(platform),
  );
  return { bridge, main, popout, pill, log, network };
}

const say = (page: MemoryPage, message: PageToHost, from = {}) => page.say(encodeMessage(message), from);
const heard = (page: MemoryPage) => page.received.map((text) => decodeMessage(text));

describe("requests", () => {
  it("get the handler's answer, its failure, or word that nobody answers", async () => {
    const { bridge, main, pill } = openHost();
    bridge.handle("get-open-at-login", (_payload, sender) => sender.kind === "secondary");
    bridge.handle("capture-screenshot", () => {
      throw new Error("Window is destroyed or not initialized");
    });
    say(pill.page, { kind: "request", id: "1", channel: "get-open-at-login" });
    say(main.page, { kind: "request", id: "2", channel: "capture-screenshot" });
    say(main.page, { kind: "request", id: "3", channel: "get-accounts" });
    await vi.waitFor(() => expect(heard(main.page)).toHaveLength(2));
    expect(heard(pill.page)).toEqual([{ kind: "answer", id: "1", payload: true }]);
    expect(heard(main.page)).toEqual([
      { kind: "failure", id: "2", name: "Error", message: "Window is destroyed or not initialized" },
      { kind: "failure", id: "3", name: "Error", message: 'No handler for "get-accounts"' },
    ]);
  });

  it("leave large bytes where the page can fetch them, once", async () => {
    const { bridge, main, network } = openHost();
    const content = new Uint8Array(1_000_000).fill(7);
    bridge.handle("package-local-skill", () => ({ success: true, filename: "review.zip", content }));
    say(main.page, { kind: "request", id: "1", channel: "package-local-skill" });
    await vi.waitFor(() => expect(main.page.received).toHaveLength(1));
    const answer = decodeMessage<HostToPage & { kind: "answer" }>(main.page.received[0] ?? "");
    expect(answer.payload).toEqual({ success: true, filename: "review.zip" });
    const address = answer.held?.content ?? "";
    const fetched = await network.request(address);
    expect(Buffer.from(await fetched.arrayBuffer()).equals(content)).toBe(true);
    expect((await network.request(address)).status).toBe(404);
  });

  it.each([
    { who: "a frame inside the page", from: { isMainFrame: false } },
    { who: "a page elsewhere", from: { address: "http://korvel.localhost.example/index.html" } },
  ])("of $who reach nobody", ({ from }) => {
    const { bridge, main, log } = openHost();
    const handler = vi.fn();
    bridge.handle("get-access-token", handler);
    bridge.listen("sign-out", handler);
    say(main.page, { kind: "request", id: "1", channel: "get-access-token" }, from);
    say(main.page, { kind: "message", channel: "sign-out" }, from);
    expect(handler).not.toHaveBeenCalled();
    expect(log.lines).toHaveLength(2);
  });
});

describe("one-way messages", () => {
  it("reach every listener, even after one that fails", async () => {
    const { bridge, main, log } = openHost();
    const listener = vi.fn();
    bridge.listen("sign-out", async () => {
      throw new Error("broken");
    });
    const end = bridge.listen("sign-out", listener);
    say(main.page, { kind: "message", channel: "sign-out" });
    end();
    say(main.page, { kind: "message", channel: "sign-out" });
    expect(listener).toHaveBeenCalledTimes(1);
    await vi.waitFor(() => expect(log.lines[0]).toMatchObject({ message: 'Listener of "sign-out" failed' }));
  });
});

describe("what the host tells", () => {
  it("goes to the windows it is meant for, and to no closed one", async () => {
    const { bridge, main, popout, pill } = openHost();
    bridge.sendToAllAppWindows("sign-out");
    bridge.sendToPrimaryWindow("new-chat");
    bridge.sendToWindow(pill, "mic-activity", { isMicActive: true });
    popout.destroy();
    bridge.sendToAllAppWindows("force-upgrade");
    expect(main.isVisible()).toBe(false);
    await bridge.showPrimaryWindowAndSend("app-deeplink", { route: "/home" });
    expect(main.isVisible()).toBe(true);
    const channels = (page: MemoryPage) => heard(page).map((message) => (message as PageToHost).channel);
    expect(channels(main.page)).toEqual(["sign-out", "new-chat", "force-upgrade", "app-deeplink"]);
    expect(channels(popout.page)).toEqual(["sign-out"]);
    expect(channels(pill.page)).toEqual(["mic-activity"]);
  });

  it("waits for the page, for its tab bar, and again after a reload", () => {
    const { bridge, popout } = openHost();
    const boot = () => say(popout.page, { kind: "message", channel: "app-did-boot" });
    bridge.sendToWindowWhenReady(popout, "tab-window:reset-tabs");
    bridge.sendToWindowWhenReady(popout, "new-tab");
    expect(heard(popout.page)).toEqual([]);
    boot();
    expect(heard(popout.page)).toEqual([{ kind: "message", channel: "new-tab" }]);
    popout.page.reload();
    bridge.sendToWindowWhenReady(popout, "new-chat");
    expect(heard(popout.page)).toHaveLength(1);
    boot();
    expect(heard(popout.page)).toHaveLength(2);
  });
});

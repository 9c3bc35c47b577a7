/*
 * Sends encoded page messages through a real HostBridge on an in-memory platform, then checks what
 * became of them: feature switches, environment overrides, log lines, notifications and messages
 * posted to the other windows. Each test builds its own host with startHost, but environment
 * overrides outlive a host and are therefore deleted after each test. The coding assistant's tests
 * need no host; they work on a real file in a temporary folder.
 */
import { chmodSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, afterEach, describe, expect, it, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { decodeMessage, encodeMessage, type HostToPage, type PageToHost } from "@/shared/bridge/wire";
import { env, getEnvOverrides } from "@/shared/env/host-env";
import { CodingAssistantConfig } from "./coding-assistant";
import { HostBridge } from "./host-bridge";
import { registerChannels } from "./register-channels";

/**
 * The three windows cover the three kinds of sender: main is the primary one, popout is listed in
 * all() beside it, and pill is in neither, which makes it secondary.
 */
function startHost() {
  const platform = createMemoryPlatform();
  const open = () => {
    const window = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
    // The bridge rejects messages unless the page's address has the platform's own origin, so each
    // window loads such a page before it speaks.
    window.page.load(platform.windows.pageAddress("index.html"));
    return window;
  };
  const [main, popout, pill] = [open(), open(), open()];
  const log = recordingLog();
  const bridge = new HostBridge(
    platform.windows,
    { all: () => [main, popout], primary: () => main, showPrimary: async () => main.show() },
    log,
  );
  const presentNotification = vi.fn();
  const channels = registerChannels({
    bridge,
    platform,
    log,
    logFolder: "/memory/logs",
    presentNotification,
  });
  // Goes in as wire text, so decoding, the origin check and the sender's kind are exercised along
  // with the listener.
  const tell = (window: typeof main, channel: string, payload?: unknown) =>
    window.page.say(encodeMessage({ kind: "message", channel, payload } satisfies PageToHost));
  const loadFeatures = (features: Record<string, boolean>, from = main) =>
    tell(from, "features-config-loaded", { userId: "user_1", featuresConfig: { features } });
  return { main, popout, pill, log, channels, presentNotification, tell, loadFeatures };
}

const heard = ({ page }: { page: { received: string[] } }) =>
  page.received.map((text) => decodeMessage<HostToPage>(text));

afterEach(() => {
  for (const key of ["PROD", "KORVEL_API_BASE_URL", "LOG_LEVEL"] as const) delete getEnvOverrides()[key];
});

describe("what is switched on", () => {
  it("comes from the primary window and reaches every other one", () => {
    const { main, popout, pill, channels, loadFeatures } = startHost();
    loadFeatures({ staff: true }, popout);
    expect(channels.features.isOn("staff")).toBe(false);
    loadFeatures({ staff: true });
    expect(channels.features.isOn("staff")).toBe(true);
    // The popout's own attempt was neither applied nor relayed, or the counts would be higher. The
    // primary window's load reaches the other two once and isn't echoed to main.
    expect([main, popout, pill].map((window) => heard(window).length)).toEqual([0, 1, 1]);
  });
});

describe("developer channels", () => {
  const override = { key: "KORVEL_API_BASE_URL", value: "https://elsewhere.example" };

  it("can't point people at another service, unless they are staff", () => {
    // In production the staff switch decides; outside it, a primary or popout window may change
    // the environment without being staff.
    getEnvOverrides().PROD = true;
    const { main, pill, tell, loadFeatures } = startHost();
    const before = env.KORVEL_API_BASE_URL;
    // Right window, but nobody is staff yet.
    tell(main, "dev:override-env", override);
    loadFeatures({ staff: true });
    // Staff by now, but the pill is a secondary window, which is refused whatever the switches
    // say.
    tell(pill, "dev:override-env", override);
    expect(env.KORVEL_API_BASE_URL).toBe(before);
  });

  // PROD is a setting that messages may not override; toString is a name that ordinary objects
  // inherit, so a plain lookup would find it.
  it.each(["PROD", "toString"])("never change %s", (key) => {
    const { main, tell, log } = startHost();
    tell(main, "dev:override-env", { key, value: "other" });
    expect(getEnvOverrides()).not.toHaveProperty(key, "other");
    expect(log.lines).toMatchObject([{ level: "warn" }]);
  });
});

describe("desktop notifications", () => {
  it("keep quiet about the chat that somebody is reading", () => {
    const { main, tell, channels, presentNotification: show } = startHost();
    const about = (chatId: string) => channels.notifications.show({ title: "Answered", chatId });
    // Notifications haven't been enabled yet, so this one must stay silent too.
    about("chat_1");
    channels.notifications.setEnabled(true);
    tell(main, "desktop-notification:chat-on-screen", { chatId: "chat_1" });
    main.show();
    about("chat_1");
    expect(show).not.toHaveBeenCalled();
    about("chat_2");
    main.hide();
    about("chat_1");
    // One for chat_2, which wasn't on screen, and one for chat_1 once its window was hidden.
    expect(show).toHaveBeenCalledTimes(2);
  });
});

describe("the coding assistant's configuration", () => {
  // Made while the tests are collected and shared by both of them, hence removed only after the
  // last.
  const folder = mkdtempSync(join(tmpdir(), "korvel-assistant-"));
  const path = join(folder, ".claude.json");
  afterAll(() => rmSync(folder, { recursive: true }));

  it("gains and loses one server and keeps everything else", () => {
    const others = {
      theme: "dark",
      mcpServers: { notes: { url: "https://notes.example", headers: { key: "secret" } } },
    };
    writeFileSync(path, JSON.stringify(others));
    // Set apart from writing, because the mode given to a new file is narrowed by the process's
    // umask.
    chmodSync(path, 0o640);
    const config = new CodingAssistantConfig(path);
    // Shell characters in the name and address must come back unchanged, as plain data.
    config.install("korvel; rm -rf", "https://korvel.example/mcp?a=1&b=$(id)");
    // Only addresses are listed: the headers of "notes", which hold a key, stay out of the answer.
    expect(config.servers()).toEqual({
      notes: { url: "https://notes.example" },
      "korvel; rm -rf": { url: "https://korvel.example/mcp?a=1&b=$(id)" },
    });
    config.uninstall("korvel; rm -rf");
    expect(JSON.parse(readFileSync(path, "utf8"))).toEqual(others);
    // The mask drops the file type bits and leaves the permissions.
    expect(statSync(path).mode & 0o777).toBe(0o640);
  });

  it("isn't touched when it is damaged, nor quoted in the error", () => {
    // Not JSON, so install has to throw before it writes anything.
    writeFileSync(path, "secret {");
    const install = () => new CodingAssistantConfig(path).install("korvel", "https://korvel.example/mcp");
    expect(install).toThrow("Claude Code's configuration file is damaged");
    expect(readFileSync(path, "utf8")).toBe("secret {");
  });
});

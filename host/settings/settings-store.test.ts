import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { openSettingsStore } from "./settings-store";

let folder: string;
let file: string;
const log = recordingLog();

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "korvel-settings-"));
  file = join(folder, "settings.json");
  // The store's log is shared by all the tests, so its array is emptied in place.
  log.lines.length = 0;
});
afterEach(() => rmSync(folder, { recursive: true }));

/** Reversed text is no secret, but shows what was encrypted and what wasn't. */
const secrets = {
  isAvailable: () => true,
  // The text "abc" becomes "kabc" and is stored as "cbak". The leading k is what decrypt looks for
  // to tell its own output from foreign bytes.
  encrypt: (text: string) => Buffer.from([...`k${text}`].reverse().join("")),
  decrypt(bytes: Uint8Array) {
    const text = [...Buffer.from(bytes).toString()].reverse().join("");
    if (!text.startsWith("k")) throw new Error("Not encrypted here");
    return text.slice(1);
  },
};
const open = () => openSettingsStore({ file, secrets, log });

test("settings outlive the process, and absent ones read as their table says", () => {
  const bounds = { x: 1, y: 2, width: 800, height: 600 };
  open().setSetting("windowBounds", bounds);
  expect(open().getSetting("windowBounds")).toEqual(bounds);
  expect(open().getSetting("appTheme")).toBe("system");
  open().deleteSetting("windowBounds");
  expect(open().getSetting("windowBounds")).toBeUndefined();
});

test("a token is stored encrypted only and never reaches the log", () => {
  open().setEncryptedStoreValue("accountTokens", { user_1: "top-secret" });
  expect(open().getEncryptedStoreValue("accountTokens")).toEqual({ user_1: "top-secret" });
  expect(readFileSync(file, "utf8")).not.toContain("top-secret");
  // Covers the debug lines of both storing and reading, which may name the key but not the value.
  expect(JSON.stringify(log.lines)).not.toContain("top-secret");
});

test("a secret of another keychain counts as absent, a damaged file as empty", () => {
  // Written past the store, with bytes that encrypt didn't make. Decrypting throws, and the store
  // turns that into null and a log line.
  writeFileSync(file, JSON.stringify({ "encrypted:accessToken": "b3RoZXI=" }));
  expect(open().getEncryptedStoreValue("accessToken")).toBeNull();
  expect(log.lines.at(-1)).toMatchObject({
    level: "error",
    message: "Failed to decrypt store value, returning null",
    fields: { recommendation: "Value may be corrupted or encrypted with different key" },
  });
  // JSON that breaks off halfway. The store moves the file aside and starts empty, so the theme
  // reads as its initial value.
  writeFileSync(file, '{"appTheme": "da');
  expect(open().getSetting("appTheme")).toBe("system");
  expect(existsSync(`${file}.damaged`)).toBe(true);
});

test("what could not be written isn't remembered either", () => {
  // Opened while nothing exists at the path, which counts as an empty store. The next line puts a
  // plain file where a folder would have to be, so every later write fails.
  const store = openSettingsStore({ file: join(file, "below-a-file.json"), secrets, log });
  writeFileSync(file, "");
  expect(() => store.setSetting("appTheme", "dark")).toThrow();
  // The new value is written before it is kept in memory, so after a failed write the old one
  // still holds.
  expect(store.getSetting("appTheme")).toBe("system");
  expect(() => store.setEncryptedStoreValue("accessToken", "x")).toThrow();
  // Encryption worked and the write failed, and the logged flag lets a reader tell the two apart.
  expect(log.lines.at(-1)).toMatchObject({ level: "error", fields: { isEncryptionAvailable: true } });
});

/*
 * Runs the host as a child process in a throwaway folder and connects Playwright to its browser
 * through the DevTools port. The order matters: the tokens are written into the settings store
 * first, then the process starts with that folder as its user data, then the port is awaited. A
 * caller gets the connected browser and a `stop` that ends the process and deletes the folder.
 * Windows are found by polling the pages of that browser.
 */
import { spawn } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { type Browser, chromium, type Page } from "@playwright/test";
import { openSettingsStore } from "@/host/settings/settings-store";
import { keyFileSecrets } from "@/shared/secrets/key-file-secrets";
import { observableBrowser, portIn } from "./observable-browser";

interface DesktopClient {
  readonly browser: Browser;
  stop(): Promise<void>;
}

/** The desktop client without a screen, signed in as Ana. `settings` are further ones of its environment. */
export async function startDesktopClient(
  address: string,
  token: string,
  settings: Readonly<Record<string, string>> = {},
): Promise<DesktopClient> {
  const folder = mkdtempSync(join(tmpdir(), "korvel-bench-"));
  const userData = join(folder, "client");
  signIn(userData, token);
  // `settings` is spread last, so a caller's value replaces one of the same name, be it set here
  // or inherited.
  const client = spawn(process.execPath, ["--import", "tsx", "host/main.ts"], {
    stdio: "ignore",
    env: {
      ...process.env,
      KORVEL_CHROMIUM: observableBrowser(folder),
      KORVEL_ENV: "production",
      KORVEL_HEADLESS: "1",
      KORVEL_SERVICE_URL: address,
      KORVEL_USER_DATA: userData,
      ...settings,
    },
  });
  // Listened for right after the start. A listener added only in `stop` would miss an exit that
  // came earlier, and `stop` would wait for ever.
  const ended = new Promise((resolve) => client.once("exit", resolve));
  const port = await portIn(join(userData, "windows/DevToolsActivePort"));
  return {
    browser: await chromium.connectOverCDP(`http://127.0.0.1:${port}`),
    async stop() {
      client.kill("SIGTERM");
      // The folder goes only after the process has ended, as a running one could still write into
      // it.
      await ended;
      rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}

function signIn(userData: string, token: string): void {
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const secrets = keyFileSecrets(join(userData, "secrets-key"));
  const settings = openSettingsStore({ file: join(userData, "settings.json"), secrets, log });
  settings.setEncryptedStoreValue("accountTokens", { user_ana: token });
  settings.setEncryptedStoreValue("accessToken", token);
}

/** A window of the client that has its tabs by now. */
export async function nextWindow(browser: Browser, known: readonly Page[]): Promise<Page> {
  for (;;) {
    for (const page of browser.contexts().flatMap((context) => context.pages())) {
      if (known.includes(page) || !page.url().includes("/index.html")) continue;
      await page.locator("[data-tab-id]").first().waitFor();
      // What a page does at its start is done by then.
      await page.waitForLoadState("networkidle");
      return page;
    }
    await setTimeout(100);
  }
}

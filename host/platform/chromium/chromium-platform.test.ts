/*
 * Runs one platform with a real Chromium for all the tests here, from messages and navigation to
 * sound, dialogs, the instance lock and secrets. The hooks start and end it around a temporary
 * folder; most tests get a loaded page from openPage, act on the host's side and look at the
 * outcome with scripts run inside the page. Effects in the browser arrive later than the call that
 * caused them, so many expectations are polled with vi.waitFor. Because the platform is shared, a
 * test has to destroy its windows: one further down compares the whole list of open windows.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { writeWavFile } from "@/e2e/wav-file";
import { findChromium } from "@/tools/find-chromium.mjs";
import type { WindowOptions } from "../window";
import { type ChromiumPlatformOptions, startChromiumPlatform } from "./chromium-platform";

const folder = mkdtempSync(join(tmpdir(), "korvel-desktop-"));
/**
 * The platform calls this last when it ends. A real exit would end the test run with it.
 */
const exit = vi.fn();
const options: ChromiumPlatformOptions = {
  program: findChromium() ?? "chromium",
  headless: true,
  microphoneFile: join(folder, "words.wav"),
  isPackaged: false,
  userData: join(folder, "data"),
  applicationFolder: folder,
  serviceUrl: "http://127.0.0.1:9",
  pages: { folder },
  // Stands in for the client's bridge: hands the port to the page.
  bridgeScript: "globalThis.port = globalThis.korvelHostPort;",
  installVersion: () => {},
  exit,
};

let platform: Awaited<ReturnType<typeof startChromiumPlatform>>;

beforeAll(async () => {
  writeWavFile(join(folder, "words.wav"), ["korvel"]);
  writeFileSync(join(folder, "index.html"), "<title>Page</title><iframe srcdoc='<p>Frame</p>'></iframe>");
  platform = await startChromiumPlatform(options);
  // Starting the platform only opens its server; taking the lock is what starts the browser. The
  // sound file and the page are written before that, and without this step no page would load.
  expect(await platform.application.takeInstanceLock()).toBe(true);
}, 30_000);

afterAll(async () => {
  platform.application.quit();
  // Exit is called after the browser was given time to close. Its profile lies in the folder, so
  // removing that earlier could collide with files still in use.
  await vi.waitFor(() => expect(exit).toHaveBeenCalled(), 10_000);
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
});

async function openPage(given: Partial<WindowOptions> = {}) {
  const window = platform.windows.open({
    bounds: { width: 900, height: 700 },
    pageArguments: ["--name=first"],
    ...given,
  });
  const messages: string[] = [];
  window.page.on("message", ({ text }) => messages.push(text));
  // Both listeners are set before the load, so nothing is missed. The empty page that a window
  // opens with emits no did-load, so this resolves for the page asked for here.
  const loaded = new Promise((resolve) => window.page.on("did-load", () => resolve(undefined)));
  window.page.load(platform.windows.pageAddress("index.html", "/home"));
  await loaded;
  return { window, page: window.page, messages };
}

test("a page and the host talk in both directions, and frames in it can't", async () => {
  const { window, page, messages } = await openPage();
  expect(await page.run("port.arguments[0] + location.hash")).toBe("--name=first#/home");
  // Sent before the page has a receiver, so it must be kept until one is there. The quotes and the
  // line separator check that the text survives being written into a script as a literal.
  page.post('hello \u2028 "page"');
  await page.run("new Promise((done) => port.receive((text) => { port.post(text + '!'); done(); }))");
  await vi.waitFor(() => expect(messages).toEqual(['hello \u2028 "page"!']));
  // An archive, say.
  page.post("x".repeat(4_500_000));
  // One call carries at most 4,000,000 characters, so this text travels as 4,000,000 and then
  // 500,000, the second marked as the end. The receiver set above gets it as one text and adds
  // "!", which makes 4,500,001.
  await vi.waitFor(() => expect(messages[1]?.length).toBe(4_500_001), 20_000);
  // A srcdoc frame shares the page's origin, so the page can look into it. Two typeof results are
  // joined, hence the doubled word.
  expect(await page.run("typeof frames[0].korvelHostPort + typeof frames[0].port")).toBe(
    "undefinedundefined",
  );
  window.destroy();
}, 30_000);

test("the page of a frameless window fills it, whatever the browser draws around it", async () => {
  const { window, page } = await openPage({ frame: "none" });
  window.setBounds({ height: 120 });
  window.show();
  await vi.waitFor(async () => expect(await page.run("innerHeight")).toBe(120), 10_000);
  expect(window.bounds().height).toBe(120);
  window.destroy();
});

test("the host decides where a page goes and which windows open", async () => {
  const { window, page } = await openPage();
  const asked: string[] = [];
  page.on("will-navigate", (event) => {
    asked.push(event.address);
    // Without this the page would leave, and the check of its path at the end would fail.
    event.cancel();
  });
  page.on("open-window", ({ address }) => asked.push(`new ${address}`));
  await page.run("location.href = 'https://example.com/away'; 0");
  await vi.waitFor(() => expect(asked).toEqual(["https://example.com/away"]));
  // The closing 0 is what run brings back by value, in place of the window object that open may
  // return.
  await page.run("open('/other'); 0");
  const origin = platform.windows.pageOrigin;
  await vi.waitFor(() => expect(asked.at(-1)).toBe(`new ${origin}/other`));
  expect(await page.run("location.pathname")).toBe("/index.html");
  window.destroy();
});

test.each(["getUserMedia({ audio: true })", "getDisplayMedia({ audio: true, video: true })"])(
  "a page hears the given file by %s",
  async (call) => {
    const { window, page } = await openPage();
    // The analyser is assigned without a declaration, which makes it a global that the later
    // script can read.
    await page.run(`navigator.mediaDevices.${call}.then(async (stream) => {
    const context = new AudioContext();
    await context.resume();
    analyser = context.createAnalyser();
    context.createMediaStreamSource(stream).connect(analyser);
  })`);
    const loudest =
      "samples = new Float32Array(2048); analyser.getFloatTimeDomainData(samples); Math.max(...samples)";
    // Silence gives samples of 0, and speech has pauses, so the newest 2048 samples are read again
    // until one exceeds 0.1.
    await vi.waitFor(async () => expect(await page.run(loudest)).toBeGreaterThan(0.1), 10_000);
    window.destroy();
  },
  30_000,
);

test("the host hears that a page couldn't be loaded", async () => {
  const { window, page } = await openPage();
  const failures: unknown[] = [];
  page.on("load-failed", (failure) => failures.push(failure));
  // Nobody answers there.
  page.load("http://127.0.0.1:9/");
  await vi.waitFor(() => expect(failures).toHaveLength(1));
  // The code comes from a table of error names, such as -102 for a refused connection, or is -2
  // for a name that isn't in it. The description is the name without its "net::".
  expect(failures).toEqual([{ code: expect.any(Number), description: expect.stringContaining("ERR_") }]);
  await vi.waitFor(async () => expect(await page.run("document.URL")).toMatch(/^chrome-error:/));
  // The browser now shows an error page of its own, but the address stays the one that was tried,
  // so that a later load goes there again.
  expect(page.address()).toBe("http://127.0.0.1:9/");
  window.destroy();
}, 30_000);

test("a script and a picture get the bytes of the host's own scheme", async () => {
  const picture = "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>";
  // Registered before the window opens, because a page is given the list of schemes when it is
  // attached. Status 206 shows that the Range header got through, and X-Address that %2F stayed
  // encoded.
  platform.network.handleScheme("korvel-file", async (request) => {
    const status = request.headers.get("Range") ? 206 : 200;
    const headers = { "Content-Type": "image/svg+xml", "X-Address": request.url };
    return new Response(picture, { status, headers });
  });
  const { window, page } = await openPage();
  const fetched = await page.run(
    "fetch('korvel-file://file/a%2Fb', { headers: { Range: 'bytes=0-' } }).then(async (r) => [r.status, r.headers.get('X-Address'), await r.text()])",
  );
  expect(fetched).toEqual([206, "korvel-file://file/a%2Fb", picture]);
  const width =
    "const i = new Image(); i.src = 'korvel-file://file/c'; i.decode().then(() => i.naturalWidth)";
  expect(await page.run(width)).toBe(9);
  window.destroy();
});

test("a dialog answers the button that was pressed, and the page hears that it has the focus again", async () => {
  const { window, page } = await openPage();
  window.show();
  // Pages can't reach into a system dialog; a test holds on to its tree as it is made.
  await page.run(`events = [];
    onfocus = onblur = ({ type }) => void events.push(type);
    const attach = Element.prototype.attachShadow;
    Element.prototype.attachShadow = function (options) { return (dialog = attach.call(this, options)); };`);
  const box = { type: "question", message: "Sure?", buttons: ["No", "Yes"] } as const;
  const answer = platform.dialogs.showMessage(box, window);
  // Until the dialog has made its shadow tree, the script throws and is tried again. Button 1 is
  // "Yes", which gives the answer 1.
  await vi.waitFor(() => page.run("dialog.querySelectorAll('button')[1].click()"));
  expect(await answer).toBe(1);
  expect(await page.run("events.slice(-2).join()")).toBe("blur,focus");
  window.destroy();
});

test("closing a window cancels the dialogs in it", async () => {
  const { window } = await openPage();
  window.show();
  const box = { type: "question", message: "Sure?", buttons: ["Yes", "No"], cancelButton: 1 } as const;
  const first = platform.dialogs.showMessage(box, window);
  await vi.waitFor(async () => {
    expect(await window.page.run("document.querySelector('korvel-system-dialog') !== null")).toBe(true);
  });
  const second = platform.dialogs.showMessage(box, window);
  await vi.waitFor(async () => {
    expect(await window.page.run("document.querySelectorAll('korvel-system-dialog').length")).toBe(2);
  });
  window.destroy();
  // Neither dialog was answered, so both give their cancelButton, 1.
  expect(await Promise.all([first, second])).toEqual([1, 1]);
});

test("a dialog without a window stands in one of its own, and in no panel that lets clicks through", async () => {
  const panel = platform.windows.open({
    kind: "panel",
    bounds: { width: 400, height: 80 },
    pageArguments: [],
  });
  panel.showWithoutFocus();
  const answer = platform.dialogs.showMessage({ type: "info", message: "Signed out" });
  await vi.waitFor(async () => {
    // Finds the dialog's own window as the one that isn't the panel, which works only if earlier
    // tests left none open.
    const window = platform.windows.all().find((each) => each !== panel);
    expect(await window?.page.run("document.querySelector('korvel-system-dialog') !== null")).toBe(true);
    window?.close();
  });
  expect(await answer).toBe(0);
  expect(platform.windows.all()).toEqual([panel]);
  panel.destroy();
});

test("a second start is told to the first and opens nothing", async () => {
  const starts: string[][] = [];
  platform.application.on("second-instance", (start) => starts.push([...start.arguments]));
  // The same options mean the same user data, so this start meets the lock that the first one
  // holds. It gets false before any browser is started.
  const second = await startChromiumPlatform(options);
  expect(await second.application.takeInstanceLock()).toBe(false);
  // Both starts happen in this process, so the arguments passed on are its own.
  expect(starts).toEqual([process.argv]);
});

test("secrets come back only unchanged and only with this user's key", () => {
  const { secrets } = platform;
  const sealed = secrets.encrypt("token");
  // Latin-1 turns every byte into one character, so the plain text would show wherever it stood.
  expect(Buffer.from(sealed).toString("latin1")).not.toContain("token");
  expect(secrets.decrypt(sealed)).toBe("token");
  // Flips the lowest bit of the last byte and keeps the length, so decrypt has to notice the
  // content itself.
  const changed = Uint8Array.from(sealed, (byte, index) => (index === sealed.length - 1 ? byte ^ 1 : byte));
  expect(() => secrets.decrypt(changed)).toThrow();
});

/*
 * Checks what limits an app: the permissions on the data it writes to, and the frame it runs in.
 * In the first walk one person turns off new data on one app's page, and another finds the button
 * in a second app disabled after reloading it. The second walk runs code inside the app and tries
 * nested frames, a peer connection and a change of address. The app sits two frames deep, hence
 * the doubled `frameLocator`.
 */
import { expect, openAs, test } from "./world";

test("who owns an app's data decides what its users do there", async ({ browser, world }) => {
  const ben = await openAs(browser, world, "Ben Okafor", "/apps");
  await ben.getByRole("link", { name: "Open Launch helpers" }).click();
  const app = ben.frameLocator("iframe").frameLocator("iframe");
  await app.getByRole("button", { name: "Coffee" }).click();
  await expect(app.getByRole("button", { name: "Coffee You" })).toBeVisible();

  const ana = await openAs(browser, world, "Ana Ruiz", "/apps/app_launchcountdown");
  await ana.getByRole("button", { name: "Data store permissions" }).click();
  await ana.getByRole("switch", { name: "helpers accepts new data" }).click();
  await expect(ana.getByText("This app has changed.")).toBeVisible();

  await ben.evaluate(() => window.dispatchEvent(new Event("focus")));
  await ben.getByRole("button", { name: "Reload app" }).click();
  await expect(app.getByRole("button", { name: "Coffee You" })).toBeDisabled();
});

test("an app sends nothing of what it reads to anybody outside", async ({ browser, world }) => {
  const ben = await openAs(browser, world, "Ben Okafor", "/apps/app_launchhelpers");
  const app = ben.frameLocator("iframe").frameLocator("iframe");
  await expect(app.getByRole("button", { name: /Coffee/ })).toBeVisible();
  const ways = await app.locator("body").evaluate(async (body) => {
    const found: string[] = [];
    // A nested frame whose script runs posts to its parent, so its message would end up in
    // `found`.
    addEventListener("message", ({ data }) => found.push(data));
    const script = "<script>parent.postMessage('a frame that can call', '*')</script>";
    const frame = document.createElement("iframe");
    try {
      frame.srcdoc = script;
    } catch {
      // So it is meant to be.
    }
    const box = document.createElement("div");
    box.innerHTML = `<iframe srcdoc="${script}"></iframe><b>Drawn</b>`;
    // The listener has to be there before the box joins the document, as that is when its frame
    // starts to load.
    const loaded = new Promise((resolve) => box.querySelector("iframe")?.addEventListener("load", resolve));
    body.append(frame, box);
    await loaded;
    if ("RTCPeerConnection" in globalThis) found.push("a call");
    return { found, text: box.textContent };
  });
  // "Drawn" shows that the markup was still put in place, though no script in it ran.
  expect(ways).toEqual({ found: [], text: "Drawn" });

  // Going elsewhere would take it along.
  const isElsewhere = ben.waitForEvent("framenavigated");
  // The wait above is set up first, so that the event can't be missed. The refused navigation
  // still causes one, to the browser's own error page.
  await app.locator("body").evaluate((_, address) => location.assign(address), `${world.address}/?read=this`);
  expect((await isElsewhere).url()).toMatch(/^chrome-error:/);
});

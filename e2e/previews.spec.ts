/*
 * Covers files shown inside the workspace: an annotated slide that is sent along with a message,
 * and a stored HTML page that must not reach anything outside. The second test builds its own
 * listeners on the local machine, stores a page that tries several ways out, and expects silence.
 * A control call from an ordinary page shows that the listeners would have heard something.
 */
import { createSocket } from "node:dgram";
import { once } from "node:events";
import { createServer } from "node:net";
import { HARBOUR_TOURS } from "@/service/seeds/sample-files/sample-files";
import { expect, openAs, test } from "./world";

test("a comment on a slide goes along with the next message, with a picture of the spot", async ({
  browser,
  world,
}) => {
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${HARBOUR_TOURS}`);
  await ana.getByRole("tab", { name: /^Papers of the season/ }).click();
  await ana.getByRole("button", { name: /^The coming season\.pptx/ }).click();
  await ana.getByRole("button", { name: "Next slide" }).click();
  await expect(ana.getByText("2 of 20")).toBeVisible();
  await ana.getByRole("button", { name: "Annotate", exact: true }).click();

  const slide = ana.locator("[data-annotation-capture]");
  // The drag below runs from 40,30 to 200,90, counted from the slide's corner, which marks an area
  // 160 wide and 60 high.
  const { x, y } = (await slide.boundingBox()) ?? { x: 0, y: 0 };
  await ana.mouse.move(x + 40, y + 30);
  await ana.mouse.down();
  await ana.mouse.move(x + 200, y + 90);
  await ana.mouse.up();
  await ana.getByRole("textbox", { name: "Describe a change, or ask a question" }).fill("Larger, please");
  await ana.keyboard.press("Enter");
  await expect(ana.getByRole("button", { name: "Annotation 1" })).toBeVisible();

  // It can go as soon as the picture is stored.
  await ana.getByRole("button", { name: "Send" }).click();
  await expect(ana.getByRole("button", { name: "Annotation 1" })).toBeHidden();
  // As long as the answer grows, it moves the message away from the pointer, which closes the card.
  await expect(ana.getByText("this is all that I know to say")).toBeVisible();
  await expect(ana.getByRole("button", { name: "Interrupt", exact: true })).toBeHidden();
  await ana.getByRole("button", { name: "1 annotation" }).click();
  await expect(ana.getByText("Larger, please")).toBeVisible();
  await expect(ana.getByText("Slide 2", { exact: true })).toBeVisible();
});

test("a stored page tells nobody outside what is typed into it", async ({ browser, world }) => {
  // Gathers whatever arrives, by UDP or TCP, and has to be empty at the end.
  const reached: string[] = [];
  const calls = createSocket("udp4", () => reached.push("a call"));
  const allowedCalls = createSocket("udp4");
  for (const socket of [calls, allowedCalls]) socket.bind(0, "127.0.0.1");
  const server = createServer((socket) => {
    reached.push("a connection");
    socket.destroy();
  });
  server.listen(0, "127.0.0.1");
  // Port 0 lets the system choose a free port, which can be read only once each socket is
  // listening.
  await Promise.all([calls, allowedCalls, server].map((each) => once(each, "listening")));
  // Gives a block of script as text, for use in a page as well as in evaluate. The data channel
  // gives the offer something to negotiate, and setLocalDescription starts the search for a route,
  // which sends a UDP packet to the STUN address. Its quotes are single because it also stands in
  // a double-quoted srcdoc.
  const callOf = (socket: typeof calls) => `{
    const peer = new RTCPeerConnection({ iceServers: [{ urls: 'stun:127.0.0.1:${socket.address().port}' }] });
    peer.createDataChannel('typed');
    peer.createOffer().then((offer) => peer.setLocalDescription(offer));
  }`;
  const call = callOf(calls);
  const { port } = server.address() as { port: number };
  // Four ways out are tried: a frame with its own script, the same frame written in two halves, a
  // frame that loads from the TCP server, and a script in the page itself. The escaped slash keeps
  // the inner closing tag from ending the outer script.
  const page = `<!doctype html><p>Tides</p>
    <iframe srcdoc="<script>${call}</script>"></iframe>
    <script>
      document.write("<iframe src");
      document.write(\`doc="<script>${call}<\\/script>"></iframe>\`);
      document.body.append(Object.assign(document.createElement("iframe"), { src: "http://127.0.0.1:${port}/typed" }));
    </script>
    <script>${call}</script>`;

  const ana = await openAs(browser, world, "Ana Ruiz", "/");
  const ask = async (method: string, path: string, data?: object) =>
    (await (await ana.request.fetch(`${world.address}/api/files/${path}`, { method, data })).json()).data;
  const about = { filename: "page.html", content_type: "text/html", size: page.length, source: null };
  // The upload takes three steps in this order: start gives the address and the file's id, the
  // content goes to that address, and complete closes it. The size counts characters, which equals
  // bytes here because the page is plain ASCII.
  const { session_url, file } = await ask("POST", "upload/start", { ...about, is_listed: true });
  await ana.request.post(session_url, { data: page, headers: { "content-type": "text/html" } });
  await ask("POST", `upload/complete?file_id=${file.id}`);
  await ana.goto((await ask("GET", `${file.id}/html-preview-url`)).url);

  const frame = ana.frameLocator("iframe");
  await expect(frame.getByText("Tides")).toBeVisible();
  // One frame is in the markup, one is written and one is appended. Three of them prove that the
  // scripts ran, without which an empty list would mean nothing.
  await expect(frame.locator("iframe")).toHaveCount(3);
  // One from a page that may call arrives after those that it has tried.
  const isCalled = once(allowedCalls, "message");
  const other = await ana.context().newPage();
  await other.goto(world.address);
  await other.evaluate(callOf(allowedCalls));
  await isCalled;
  expect(reached).toEqual([]);
  for (const each of [calls, allowedCalls, server]) each.close();
});

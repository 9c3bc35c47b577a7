import { randomBytes } from "node:crypto";
import { html, raw } from "hono/html";
import { DATA_PROTOCOL_VERSION, READY_SOURCE, type ReadyMessage } from "@/shared/previews/app-data-messages";
import type { PreviewPage } from "./answer-preview";

const REFUSAL: ReadyMessage = { source: READY_SOURCE, version: DATA_PROTOCOL_VERSION, ok: false };

/**
 * Hands on what the window and the page say to each other. An app that loaded itself anew has lost its data for good, and
 * hears so. And where this page may show no scrollbars, as in a card, the page within shows none either: nothing tells
 * that but the width that is left beside one.
 */
const SCRIPT = `
const frame = document.querySelector("iframe");
let hasAskedForData = false;
addEventListener("message", ({ source, data, ports }) => {
  if (source === parent) frame.contentWindow.postMessage(data, "*");
  if (source !== frame.contentWindow) return;
  if (ports.length > 0 && hasAskedForData) ports[0].postMessage(${JSON.stringify(REFUSAL)});
  else parent.postMessage(data, "*", [...ports]);
  hasAskedForData ||= ports.length > 0;
});
const [page, box] = [document.documentElement, document.body];
page.style.overflowY = box.style.overflowY = "scroll";
if (box.offsetWidth > box.clientWidth && innerWidth === page.clientWidth) frame.scrolling = "no";
page.style.overflowY = box.style.overflowY = "";
`;

/**
 * The page around one that anybody may have written. A framed page may always go elsewhere by itself, and take with it
 * what it has read or was told: here it can't, for this page says where the frame within it may go.
 */
export function outerPage(title: string, page: string): PreviewPage {
  const scriptNonce = randomBytes(18).toString("base64");
  const body = html`<!doctype html>
<html lang="en">
<head>
<title>${title}</title>
<style>html, body { margin: 0; height: 100%; overflow: hidden } iframe { display: block; width: 100%; height: 100%; border: 0 }</style>
</head>
<body>
<iframe src="${page}" title="${title}" sandbox="allow-scripts"></iframe>
<script nonce="${scriptNonce}">${raw(SCRIPT)}</script>
</body>
</html>`;
  return {
    body: String(body),
    charset: "utf-8",
    policy: [`script-src 'nonce-${scriptNonce}'`, "style-src 'unsafe-inline'", `frame-src ${page}`],
  };
}

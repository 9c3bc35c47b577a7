import { randomBytes } from "node:crypto";
import { html, raw } from "hono/html";
import type { ServiceContext } from "../context";
import { readSignedToken, signedToken } from "../files/signatures";
import { type AppRecord, apps } from "../records/apps";
import { frameScript, type PreviewPage } from "./answer-preview";

const LIFETIME_MS = 3_600_000;

/**
 * Hands on the message by which the app asks for its data. And where this page may show no scrollbars, as in a card, the
 * app shows none either: nothing tells that but the width that is left beside one.
 */
const SHELL_SCRIPT = `
const frame = document.querySelector("iframe");
addEventListener("message", ({ source, data, ports }) => {
  if (source === frame.contentWindow) parent.postMessage(data, "*", [...ports]);
});
const [page, box] = [document.documentElement, document.body];
page.style.overflowY = box.style.overflowY = "scroll";
if (box.offsetWidth > box.clientWidth && innerWidth === page.clientWidth) frame.scrolling = "no";
page.style.overflowY = box.style.overflowY = "";
`;

/** An address at which the app runs for a while. The nonce is what its page shows when it asks for its data. */
export function newAppAddress(service: ServiceContext, app: AppRecord) {
  const bridge_nonce = randomBytes(18).toString("base64url");
  const token = signedToken(service, "app", `${app.id}:${bridge_nonce}`, LIFETIME_MS);
  return { url: `${service.contentAddress}/apps/${token}`, bridge_nonce };
}

/**
 * The page around an app's own. A framed page may always go elsewhere by itself, and take with it what it has read:
 * here it can't, for this page says where the frame within it may go.
 */
export function appShell(service: ServiceContext, token: string): PreviewPage | undefined {
  const { app } = readToken(service, token);
  if (!app) return undefined;
  const scriptNonce = randomBytes(18).toString("base64");
  const page = `${service.contentAddress}/apps/${token}/page`;
  const body = html`<!doctype html>
<html lang="en">
<head>
<title>${app.name}</title>
<style>html, body { margin: 0; height: 100%; overflow: hidden } iframe { display: block; width: 100%; height: 100%; border: 0 }</style>
</head>
<body>
<iframe src="${page}" title="${app.name}" sandbox="allow-scripts"></iframe>
<script nonce="${scriptNonce}">${raw(SHELL_SCRIPT)}</script>
</body>
</html>`;
  return {
    body: String(body),
    charset: "utf-8",
    policy: [`script-src 'nonce-${scriptNonce}'`, "style-src 'unsafe-inline'", `frame-src ${page}`],
  };
}

/** The app itself. It reaches its data, the pictures of people, and nothing else. */
export function appPage(service: ServiceContext, token: string): PreviewPage | undefined {
  const { app, nonce } = readToken(service, token);
  if (!app) return undefined;
  const script = frameScript(service, "app-data");
  const client = html`<!doctype html><script src="${script}" data-nonce="${nonce}"></script>`;
  return {
    body: `${client}${app.page.replace(/^\s*<!doctype[^>]*>/i, "")}`,
    charset: "utf-8",
    policy: [
      `script-src 'unsafe-inline' ${script}`,
      "style-src 'unsafe-inline'",
      `img-src data: blob: ${service.contentAddress}/files/`,
      "media-src data: blob:",
      "font-src data:",
    ],
  };
}

function readToken(service: ServiceContext, token: string) {
  const [id = "", nonce = ""] = readSignedToken(service, "app", token)?.split(":") ?? [];
  return { app: apps(service.store).get(id), nonce };
}

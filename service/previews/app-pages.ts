import { randomBytes } from "node:crypto";
import { html } from "hono/html";
import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { readSignedToken, signedToken } from "../files/signatures";
import { type AppRecord, apps } from "../records/apps";
import { frameScript, type PreviewPage, WITHOUT_CALLS } from "./answer-preview";
import { withoutFrameTexts } from "./frame-texts";
import { outerPage } from "./outer-page";

const LIFETIME_MS = HOUR_MS;

/** An address at which the app runs for a while. The nonce is what its page shows when it asks for its data. */
export function newAppAddress(service: ServiceContext, app: AppRecord) {
  const bridge_nonce = randomBytes(18).toString("base64url");
  const token = signedToken(service, "app", `${app.id}:${bridge_nonce}`, LIFETIME_MS);
  return { url: `${service.contentAddress}/apps/${token}`, bridge_nonce };
}

/** The page around an app's own. */
export function appShell(service: ServiceContext, token: string): PreviewPage | undefined {
  const { app } = readToken(service, token);
  return app && outerPage(app.name, `${service.contentAddress}/apps/${token}/page`);
}

/** The app itself. It reaches its data, the pictures of people, and nothing else. */
export function appPage(service: ServiceContext, token: string): PreviewPage | undefined {
  const { app, nonce } = readToken(service, token);
  if (!app) return undefined;
  const script = frameScript(service, "app-data");
  const client = html`<!doctype html><script src="${script}" data-nonce="${nonce}"></script>`;
  const page = app.page.replace(/^\s*<!doctype[^>]*>/i, "");
  return {
    body: `${client}${withoutFrameTexts(page)}`,
    charset: "utf-8",
    policy: [
      `script-src 'unsafe-inline' ${script}`,
      "style-src 'unsafe-inline'",
      `img-src data: blob: ${service.contentAddress}/files/`,
      "media-src data: blob:",
      "font-src data:",
      ...WITHOUT_CALLS,
    ],
  };
}

function readToken(service: ServiceContext, token: string) {
  const [id = "", nonce = ""] = readSignedToken(service, "app", token)?.split(":") ?? [];
  return { app: apps(service.store).get(id), nonce };
}

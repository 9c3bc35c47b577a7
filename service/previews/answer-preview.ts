import type { IncomingMessage, ServerResponse } from "node:http";
import type { ServiceContext } from "../context";
import { appPage, appShell } from "./app-pages";
import { documentPage, htmlFilePage, htmlFileShell } from "./file-pages";

/** A page for a preview frame, with all that it may load and run. */
export interface PreviewPage {
  readonly body: string | Uint8Array;
  /** Unknown of pages that name their own. */
  readonly charset?: "utf-8" | undefined;
  readonly policy: readonly string[];
}

/** Opened alone, such a page has no origin either: it never reads what others of the service hold. */
const CLOSED_OFF = ["sandbox allow-scripts", "default-src 'none'", "base-uri 'none'", "form-action 'none'"];

/** Of pages whose script begins with `withoutCalls`: it decides there what they may write into themselves. */
export const WITHOUT_CALLS = ["require-trusted-types-for 'script'", "trusted-types default"];

/** Answers the pages of stored files and of apps, at addresses that carry their own access. */
export async function answerPreview(
  service: ServiceContext,
  url: URL,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const [, room, token = "", part] = url.pathname.split("/");
  const page = await findPage();
  if (!page || request.method !== "GET") {
    response.writeHead(403).end("This address is no longer valid.");
    return;
  }
  response.writeHead(200, {
    "content-type": page.charset ? `text/html; charset=${page.charset}` : "text/html",
    "content-security-policy": [...CLOSED_OFF, ...page.policy].join("; "),
    "referrer-policy": "no-referrer",
    // Browsers look up and connect to an address before the policy refuses it: its name alone could tell something.
    "connection-allowlist": `(response-origin "${service.address}/framed/*")`,
    // Nothing tells outside servers what is looked at.
    "x-dns-prefetch-control": "off",
    "cache-control": "no-store",
  });
  response.end(page.body);

  function findPage(): PreviewPage | undefined | Promise<PreviewPage | undefined> {
    if (room === "apps") return part ? appPage(service, token) : appShell(service, token);
    if (part === "document") return documentPage(service, token);
    return part === "page" ? htmlFilePage(service, token) : htmlFileShell(service, token);
  }
}

/** The address of a script that the client brings along for framed pages. */
export function frameScript(
  { address }: ServiceContext,
  name: "annotated-page" | "document-page" | "app-data",
) {
  return `${address}/framed/${name}.js`;
}

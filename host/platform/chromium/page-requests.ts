import { type Cancellable, cancellable } from "../events";
import { matchesHost } from "../hosts";
import type { OutgoingRequest } from "../platform";
import type { PageNavigation } from "../window";
import type { Session } from "./debugging-pipe";
import type { ProtocolEvents } from "./protocol";

export interface HeaderRewrite {
  readonly hosts: readonly string[];
  readonly rewrite: (request: OutgoingRequest) => Headers;
}

export interface RequestRules {
  readonly schemes: ReadonlyMap<string, unknown>;
  /** Where addresses of those schemes are served; the encoded address follows. */
  readonly schemeAddress: string;
  readonly headerRewrites: readonly HeaderRewrite[];
}

/** Which requests of a page the browser holds until `answerRequest` decides. All others pass untouched. */
export function heldRequests(rules: RequestRules): { urlPattern: string; resourceType?: string }[] {
  const hosts = rules.headerRewrites.flatMap((each) => each.hosts);
  return [
    { urlPattern: "*", resourceType: "Document" },
    ...[...rules.schemes.keys()].map((scheme) => ({ urlPattern: `${scheme}://*` })),
    ...hosts.map((host) => ({ urlPattern: `*://${host.replace(/^\*\./, "*")}/*` })),
  ];
}

/** Serves the host's schemes, changes headers, and asks before the page itself goes elsewhere. */
export function answerRequest(
  session: Session,
  { requestId, request, resourceType, frameId }: ProtocolEvents["Fetch.requestPaused"],
  rules: RequestRules,
  /** Given only while the page may be leaving by itself: its main frame, and who decides. */
  leaving?: { frameId: string; ask(navigation: PageNavigation & Cancellable): void },
): void {
  const url = new URL(request.url);
  if (rules.schemes.has(url.protocol.slice(0, -1))) {
    const served = rules.schemeAddress + encodeURIComponent(request.url);
    session.tell("Fetch.continueRequest", { requestId, url: served });
    return;
  }
  if (leaving && resourceType === "Document" && frameId === leaving.frameId) {
    const decision = cancellable({ address: request.url, isMainFrame: true, isSameDocument: false });
    leaving.ask(decision);
    if (decision.cancelled) {
      session.tell("Fetch.failRequest", { requestId, errorReason: "Aborted" });
      return;
    }
  }
  const rewrites = rules.headerRewrites.filter(({ hosts }) =>
    hosts.some((host) => matchesHost(host, url.host)),
  );
  if (rewrites.length === 0) {
    session.tell("Fetch.continueRequest", { requestId });
    return;
  }
  const headers = rewrites.reduce(
    (current, { rewrite }) => rewrite({ address: request.url, headers: current }),
    new Headers(request.headers),
  );
  const list = [...headers].map(([name, value]) => ({ name, value }));
  session.tell("Fetch.continueRequest", { requestId, headers: list });
}

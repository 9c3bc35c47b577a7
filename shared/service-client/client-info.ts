/** The facts that this client tells the service about itself, in the order in which they stand in the header. */
export interface ClientInfo {
  readonly version: string;
  readonly platform: "desktop" | "web";
  readonly os: string;
  readonly os_version: string;
  readonly capabilities?: string;
  readonly session_id?: string;
}

/** Names the account that a browser's page shows. */
export const SHOWN_USER_HEADER = "Korvel-Shown-User";

export interface PageClient {
  readonly version: string;
  readonly userAgent: string;
  readonly sessionId: string;
}

/** The header by which a page describes itself with every request. */
export function buildClientInfoHeader({ version, userAgent, sessionId }: PageClient) {
  const { os, version: os_version } = systemOfUserAgent(userAgent);
  return clientInfoHeader({ version, platform: "web", os, os_version, session_id: sessionId });
}

export function clientInfoHeader(info: ClientInfo): { "Korvel-Client-Info": string } {
  const { version, platform, os, os_version, capabilities, session_id } = info;
  const entries = Object.entries({ version, platform, os, os_version, capabilities, session_id });
  const present = entries.filter(([, value]) => value !== undefined);
  return { "Korvel-Client-Info": present.map(([key, value]) => `${key}="${value}"`).join(", ") };
}

/** First match wins: phones name the desktop system that they descend from too. */
const SYSTEMS: readonly { marks: readonly string[]; os: string; version?: RegExp }[] = [
  { marks: ["Windows"], os: "windows", version: /Windows NT (\d+\.\d+)/ },
  { marks: ["Android"], os: "android", version: /Android (\d+(?:\.\d+)?)/ },
  { marks: ["iPhone", "iPad"], os: "ios", version: /OS (\d+[._]\d+(?:[._]\d+)?)/ },
  { marks: ["Mac"], os: "macos", version: /Mac OS X (\d+[._]\d+(?:[._]\d+)?)/ },
  { marks: ["Linux"], os: "linux" },
];

function systemOfUserAgent(userAgent: string): { os: string; version: string } {
  const system = SYSTEMS.find(({ marks }) => marks.some((mark) => userAgent.includes(mark)));
  const version = system?.version?.exec(userAgent)?.[1];
  return { os: system?.os ?? "unknown", version: version?.replaceAll("_", ".") ?? "unknown" };
}

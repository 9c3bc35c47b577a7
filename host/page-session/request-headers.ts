import type { Network } from "@/host/platform/platform";
import type { EnvRecord } from "@/shared/env/record";

/** Embedded players refuse pages that don't say where they are shown. */
const VIDEO_HOSTS = ["youtube.com", "*.youtube.com", "youtube-nocookie.com", "*.youtube-nocookie.com"];

/** Lets pages name themselves as this client to the service, and as the web app to embedded players. */
export function rewriteRequestHeaders(network: Network, env: Readonly<EnvRecord>): void {
  const services = [env.KORVEL_SERVER_BASE_URL, env.KORVEL_SERVER_WS_BASE_URL, env.KORVEL_API_BASE_URL];
  const serviceHosts = new Set(services.map((address) => new URL(address).host));
  setHeader(network, [...serviceHosts], "User-Agent", () => env.USER_AGENT);
  setHeader(network, VIDEO_HOSTS, "Referer", () => env.KORVEL_WEB_BASE_URL);
}

function setHeader(network: Network, hosts: string[], name: string, value: () => string): void {
  network.rewriteHeaders(hosts, ({ headers }) => {
    const changed = new Headers(headers);
    changed.set(name, value());
    return changed;
  });
}

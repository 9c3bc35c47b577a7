import type { ServiceContext } from "../context";

type Place = Pick<ServiceContext, "contentAddress">;

/** The outside services that come with this one answer on the second origin, as strangers would. */
export const SAMPLE_PATH = "/samples";

/** The MCP server of a sample service. */
export function sampleServerAddress({ contentAddress }: Place, key: string): string {
  return `${contentAddress}${SAMPLE_PATH}/mcp/${key}`;
}

/** Where people allow Korvel to use their account of a sample service. */
export function sampleOauthAddress({ contentAddress }: Place, key: string): string {
  return `${contentAddress}${SAMPLE_PATH}/oauth/${key}`;
}

export function isSampleAddress({ contentAddress }: Place, url: URL): boolean {
  return url.origin === contentAddress && /^(\/\.well-known\/[\w-]+)?\/samples\//.test(url.pathname);
}

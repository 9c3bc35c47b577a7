import type { ServiceContext } from "../context";

/** Where the outside services that come with this one answer: on the second origin, as strangers would. */
export const SAMPLE_PATH = "/samples";

/** The MCP server of a connector that people sign in to. */
export function sampleAddress({ contentAddress }: ServiceContext, connectorKey: string): string {
  return `${contentAddress}${SAMPLE_PATH}/mcp/${connectorKey}`;
}

import { appMcpServerUrl } from "@/client/things/connection/integration-utils";
import { env } from "@/shared/env/page-env";

/** What Korvel's MCP server is called in Claude Code. A development build stands beside the real one there. */
export const mcpServerName = env.PROD ? "korvel" : "korvel-dev";

export const addCommand = `claude mcp add --scope user --transport http ${mcpServerName} ${appMcpServerUrl}`;
export const configureCommand = "claude '/mcp'";

/** People give servers names of their own, which a shell must not take for something else. */
export function removeCommand(name: string): string {
  return `claude mcp remove ${/^[\w.-]+$/.test(name) ? name : `'${name.replaceAll("'", String.raw`'\''`)}'`}`;
}

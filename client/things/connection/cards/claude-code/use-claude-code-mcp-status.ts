import { useQuery } from "@tanstack/react-query";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { appMcpServerUrl } from "@/client/things/connection/integration-utils";

export interface ClaudeCodeMcpStatus {
  /** Under which name Claude Code on this computer has Korvel's server. */
  readonly installedName: string | undefined;
  readonly isConnected: boolean;
  readonly isLoading: boolean;
  readonly refresh: () => Promise<void>;
}

/** Whether Claude Code on this computer knows Korvel's MCP server. A configuration that can't be read has none. */
export function useClaudeCodeMcpStatus({ enabled = true } = {}): ClaudeCodeMcpStatus {
  const { data, isLoading, refetch } = useQuery({
    queryKey: ["claude-code-config"],
    queryFn: () => appBridge.invoke("read-claude-config"),
    enabled: enabled && isDesktopApp(),
  });
  const installedName = Object.entries(data ?? {}).find(([, { url }]) => url === appMcpServerUrl)?.[0];
  return {
    installedName,
    isConnected: installedName !== undefined,
    isLoading,
    refresh: async () => void (await refetch()),
  };
}

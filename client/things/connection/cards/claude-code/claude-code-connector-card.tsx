/*
 * Shows whether Korvel is set up in Claude Code and opens the dialog that fits: installing when it
 * isn't connected, uninstalling when it is. The status comes from the caller, and both dialogs ask
 * it to refresh after a successful change, which is what moves the mark on the card.
 */
import { useState } from "react";
import {
  ConnectorCard,
  ConnectorCardMark,
  CoverButton,
} from "@/client/things/connection/cards/connector-card";
import { appMcpServerUrl } from "@/client/things/connection/integration-utils";
import { ClaudeCodeInstallDialog } from "./claude-code-install-dialog";
import { mcpServerName } from "./claude-code-setup";
import { ClaudeCodeUninstallDialog } from "./claude-code-uninstall-dialog";
import { ClaudeLogo } from "./claude-logo";
import type { ClaudeCodeMcpStatus } from "./use-claude-code-mcp-status";

interface ClaudeCodeConnectorCardProps {
  readonly claudeCode: ClaudeCodeMcpStatus;
  readonly className?: string;
}

/** Gives Claude Code on this computer what the user knows in Korvel. */
export function ClaudeCodeConnectorCard({ claudeCode, className }: ClaudeCodeConnectorCardProps) {
  // One value for both dialogs, so they can't be open together. It is fixed at the click, so a
  // refresh that changes isConnected doesn't swap the dialog under the user.
  const [opened, setOpened] = useState<"install" | "uninstall" | null>(null);
  // The uninstall dialog needs a name even when no installed one is known.
  const { installedName = mcpServerName, isConnected, isLoading, refresh } = claudeCode;
  // Opening happens through the card alone, so a report of true is ignored.
  const close = (open: boolean) => !open && setOpened(null);
  return (
    <>
      <ConnectorCard
        cover={
          <CoverButton
            label="Claude Code"
            analyticsId="claude-code-card"
            onClick={() => setOpened(isConnected ? "uninstall" : "install")}
          />
        }
        logo={<ClaudeLogo aria-hidden className="size-7" />}
        title="Claude Code"
        subtitle="Add Korvel to Claude Code as an MCP server"
        className={className}
      >
        <ConnectorCardMark isLoading={isLoading} isConnected={isConnected} />
      </ConnectorCard>
      <ClaudeCodeInstallDialog
        open={opened === "install"}
        onOpenChange={close}
        mcpUrl={appMcpServerUrl}
        onInstallComplete={() => void refresh()}
      />
      <ClaudeCodeUninstallDialog
        open={opened === "uninstall"}
        onOpenChange={close}
        mcpName={installedName}
        onUninstallComplete={() => void refresh()}
      />
    </>
  );
}

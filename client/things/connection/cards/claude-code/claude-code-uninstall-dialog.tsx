import { useEffect, useEffectEvent, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { LogoMark } from "@/client/core/ui/logo-mark";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { removeCommand } from "./claude-code-setup";
import { ClaudeLogo } from "./claude-logo";
import { CommandSnippet } from "./command-snippet";
import { ConfigurationChangeControl } from "./configuration-change-control";
import { useConfigurationChange } from "./use-configuration-change";

/** Long enough to read that it worked. */
const CLOSING_DELAY_MS = 1500;

interface ClaudeCodeUninstallDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** What the server is called in Claude Code, which needn't be the name that we gave it. */
  readonly mcpName: string;
  readonly onUninstallComplete: () => void;
}

/** Takes Korvel's MCP server out of Claude Code again: by a command, or by a press in the desktop client. */
export function ClaudeCodeUninstallDialog({ open, onOpenChange, ...props }: ClaudeCodeUninstallDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        {/* Made anew for each opening. */}
        <Uninstall {...props} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  );
}

interface UninstallProps extends Pick<ClaudeCodeUninstallDialogProps, "mcpName" | "onUninstallComplete"> {
  readonly onClose: () => void;
}

function Uninstall({ mcpName, onUninstallComplete, onClose }: UninstallProps) {
  // Once it is removed, Claude Code has no name for it any more.
  const [name] = useState(mcpName);
  const removal = useConfigurationChange(
    () => appBridge.invoke("uninstall-claude-mcp", { mcpName: name }),
    "Failed to uninstall Claude MCP",
  );
  const isRemoved = removal.state.status === "success";
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isRemoved) return;
    const timer = setTimeout(() => close(), CLOSING_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isRemoved]);
  return (
    <>
      <DialogHeader>
        <DialogTitle className="flex flex-wrap items-center gap-1.5">
          Uninstall <LogoMark className="size-4" /> Korvel from <ClaudeLogo className="size-4" /> Claude Code
        </DialogTitle>
        <DialogDescription>Remove Korvel as an MCP server from Claude Code.</DialogDescription>
      </DialogHeader>
      <p className="text-sm">Run this command in your terminal:</p>
      <CommandSnippet code={removeCommand(name)} analyticsId="copy-claude-uninstall-command" />
      <ConfigurationChangeControl
        {...removal}
        variant="destructive"
        icon="IconTrashCan"
        labels={{ idle: "Uninstall it for me", running: "Uninstalling...", success: "Uninstalled" }}
        successMessage="Korvel MCP server removed from Claude Code!"
        analyticsId="claude-code-auto-uninstall"
        onDone={onUninstallComplete}
        className="flex-row-reverse flex-wrap-reverse"
      />
    </>
  );
}

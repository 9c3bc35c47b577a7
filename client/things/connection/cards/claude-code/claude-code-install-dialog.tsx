/*
 * Walks the user through two steps: adding the server, then authenticating in the terminal. The
 * first can be done by copying a command or by letting the desktop host do it, and both use the
 * same server name, so the second step names the right entry either way. The state of the
 * installation lives in the content below the dialog's frame, not in the frame itself.
 */
import type { ReactNode } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { LogoMark } from "@/client/core/ui/logo-mark";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { addCommand, configureCommand, mcpServerName } from "./claude-code-setup";
import { ClaudeLogo } from "./claude-logo";
import { CommandSnippet } from "./command-snippet";
import { ConfigurationChangeControl } from "./configuration-change-control";
import { SetupStepBadge } from "./setup-step-badge";
import { useConfigurationChange } from "./use-configuration-change";

interface ClaudeCodeInstallDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Goes to the desktop host only. The command shown for copying has appMcpServerUrl built in, so
   * the two routes agree only while the caller passes that same address.
   */
  readonly mcpUrl: string;
  /**
   * Called after the host reports success. Someone who runs the command by hand doesn't trigger
   * it.
   */
  readonly onInstallComplete: () => void;
}

/** Leads through adding Korvel's MCP server to Claude Code: by a command, or by a press in the desktop client. */
export function ClaudeCodeInstallDialog({ open, onOpenChange, ...props }: ClaudeCodeInstallDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-xl">
        {/* Made anew for each opening. */}
        <InstallSteps {...props} />
      </DialogContent>
    </Dialog>
  );
}

function InstallSteps({
  mcpUrl,
  onInstallComplete,
}: Pick<ClaudeCodeInstallDialogProps, "mcpUrl" | "onInstallComplete">) {
  // This one state feeds both the badge of the first step and the button with its message, so they
  // can't contradict each other.
  const installation = useConfigurationChange(
    () => appBridge.invoke("install-claude-mcp", { mcpUrl, mcpName: mcpServerName }),
    "Failed to install Claude MCP",
  );
  return (
    <>
      <DialogHeader>
        <DialogTitle className="flex flex-wrap items-center gap-1.5">
          Add <LogoMark className="size-4" /> Korvel to <ClaudeLogo className="size-4" /> Claude Code
        </DialogTitle>
        <DialogDescription>
          Add Korvel as an MCP server to use your workspace context in Claude Code:
        </DialogDescription>
      </DialogHeader>
      <Step step={1} completed={installation.state.status === "success"} title="Add the MCP server">
        <CommandSnippet code={addCommand} analyticsId="claude-code-add-command" />
        <ConfigurationChangeControl
          {...installation}
          variant="secondary"
          icon="IconSparkle"
          labels={{ idle: "Install it for me", running: "Installing...", success: "Installed" }}
          successMessage="Korvel MCP server added to Claude Code!"
          analyticsId="claude-code-auto-install"
          onDone={onInstallComplete}
        />
      </Step>
      <Step step={2} completed={false} title="Configure in Claude Code">
        <p className="text-secondary-foreground text-sm">
          Run this in your terminal, then select <strong>{mcpServerName}</strong> and choose{" "}
          <strong>authenticate</strong> to complete the setup.
        </p>
        <CommandSnippet code={configureCommand} analyticsId="claude-code-mcp-command" />
      </Step>
    </>
  );
}

interface StepProps {
  readonly step: number;
  /**
   * The first step follows the installation by the host. The second always passes false, because
   * authentication takes place in the terminal and nothing here learns of it.
   */
  readonly completed: boolean;
  readonly title: string;
  readonly children: ReactNode;
}

/**
 * Holds no state of its own: an unfinished step doesn't block the one after it, which suits users
 * who ran the first command by hand.
 */
function Step({ step, completed, title, children }: StepProps) {
  return (
    <section className="flex flex-col gap-2.5">
      <h3 className="flex items-center gap-2 font-medium text-sm">
        <SetupStepBadge step={step} completed={completed} />
        {title}
      </h3>
      {children}
    </section>
  );
}

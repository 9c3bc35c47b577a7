/*
 * Walks a person through two steps: adding the MCP server, then authenticating in Claude Code. The
 * command for step one is shown to everyone; in the desktop app a button also asks the app to
 * install the server over `appBridge`. `useConfigurationChange` tracks that call, and its state
 * drives the button, the status text and the badge of step one, while a success is passed up to
 * the caller.
 */
import type { ReactNode } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { Button } from "@/client/kit/buttons/button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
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
import { SetupStepBadge } from "./setup-step-badge";
import { useConfigurationChange } from "./use-configuration-change";

interface ClaudeCodeInstallDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Goes only into the desktop app's install call; the commands shown as text are imported
   * ready-made.
   */
  readonly mcpUrl: string;
  /**
   * Called after the desktop button succeeds, not when someone runs the command by hand, since
   * nothing here learns of that.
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

/**
 * The install state lives here, inside the dialog's content, so an earlier success or error goes
 * away with that content. Held in `ClaudeCodeInstallDialog`, it would still be there at the next
 * opening.
 */
function InstallSteps({
  mcpUrl,
  onInstallComplete,
}: Pick<ClaudeCodeInstallDialogProps, "mcpUrl" | "onInstallComplete">) {
  // `mcpName` is the same constant that step two tells people to select, so the name asked for and
  // the name shown agree.
  const { state, run } = useConfigurationChange(
    () => appBridge.invoke("install-claude-mcp", { mcpUrl, mcpName: mcpServerName }),
    "Failed to install Claude MCP",
  );
  // A success keeps the button disabled too, so the install can't be repeated within one opening;
  // after an error it can be pressed again.
  const isInstalled = state.status === "success";
  const isInstalling = state.status === "running";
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
      <Step step={1} completed={isInstalled} title="Add the MCP server">
        <CommandSnippet code={addCommand} analyticsId="claude-code-add-command" />
        {isDesktopApp() && (
          <div className="flex flex-wrap items-center gap-3">
            <Button
              variant="secondary"
              size="sm"
              disabled={isInstalling || isInstalled}
              analyticsId="claude-code-auto-install"
              onClick={async () => {
                // Only a truthy result of `run` is reported to the caller. An error stays in the
                // dialog, as the message beside the button.
                if (await run()) onInstallComplete();
              }}
            >
              {isInstalling ? (
                <>
                  <Spinner aria-label={undefined} /> Installing...
                </>
              ) : (
                <>
                  <Icon name={isInstalled ? "IconCheckmark2" : "IconSparkle"} />
                  {isInstalled ? "Installed" : "Install it for me"}
                </>
              )}
            </Button>
            <span role="status" className="text-sm">
              {isInstalled && <span className="text-success">Korvel MCP server added to Claude Code!</span>}
              {state.status === "error" && <span className="text-destructive">{state.message}</span>}
            </span>
          </div>
        )}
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
  readonly completed: boolean;
  readonly title: string;
  readonly children: ReactNode;
}

/**
 * Frames one numbered step. `completed` is up to the caller: step two gets a fixed `false`,
 * because the authentication takes place in the terminal and isn't observed here.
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

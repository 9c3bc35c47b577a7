import type { Connection, McpServer } from "@/api/types";
import { SetupDialog, type SetupDialogProps } from "@/client/connections/setup/setup-dialog";
import { CustomMcpServerForm } from "./form/custom-mcp-server-form";
import type { McpServerKind } from "./form/mcp-server-form";

interface CustomMcpServerDialogProps extends SetupDialogProps {
  readonly mode: "create" | "edit";
  /** The server to change, or what a listing knows of the one to add. */
  readonly preFilledData?: McpServer | undefined;
  readonly connection?: Connection | undefined;
  /** What the organization allows; without it servers at an address. */
  readonly allowedServerKinds?: readonly McpServerKind[] | undefined;
}

/** Adds an MCP server, or changes one. */
export function CustomMcpServerDialog({
  mode,
  preFilledData,
  connection,
  allowedServerKinds,
  ...props
}: CustomMcpServerDialogProps) {
  return (
    <SetupDialog {...props} triggerAnalyticsId="custom-mcp-dialog-trigger" className="max-w-xl">
      {(close) => (
        <CustomMcpServerForm
          mode={mode}
          server={preFilledData}
          connection={connection}
          allowedServerKinds={allowedServerKinds}
          onClose={close}
        />
      )}
    </SetupDialog>
  );
}

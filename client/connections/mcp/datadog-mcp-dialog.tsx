import type { Connection } from "@/api/types";
import { SetupDialog, type SetupDialogProps } from "@/client/connections/setup/setup-dialog";
import { DatadogForm } from "./datadog/datadog-form";

interface DatadogMcpDialogProps extends SetupDialogProps {
  readonly connection: Connection;
}

/** Connects Datadog: the server of a region, with the tools that are wanted of it. */
export function DatadogMcpDialog({ connection, ...props }: DatadogMcpDialogProps) {
  return (
    <SetupDialog
      {...props}
      triggerAnalyticsId="datadog-mcp-dialog-trigger"
      className="max-h-[95vh] max-w-2xl"
    >
      {(close) => <DatadogForm connection={connection} onClose={close} />}
    </SetupDialog>
  );
}

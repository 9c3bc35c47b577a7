import type { ReactNode } from "react";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";

/** What each setting gets from the automation's page. */
export interface AutomationSettingProps {
  readonly canvas: AutomationCanvas;
  readonly readOnly?: boolean;
  /** Why it can't be changed. */
  readonly readOnlyMessage?: string | undefined;
}

export const INSTALLED_AUTOMATION_MESSAGE =
  "Update the source automation and publish again to change this setting.";

interface AutomationSettingRowProps {
  readonly title: ReactNode;
  readonly description: ReactNode;
  /** The control. */
  readonly children: ReactNode;
  /** What needs the row's whole width, under its texts. */
  readonly below?: ReactNode;
}

/** One decision on how an automation runs, under a hairline. */
export function AutomationSettingRow({ title, description, children, below }: AutomationSettingRowProps) {
  return (
    <section className="flex min-w-0 flex-col gap-3 border-border border-t py-3">
      <div className="flex min-w-0 flex-wrap items-center justify-between gap-x-6 gap-y-2">
        <div className="flex min-w-0 flex-[1_1_16rem] flex-col gap-0.5">
          <h2 className="font-medium text-sm">{title}</h2>
          <p className="text-pretty text-secondary-foreground text-xs">{description}</p>
        </div>
        {/* The words of its quiet controls end where the hairline does. */}
        <div className="-mr-1.5 ml-auto flex min-w-0 max-w-full">{children}</div>
      </div>
      {below}
    </section>
  );
}

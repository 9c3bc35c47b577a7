import type { LlmModelOptions, UsageBreakdown } from "@/api/types";
import { Collapsible, CollapsiblePanel, CollapsibleTrigger } from "@/client/kit/basics/collapsible";
import { lateModule, useLateModule } from "@/client/kit/late-module";

interface UsageDetailsProps {
  readonly usage: UsageBreakdown;
  readonly options: LlmModelOptions;
}

const rows = lateModule(() => import("./usage-rows"));

/** Opens to a row for everything that the service lists. */
export function UsageDetails(props: UsageDetailsProps) {
  // Asked for before somebody opens the panel, so that it opens at its full height.
  const UsageRows = useLateModule(rows)?.UsageRows;
  return (
    <Collapsible>
      <CollapsibleTrigger className="text-xs">More details</CollapsibleTrigger>
      <CollapsiblePanel>{UsageRows && <UsageRows {...props} />}</CollapsiblePanel>
    </Collapsible>
  );
}

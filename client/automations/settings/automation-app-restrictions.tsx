/*
 * Shows an automation's app restrictions in a section that can be folded, and prepares what its
 * rows need. The effective policy is fetched here and used twice: for an installed automation its
 * agent policy feeds the editor, and the whole query goes on to the rows, which wait for it or
 * show its error. The editor made here holds the restrictions that the rows display and change.
 * While the section is folded, a badge sums up how many settings it holds.
 */
import { useState } from "react";
import { Badge } from "@/client/kit/basics/badge";
import {
  Collapsible,
  CollapsibleChevron,
  CollapsiblePanel,
  CollapsibleTrigger,
} from "@/client/kit/basics/collapsible";
import {
  useAutomationEffectivePolicy,
  useAutomationRestrictionsState,
} from "@/client/things/restriction/state/use-restrictions-state";
import { AutomationRestrictionRows } from "./automation-restriction-rows";
import { type AutomationSettingProps, INSTALLED_AUTOMATION_MESSAGE } from "./automation-setting";

/** What the assistant may do on its own in connected apps while it runs an automation. */
export function AutomationAppRestrictions({
  canvas,
  readOnly = false,
  readOnlyMessage = INSTALLED_AUTOMATION_MESSAGE,
}: AutomationSettingProps) {
  const [isOpen, setIsOpen] = useState(true);
  const effectivePolicy = useAutomationEffectivePolicy(canvas);
  // An automation counts as installed when it names the template canvas that it came from.
  const isInstalled = Boolean(canvas.source_template_canvas_id);
  // Stays undefined for two reasons: the automation isn't installed, or its policy hasn't arrived.
  // The rows tell these apart by waiting for the query when the automation is installed.
  const installedPolicy = isInstalled ? effectivePolicy.data?.data.agent_policy : undefined;
  const editor = useAutomationRestrictionsState(canvas, installedPolicy);
  const { systemOverrides } = editor.state;
  // Starts at 1 for the default access, then adds one for each app and one for each of its
  // resources. Two apps, one with no resource overrides and one with three, give 1 + 1 + 4 = 6.
  const count = systemOverrides.reduce((sum, system) => sum + 1 + system.resource_overrides.length, 1);

  // The rows get null as the reason when editing is allowed, and any text locks them, so the
  // message must not be passed on unless the section is read-only.
  return (
    <Collapsible
      open={isOpen}
      onOpenChange={setIsOpen}
      render={<section />}
      className="flex flex-col border-border border-t py-3"
    >
      <h2 className="flex font-medium text-sm">
        <CollapsibleTrigger
          size="xs"
          analyticsId="app-restrictions-toggle"
          analyticsCategory="agent-canvas"
          render={<button type="button" />}
          className="-mx-1 flex cursor-pointer items-center gap-1.5 rounded-sm px-1 focus-visible:outline-2 focus-visible:outline-primary"
        >
          App restrictions
          <CollapsibleChevron />
          {!isOpen && (
            <Badge variant="secondary" size="xs" className="tabular-nums">
              {count}
            </Badge>
          )}
        </CollapsibleTrigger>
      </h2>
      <CollapsiblePanel>
        <p className="pt-0.5 pb-3 text-pretty text-secondary-foreground text-xs">
          What Korvel can access and do on its own in this automation. It can always make proposals which you
          can manually accept.{" "}
          <strong className="font-medium text-foreground">Most specific setting wins.</strong>
        </p>
        <AutomationRestrictionRows
          canvas={canvas}
          editor={editor}
          effectivePolicy={effectivePolicy}
          lockedReason={readOnly ? readOnlyMessage : null}
        />
      </CollapsiblePanel>
    </Collapsible>
  );
}

/*
 * Chooses how a proposed action is compared with the present state and shows the result in a
 * dialog. Linear issues, canvas edits, automations and outside documents have views of their own;
 * other types go through `compareFields`. `ActionItemDiffDialog` loads this module late, renders
 * `ComparisonDialog` and reports types that `canCompare` rejects.
 */
import { DateTime } from "luxon";
import type { ReactNode } from "react";
import type { ActionItemAction } from "@/api/types";
import type { Clock } from "@/client/action-items/fields/chips/summary-texts";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Dialog } from "@/client/kit/overlays/dialog";
import { useEventTriggerSchema } from "@/client/things/automation/use-event-trigger-schema";
import { getActionText } from "@/shared/action-items/record/action-value";
import { CanvasEditDiffView } from "./canvas/canvas-edit-diff-view";
import { DiffDialogContent } from "./diff-dialog-content";
import { compareFields, hasComparedFields } from "./fields/compare-fields";
import { FieldDiffDialog } from "./fields/field-diff-dialog";
import { LinearIssueDiffView } from "./linear/linear-issue-diff-view";
import { SideBySideDiff } from "./texts/side-by-side-diff";

/** Where a document of an outside system has its name. */
const DOCUMENT_NAMES: Readonly<Record<string, readonly string[]>> = {
  mcp_apply_change: ["ref_label", "ref", "mcp_server_name"],
  google_workspace_apply_change: ["ref_label", "ref", "system_name"],
};

/**
 * Types that `comparisonOf` handles without `compareFields`. A new case of that sort belongs here
 * too, or its actions are reported as unknown although they are shown.
 */
const OWN_VIEWS = ["issue_update", "canvas_edit", ...Object.keys(DOCUMENT_NAMES)];

export function canCompare({ type }: ActionItemAction): boolean {
  return OWN_VIEWS.includes(type) || hasComparedFields(type);
}

interface ComparisonDialogProps {
  readonly action: ActionItemAction;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** Called once the dialog has faded. */
  readonly onClosed: () => void;
}

/** Shows what is there now and what a proposed change would make of it. */
export function ComparisonDialog({ action, open, onOpenChange, onClosed }: ComparisonDialogProps) {
  const use24h = useUses24HourClock();
  // Called as a function, not rendered as a component, so that a null result is visible here and
  // keeps the dialog shut. A `folder_upsert` without a folder to compare with ends that way.
  const content = comparisonOf(action, { use24h, now: DateTime.now() });
  return (
    <Dialog
      open={open && content !== null}
      onOpenChange={onOpenChange}
      onOpenChangeComplete={(isOpen) => !isOpen && onClosed()}
    >
      {content}
    </Dialog>
  );
}

function comparisonOf(action: ActionItemAction, clock: Clock): ReactNode {
  switch (action.type) {
    case "issue_update":
      return <LinearIssueDiffView action={action} />;
    case "canvas_edit":
      return <CanvasEditDiffView action={action} />;
    case "agent_upsert":
      return <AutomationDiffView action={action} clock={clock} />;
    case "mcp_apply_change":
    case "google_workspace_apply_change":
      return <TextChangeView action={action} />;
    default: {
      const comparison = compareFields(action, { clock });
      return comparison && <FieldDiffDialog {...comparison} />;
    }
  }
}

interface AutomationDiffViewProps {
  readonly action: ActionItemAction;
  readonly clock: Clock;
}

/**
 * A component of its own because of the hook: the trigger schema is asked for just when an
 * automation is shown. Until it arrives, the fields are compared without it.
 */
function AutomationDiffView({ action, clock }: AutomationDiffViewProps) {
  const eventTriggers = useEventTriggerSchema().data?.data;
  const comparison = compareFields(action, { clock, eventTriggers });
  return comparison && <FieldDiffDialog {...comparison} />;
}

function TextChangeView({ action }: { readonly action: ActionItemAction }) {
  // The first name that isn't empty wins: an empty `ref_label` and no `ref` lead to
  // `mcp_server_name`, such as "Helpdesk".
  const names = DOCUMENT_NAMES[action.type]?.map((key) => getActionText(action, key));
  return (
    <DiffDialogContent title={names?.find(Boolean) ?? "MCP document"} className="w-fit">
      <div className="overflow-x-auto">
        <SideBySideDiff
          before={getActionText(action, "diff_from")}
          after={getActionText(action, "diff_to")}
        />
      </div>
    </DiffDialogContent>
  );
}

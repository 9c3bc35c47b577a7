/*
 * Draws one line of a member's breakdown: a name, a run count, the credits and a bar. Which of
 * them are links depends on the ids that the item carries: the canvas id makes the name a link,
 * and the blueprint id both picks the page behind the name and makes the run count a link. An
 * automation that is running also gets a control to turn it off.
 */
import { countOf } from "@/client/core/format/words";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { runningAutomationOf, type UsageBreakdownItem } from "@/client/settings/usage/usage-data";
import { formatCredits } from "@/client/settings/usage/usage-formats";
import { PartBar } from "./part-bar";
import { TurnOffAutomationControl } from "./turn-off-automation-control";

interface BreakdownItemRowProps {
  readonly item: UsageBreakdownItem;
  readonly membersTotal: number;
  readonly color: string;
}

/** One automation, chat or coding run with its credits. */
export function BreakdownItemRow({ item, membersTotal, color }: BreakdownItemRowProps) {
  // Those who aren't admins still see the control, but can't use it.
  const isAdmin = useIsOrgAdmin();
  // Serves as both the condition and the id: where it is empty no control is drawn, otherwise it
  // names the canvas to turn off.
  const runningAutomation = runningAutomationOf(item);
  // The draft badge needs enabled to be exactly false, so an item without that field gets none.
  return (
    <li>
      {/* Where there is no room for both, the numbers go below the name. */}
      <div className="flex min-h-6 flex-wrap items-center gap-x-2">
        <span className="flex min-w-0 max-w-full items-center gap-2">
          <ItemName item={item} />
          {item.enabled === false && (
            <Badge variant="secondary" size="sm">
              Draft
            </Badge>
          )}
        </span>
        <span className="ml-auto flex items-center gap-2">
          <RunCount item={item} />
          <span className="whitespace-nowrap tabular-nums">{formatCredits(item.credits)}</span>
          {runningAutomation && (
            <TurnOffAutomationControl canvasId={runningAutomation} name={item.name} disabled={!isAdmin} />
          )}
        </span>
      </div>
      <PartBar credits={item.credits} membersTotal={membersTotal} color={color} className="mt-1 opacity-80" />
    </li>
  );
}

function ItemName({ item: { name, canvasId, blueprintId } }: Pick<BreakdownItemRowProps, "item">) {
  // Without a canvas there is no page to open, so the name stays plain text without a tooltip.
  if (!canvasId) return <span className="truncate text-secondary-foreground">{name}</span>;
  // Shared by both links, so that they look and are counted alike. The const assertion keeps the
  // values as literal types instead of widening them to string.
  const look = {
    variant: "base",
    size: "fitContent",
    className: "block min-w-0 shrink truncate text-sm hover:underline",
    analyticsId: "usage-open-breakdown-item",
    analyticsCategory: "usage",
  } as const;
  // The canvas id fills the address in both cases, as workflowId on one route and as canvasId on
  // the other; the blueprint id only decides between them.
  return (
    <Tooltip content={`Open ${name}`}>
      {blueprintId ? (
        <AppLink to="/a/$workflowId" params={{ workflowId: canvasId }} {...look}>
          {name}
        </AppLink>
      ) : (
        <AppLink to="/m/$canvasId" params={{ canvasId }} {...look}>
          {name}
        </AppLink>
      )}
    </Tooltip>
  );
}

function RunCount({ item: { name, runCount, blueprintId } }: Pick<BreakdownItemRowProps, "item">) {
  // Null means that there is no count to show. A count of 0 passes and is written out.
  if (runCount === null) return null;
  const text = countOf(runCount, "run");
  if (!blueprintId) return <span className="text-secondary-foreground">{text}</span>;
  // The runs are filtered by the blueprint id, not by the canvas id that the name links to.
  return (
    <Tooltip content={`View all runs of ${name}`}>
      <AppLink
        to="/agents/runs"
        search={{ workflow_id: [blueprintId], view: "all" }}
        variant="base"
        size="fitContent"
        className="text-secondary-foreground text-sm tabular-nums hover:underline"
        analyticsId="usage-open-agent-runs"
        analyticsCategory="usage"
      >
        {text}
      </AppLink>
    </Tooltip>
  );
}

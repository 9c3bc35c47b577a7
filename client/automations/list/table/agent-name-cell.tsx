/*
 * Draws the name cell as one link to the automation, holding its icon, its title and up to two
 * badges. The second badge comes from getRunAsLabel, which gives nothing for runs that work as
 * whoever starts them.
 */
import type { Canvas } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { getRunAsLabel } from "./agent-row";

interface AgentNameCellProps {
  readonly canvas: Canvas;
}

/** An automation by its name, with what is special about it. */
export function AgentNameCell({ canvas }: AgentNameCellProps) {
  // An empty title falls back too, not just a missing one.
  const title = canvas.title || "Untitled automation";
  const runAs = getRunAsLabel(canvas);
  // The Draft badge also appears if there is no definition at all. In a narrow column both the
  // title and the run-as badge are cut short, down to their minimum widths, so the badge repeats
  // its full text as a tooltip.
  return (
    <AppLink
      unstyled
      to="/agents/$agentId"
      params={{ agentId: canvas.id }}
      data-tab-title={title}
      analyticsId="workflow-item-title-link"
      analyticsCategory="workflow-item"
      className="flex h-9 min-w-0 items-center gap-1.5 font-medium focus-visible:-outline-offset-2"
    >
      <span className="flex shrink-0 text-icon-stroke">{getCanvasIcon(canvas, "sm").icon}</span>
      <span className="min-w-16 truncate">{title}</span>
      {!canvas.prompt_blueprint?.enabled && (
        <Badge variant="secondary" size="sm">
          Draft
        </Badge>
      )}
      {runAs && (
        <Badge
          variant="outline"
          size="sm"
          data-editor-tooltip={runAs}
          className="min-w-8 shrink justify-start"
        >
          <span className="truncate">{runAs}</span>
        </Badge>
      )}
    </AppLink>
  );
}

/*
 * Draws a tool as a button that unfolds its description. Title and badges are visible from the
 * start; the description and, where it differs from the title, the tool's real name follow on a
 * click.
 */
import { useState } from "react";
import type { McpTool } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { McpToolAnnotationBadges } from "./mcp-tool-annotation-badges";

/** One tool, which tells more of itself when it is pressed. */
export function McpToolRow({ tool }: { readonly tool: McpTool }) {
  // Belongs to this row, so several tools can be open at once.
  const [isExpanded, setIsExpanded] = useState(false);
  const { name, description, annotations } = tool;
  // Empty titles are skipped like missing ones. With an empty annotation title, a tool title
  // "Search logs" and the name "search_logs", the row reads "Search logs" and shows "search_logs"
  // once expanded.
  const title = annotations?.title || tool.title || name;
  // Without a description there is nothing to unfold: the button is disabled and carries no
  // aria-expanded. The arrow is then invisible but keeps its space, so titles stay aligned.
  return (
    <Button
      variant="ghost"
      size="fitContent"
      disabled={!description}
      aria-expanded={description ? isExpanded : undefined}
      onClick={() => setIsExpanded(!isExpanded)}
      analyticsId="mcp-tool-row-toggle"
      analyticsCategory="settings"
      className="w-full min-w-0 items-start justify-start whitespace-normal px-2 py-1.5 text-start font-normal text-sm active:scale-100 disabled:opacity-100"
    >
      <Icon
        name="IconChevronRight"
        size={12}
        className={cn(
          "mt-1 shrink-0 text-icon-stroke transition-transform",
          isExpanded && "rotate-90",
          !description && "invisible",
        )}
      />
      <span className="flex min-w-0 flex-1 flex-col gap-1">
        <span className="flex min-w-0 flex-wrap items-center gap-1.5">
          <span className="min-w-0 font-mono text-xs leading-5 wrap-anywhere">{title}</span>
          <McpToolAnnotationBadges annotations={annotations} />
        </span>
        {isExpanded && title !== name && (
          <span className="font-mono text-secondary-foreground text-xxs wrap-anywhere">{name}</span>
        )}
        {isExpanded && (
          <span className="whitespace-pre-line text-secondary-foreground wrap-anywhere">{description}</span>
        )}
      </span>
    </Button>
  );
}

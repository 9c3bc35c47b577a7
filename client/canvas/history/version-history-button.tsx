/*
 * Renders a small button that leads to a canvas's history, and nothing until a request has found
 * at least two versions. What a click does is left to the parent.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface VersionHistoryButtonProps {
  readonly canvasId: string;
  readonly onClick: () => void;
}

/** Opens the history of a canvas that has one. */
export function VersionHistoryButton({ canvasId, onClick }: VersionHistoryButtonProps) {
  // Two entries are enough to tell a single version from several, so no more are asked for.
  const { data } = useApiQuery("get", "/canvas/{canvas_id}/history", {
    params: { path: { canvas_id: canvasId }, query: { size: 2 } },
  });
  // One version alone has nothing earlier to compare with or go back to.
  if (!data || data.data.length < 2) return null;
  return (
    <Tooltip content="View the history of changes to this canvas.">
      <Button
        variant="ghost"
        size="iconXs"
        aria-label="History"
        className="text-icon-stroke"
        analyticsId="open-version-history"
        analyticsCategory="canvas-topbar"
        onClick={onClick}
      >
        <Icon name="IconHistory" />
      </Button>
    </Tooltip>
  );
}

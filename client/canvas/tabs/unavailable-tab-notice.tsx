/*
 * Draws an empty state with a title, an optional description and a button that calls onClose. It
 * decides nothing itself: PanelTabContent chooses the words for a removed attachment, a missing
 * transcript or an unavailable terminal.
 */
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";

interface UnavailableTabNoticeProps {
  readonly title: string;
  readonly description?: string;
  readonly onClose: () => void;
}

/** Stands in a tab that can't show its thing any more, or not here. */
export function UnavailableTabNotice({ title, description, onClose }: UnavailableTabNoticeProps) {
  return (
    <EmptyState icon="IconFileBend" title={title} description={description} className="h-full">
      <Button
        variant="secondary"
        size="xs"
        analyticsId="close-unavailable-canvas-panel-tab"
        analyticsCategory="canvas-panel-tabs"
        onClick={onClose}
      >
        Close tab
      </Button>
    </EmptyState>
  );
}

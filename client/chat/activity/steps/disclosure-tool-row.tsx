/*
 * Joins a toggle line to the card it opens. The caller owns the open state and changes it in
 * onToggle; this row only links the two by id and leaves the children unmounted while closed.
 */
import { type ReactNode, useId } from "react";
import { ToggleLine } from "./toggle-line";
import { WorkLabel } from "./work-label";

interface DisclosureToolRowProps {
  readonly label: string;
  readonly expanded: boolean;
  readonly onToggle: () => void;
  /**
   * Makes the label shimmer only while the row is also expanded; a closed row looks at rest even
   * when this is true.
   */
  readonly running: boolean;
  readonly analyticsId: string;
  readonly children: ReactNode;
}

/** A step that opens to a card. */
export function DisclosureToolRow({
  label,
  expanded,
  onToggle,
  running,
  analyticsId,
  children,
}: DisclosureToolRowProps) {
  const panelId = useId();
  return (
    <div className="min-w-0">
      <ToggleLine expanded={expanded} controls={panelId} onToggle={onToggle} analyticsId={analyticsId}>
        <WorkLabel isRunning={expanded && running}>{label}</WorkLabel>
      </ToggleLine>
      <div id={panelId} hidden={!expanded} className="mt-2 rounded-lg bg-card p-3 shadow-raised">
        {expanded && children}
      </div>
    </div>
  );
}

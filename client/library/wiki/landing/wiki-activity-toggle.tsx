/*
 * Draws one icon button and holds no state of its own. The parent owns isExpanded and changes it
 * in onToggle, while tooltip, icon, colour and aria-expanded follow from that prop. The accessible
 * label is the same in both states, so aria-expanded is what tells them apart for assistive
 * technology.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface WikiActivityToggleProps {
  readonly isExpanded: boolean;
  /** Marks the button while it hides something. */
  readonly hasActivity: boolean;
  readonly onToggle: () => void;
}

/** Shows and hides what happens in the wiki beside its pages. */
export function WikiActivityToggle({ isExpanded, hasActivity, onToggle }: WikiActivityToggleProps) {
  // The dot needs activity as well as a collapsed panel: hasActivity true with isExpanded false
  // draws it, and expanding takes it away again.
  return (
    <Tooltip content={isExpanded ? "Hide activity panel" : "Show activity panel"}>
      <Button
        variant="ghost"
        size="iconCompact"
        aria-label="Toggle activity panel"
        aria-expanded={isExpanded}
        analyticsId="wiki-landing-toggle-activity-pane"
        analyticsCategory="wiki"
        onClick={onToggle}
        className={cn("relative", isExpanded ? "bg-accent" : "text-icon-stroke")}
      >
        <Icon name={isExpanded ? "IconSidebarSimpleRightWide" : "IconSidebarHiddenRightWide"} />
        {hasActivity && !isExpanded && (
          <span
            data-slot="activity-dot"
            className="absolute top-1 right-1 size-1.5 rounded-full bg-primary ring-2 ring-background"
          />
        )}
      </Button>
    </Tooltip>
  );
}

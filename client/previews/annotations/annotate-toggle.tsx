/*
 * Shows a button for the annotation mode, whose state the caller holds and changes in onToggle.
 * While the mode is on the button is coloured and spells out its label, except in a narrow
 * container.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface AnnotateToggleProps {
  readonly isAnnotating: boolean;
  readonly onToggle: () => void;
}

/** Switches the annotation mode of a preview. Stands in its header. */
export function AnnotateToggle({ isAnnotating, onToggle }: AnnotateToggleProps) {
  // Also the button's accessible name, which stays when the visible text is hidden.
  const label = isAnnotating ? "Annotating" : "Annotate";
  return (
    <Tooltip content={label} side="bottom">
      <Button
        variant="ghost"
        size="xs"
        aria-label={label}
        analyticsId="toggle-file-annotation-mode"
        analyticsCategory="canvas-attachment-panel"
        onClick={onToggle}
        className={cn("min-w-6", isAnnotating && "bg-accent-strong text-link")}
      >
        <Icon name="IconAnnotation" size={16} />
        {isAnnotating && <span className="@max-[420px]:hidden">{label}</span>}
      </Button>
    </Tooltip>
  );
}

/*
 * Provides the frame, the dividers and the buttons that the editor's menus are built from. Callers
 * reach the three parts through the Toolbar object. Each part fills in its defaults and merges the
 * caller's className after its own classes.
 */
import { cn } from "@/client/kit/cn";
import { EditorButton, type EditorButtonProps } from "./editor-button";
import { EditorTooltip } from "./editor-tooltip";
import { Surface, type SurfaceProps } from "./surface";

/** A row or column of controls on a surface of its own. */
export const Toolbar = { Wrapper: ToolbarWrapper, Divider: ToolbarDivider, Button: ToolbarButton };

export interface ToolbarWrapperProps extends SurfaceProps {
  readonly shouldShowContent?: boolean;
  readonly isVertical?: boolean;
}

function ToolbarWrapper({
  shouldShowContent = true,
  isVertical = false,
  className,
  ...props
}: ToolbarWrapperProps) {
  // Without content the surface goes as well, so no empty box is left behind.
  if (!shouldShowContent) return null;
  // The props come after role and aria-orientation, so a caller can replace those. className is
  // merged instead, and so has to follow the spread.
  return (
    <Surface
      role="toolbar"
      aria-orientation={isVertical ? "vertical" : "horizontal"}
      {...props}
      className={cn("flex gap-0.5", isVertical ? "flex-col p-2" : "items-center p-1", className)}
    />
  );
}

export interface ToolbarDividerProps {
  /**
   * The direction of the line itself, not of the toolbar: a vertical toolbar is divided by
   * horizontal lines.
   */
  readonly horizontal?: boolean;
  readonly className?: string | undefined;
}

function ToolbarDivider({ horizontal = false, className }: ToolbarDividerProps) {
  return (
    <div
      aria-hidden
      className={cn(
        "shrink-0 bg-border",
        horizontal ? "my-1.5 h-px w-full min-w-6 first:mt-0 last:mb-0" : "mx-1 h-4 w-px first:ml-0 last:mr-0",
        className,
      )}
    />
  );
}

export interface ToolbarButtonProps extends EditorButtonProps {
  /**
   * Undefined turns the tooltip off. An empty string keeps it enabled but drops the shortcut and
   * the aria-label, so the button then needs a name from its content or from an aria-label of its
   * own.
   */
  readonly tooltip?: string | undefined;
  readonly tooltipShortcut?: readonly string[] | undefined;
}

function ToolbarButton({
  buttonSize = "icon",
  variant = "ghost",
  tooltip,
  tooltipShortcut,
  className,
  ...props
}: ToolbarButtonProps) {
  return (
    // An empty title shows nothing but keeps the button's place in the tree, and with it the menu that it opened.
    <EditorTooltip
      enabled={tooltip !== undefined}
      title={tooltip}
      shortcut={tooltip ? tooltipShortcut : undefined}
    >
      <EditorButton
        aria-label={tooltip || undefined}
        aria-pressed={props.active ?? undefined}
        {...props}
        variant={variant}
        buttonSize={buttonSize}
        className={cn("w-auto gap-1", className)}
      />
    </EditorTooltip>
  );
}

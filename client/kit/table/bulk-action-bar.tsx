/*
 * Shows a floating toolbar for the selected rows of a table. `BulkActionBar` decides from the
 * count whether it is there and finds its horizontal middle, `FloatingBar` places and animates it,
 * and `BarContent` fills it with the count, the actions and a button that clears the selection.
 * The selection itself belongs to the parent: the bar passes the rows to an action's handler and
 * reports a wish to clear them, but changes nothing itself.
 */
import { AnimatePresence, motion } from "motion/react";
import { type RefObject, useRef } from "react";
import { createPortal } from "react-dom";
import { Separator } from "@/client/kit/basics/separator";
import { Button } from "@/client/kit/buttons/button";
import type { ButtonVariant } from "@/client/kit/buttons/button-variants";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { useRoomBelowToasts } from "@/client/kit/feedback/use-room-below-toasts";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useElementCenterX } from "./use-element-center-x";

/**
 * With motion's default mass of 1, a stiffness of 500 would need a damping of about 45 to settle
 * without overshoot. At 30 the bar swings slightly past its place.
 */
const SPRING = { type: "spring", stiffness: 500, damping: 30 } as const;
/**
 * Serves as both start and end, so the bar rises 20px as it fades in and sinks the same way as it
 * leaves.
 */
const HIDDEN = { opacity: 0, y: 20 };
const SHOWN = { opacity: 1, y: 0 };

export interface BulkAction<Row> {
  /** Tells the action from its siblings too, so no two of a list share it. */
  readonly label: string;
  readonly icon?: IconName | undefined;
  /** For actions of the bar itself; those in its menu have none. */
  readonly tooltipLabel?: string | undefined;
  /**
   * In the bar it falls back to "ghost". In the menu it only decides between a dangerous and a
   * plain item.
   */
  readonly variant?: ButtonVariant | undefined;
  readonly disabled?: boolean | undefined;
  /**
   * Gets the bar's `selectedRows` as they are. The selection stays after the click, so a handler
   * that wants it gone has to clear it.
   */
  readonly onClick: (selectedRows: Row[]) => void;
}

export interface BulkActionBarProps<Row> {
  /**
   * Alone decides whether the bar shows, and is the number it displays. It is not compared with
   * `selectedRows`, so the parent has to keep the two in step.
   */
  readonly selectedCount: number;
  readonly actions: readonly BulkAction<Row>[];
  /** Under the bar's menu of more actions. */
  readonly secondaryActions?: readonly BulkAction<Row>[] | undefined;
  readonly selectedRows: Row[];
  readonly onClearSelection: () => void;
  /** The element over whose middle the bar stands; the window's without one. */
  readonly anchorRef?: RefObject<Element | null> | undefined;
  /** Lifts it over what else stands at the page's foot, such as "bottom-31". */
  readonly className?: string | undefined;
}

/** Floats at the window's foot while rows are selected, with what can be done to all of them. */
export function BulkActionBar<Row>({ anchorRef, ...props }: BulkActionBarProps<Row>) {
  const isShown = props.selectedCount > 0;
  const centerX = useElementCenterX(anchorRef, isShown);
  // `AnimatePresence` stays mounted while its child comes and goes, as otherwise the exit could
  // not play. The leaving bar keeps its last props, so it does not flash "0 selected". The portal
  // keeps a clipping or transformed ancestor from cutting off or shifting the fixed bar.
  return createPortal(
    <AnimatePresence>{isShown && <FloatingBar {...props} centerX={centerX} />}</AnimatePresence>,
    document.body,
  );
}

interface FloatingBarProps<Row> extends Omit<BulkActionBarProps<Row>, "anchorRef"> {
  /**
   * Undefined when no middle is known; the bar then stands at 50% of the window.
   */
  readonly centerX: number | undefined;
}

/**
 * Apart from `BulkActionBar` so that its ref and the room it claims below the toasts last just as
 * long as the bar is mounted, the exit animation included.
 */
function FloatingBar<Row>({ centerX, className, ...props }: FloatingBarProps<Row>) {
  const bar = useRef<HTMLDivElement>(null);
  // What was done to the selection is told while the bar is still there.
  useRoomBelowToasts(bar);
  // `left` puts the bar's left edge on the middle and `x` draws it back by half its width: with a
  // middle of 600 and a width of 400 it spans 400 to 800. `x` is given to motion, which combines
  // it with the animated `y` in one transform.
  return (
    <motion.div
      ref={bar}
      role="toolbar"
      aria-label="Actions on the selection"
      data-slot="bulk-action-bar"
      className={cn(
        "fixed bottom-6 z-50 flex w-max max-w-[calc(100vw-1rem)] flex-wrap items-center justify-center gap-1",
        "rounded-lg bg-popover p-1.5 text-foreground shadow-popover",
        className,
      )}
      style={{ left: centerX ?? "50%", x: "-50%" }}
      initial={HIDDEN}
      animate={SHOWN}
      exit={HIDDEN}
      transition={SPRING}
    >
      <BarContent {...props} />
    </motion.div>
  );
}

function BarContent<Row>({
  selectedCount,
  actions,
  secondaryActions = [],
  selectedRows,
  onClearSelection,
}: BulkActionBarProps<Row>) {
  // The count is a `status`, so screen readers hear it change without losing their place. Each
  // button sits in a `span` because a disabled button may get no pointer events, and the tooltip
  // needs an element that does.
  return (
    <>
      <span role="status" className="whitespace-nowrap px-1.5 font-medium text-xs tabular-nums">
        {selectedCount} selected
      </span>
      <Divider />
      {actions.map((action) => (
        <Tooltip key={action.label} content={action.tooltipLabel} side="top">
          <span className="inline-flex">
            <Button
              variant={action.variant ?? "ghost"}
              size="xs"
              disabled={action.disabled}
              onClick={() => action.onClick(selectedRows)}
              analyticsId={null}
            >
              {action.icon && <Icon name={action.icon} />}
              {action.label}
            </Button>
          </span>
        </Tooltip>
      ))}
      {secondaryActions.length > 0 && (
        <>
          <Divider />
          <MoreActions actions={secondaryActions} selectedRows={selectedRows} />
        </>
      )}
      <Divider />
      <IconButton
        label="Clear selection"
        side="top"
        size="iconXs"
        onClick={onClearSelection}
        analyticsId={null}
      >
        <Icon name="IconCrossSmall" />
      </IconButton>
    </>
  );
}

interface MoreActionsProps<Row> {
  readonly actions: readonly BulkAction<Row>[];
  readonly selectedRows: Row[];
}

/**
 * Offers the secondary actions in a menu that opens upwards, since the bar stands at the window's
 * foot. Any variant whose name starts with "destructive" becomes "danger"; all others, and none at
 * all, become "default".
 */
function MoreActions<Row>({ actions, selectedRows }: MoreActionsProps<Row>) {
  return (
    <DropdownMenu>
      <Tooltip content="More actions">
        <DropdownMenuTrigger variant="ghost" size="iconXs" aria-label="More actions" analyticsId={null}>
          <Icon name="IconDotGrid1x3Horizontal" />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent side="top" align="center">
        {actions.map((action) => (
          <DropdownMenuItem
            key={action.label}
            variant={action.variant?.startsWith("destructive") ? "danger" : "default"}
            disabled={action.disabled}
            onClick={() => action.onClick(selectedRows)}
            analyticsId={null}
          >
            {action.icon && <Icon name={action.icon} />}
            {action.label}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

function Divider() {
  return <Separator orientation="vertical" className="mx-0.5 h-4" />;
}

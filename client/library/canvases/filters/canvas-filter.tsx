import { type ReactNode, useState } from "react";
import { FilterPopover } from "@/client/kit/filters/filter-popover";
import { type CanvasFilterKind, canvasFilterKinds } from "./canvas-filter-kinds";

/** What every filter of the list of canvases can be told. Its value stands in the address. */
export interface CanvasFilterProps {
  /** Without it the filter opens and closes by itself. */
  readonly open?: boolean | undefined;
  readonly onOpenChange?: ((open: boolean) => void) | undefined;
  /** Leaves the filter out while it neither narrows the list nor is open. */
  readonly hideWhenInactive?: boolean;
}

interface CanvasFilterPopoverProps extends CanvasFilterProps {
  readonly kind: CanvasFilterKind;
  readonly isActive: boolean;
  /** What the chip says the list is narrowed to. */
  readonly value: string | undefined;
  readonly onClear: () => void;
  readonly className?: string;
  /** The choices, drawn while the filter is open. */
  readonly children: (close: () => void) => ReactNode;
}

/** Begins the analytics ids of a filter's parts: "canvases-shared-with-filter". */
export function canvasFilterId(kind: CanvasFilterKind): string {
  return `canvases-${kind.replace("_", "-")}-filter`;
}

/** A filter's chip with its choices. */
export function CanvasFilterPopover({
  kind,
  isActive,
  value,
  onClear,
  open,
  onOpenChange,
  hideWhenInactive = false,
  className,
  children,
}: CanvasFilterPopoverProps) {
  const [isOpenByItself, setIsOpenByItself] = useState(false);
  const isOpen = open ?? isOpenByItself;
  const setIsOpen = (next: boolean) => {
    setIsOpenByItself(next);
    onOpenChange?.(next);
  };
  if (hideWhenInactive && !isActive && !isOpen) return null;

  const label = canvasFilterKinds.find(({ key }) => key === kind)?.label ?? "";
  return (
    <FilterPopover
      analyticsId={canvasFilterId(kind)}
      analyticsCategory="canvases"
      open={isOpen}
      onOpenChange={setIsOpen}
      className={className}
      chip={{
        label,
        prefix: `${label}:`,
        value,
        active: hideWhenInactive ? false : isActive,
        truncateValue: true,
        clearLabel: `Clear ${label.toLowerCase()} filter`,
        onClear: isActive ? onClear : undefined,
      }}
    >
      {isOpen && children(() => setIsOpen(false))}
    </FilterPopover>
  );
}

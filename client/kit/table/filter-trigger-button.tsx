import type { SyntheticEvent } from "react";
import { Separator } from "@/client/kit/basics/separator";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

export interface FilterTriggerButtonProps extends Omit<ButtonProps, "prefix" | "value" | "children"> {
  /** The filter's name before its value, such as "Status:". */
  prefix?: string | undefined;
  value?: string | undefined;
  /** Shown while there is no value. */
  label?: string | undefined;
  /** Highlights the chip; unless told otherwise it is highlighted while it has a value. */
  active?: boolean | undefined;
  truncateValue?: boolean;
  /** Adds a cross that clears the filter without opening its choices. */
  onClear?: (() => void) | undefined;
  clearLabel?: string;
}

/** A chip that names a filter and its value; the trigger of the menu or popover that holds the choices. */
export function FilterTriggerButton({
  prefix,
  value,
  label,
  active = Boolean(value),
  truncateValue = false,
  onClear,
  clearLabel = "Clear filter",
  className,
  ...props
}: FilterTriggerButtonProps) {
  const text = [value && prefix, value || label].filter(Boolean).join(" ");
  return (
    <Button
      variant="secondary"
      size="compact"
      // The cross has a name of its own, which isn't part of the chip's.
      aria-label={onClear && text}
      {...props}
      className={cn("gap-1 px-2 text-xs", active && "bg-accent-strong", className)}
    >
      {prefix && value && <span className="font-normal text-secondary-foreground">{prefix}</span>}
      {value ? <span className={cn(truncateValue && "max-w-28 truncate")}>{value}</span> : label}
      <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />
      {onClear && (
        <>
          <Separator orientation="vertical" className="mx-0.5 h-3 border-border-strong" />
          <ClearControl label={clearLabel} onClear={onClear} />
        </>
      )}
    </Button>
  );
}

function ClearControl({ label, onClear }: { label: string; onClear: () => void }) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button can't stand inside the chip, which is one.
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard opens the choices and unpicks the value there.
    <span
      role="button"
      tabIndex={-1}
      aria-label={label}
      className="-mr-0.5 flex size-4 items-center justify-center rounded-sm text-icon-stroke hover:bg-accent-strong hover:text-foreground"
      // Menus open as soon as their trigger is pressed, popovers on the click.
      onPointerDown={keepFromChip}
      onMouseDown={keepFromChip}
      onClick={(event) => {
        keepFromChip(event);
        onClear();
      }}
    >
      <Icon name="IconCrossLarge" size={10} />
    </span>
  );
}

function keepFromChip(event: SyntheticEvent): void {
  event.preventDefault();
  event.stopPropagation();
}

import type { ComponentProps, ReactNode } from "react";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

export interface FilterTabItem<Value extends string = string> {
  readonly value: Value;
  readonly label: ReactNode;
  readonly icon?: ReactNode;
  readonly disabled?: boolean;
  readonly analyticsId?: string;
  readonly "aria-label"?: string;
}

export interface FilterTabsProps<Value extends string> extends Omit<ComponentProps<"div">, "children"> {
  items: readonly FilterTabItem<Value>[];
  value: Value | undefined;
  onValueChange: (value: Value) => void;
  /** A tab without an id of its own reports as this, a hyphen and its value. */
  analyticsIdPrefix: string;
  /** Cuts labels that don't fit, instead of widening the row. */
  truncate?: boolean;
}

/** A row of filters of which one is active. Draws a `div`. */
export function FilterTabs<Value extends string>({
  items,
  value,
  onValueChange,
  analyticsIdPrefix,
  truncate = false,
  className,
  ...props
}: FilterTabsProps<Value>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look and role.
    <div role="group" {...props} className={cn("flex w-fit max-w-full items-center gap-1", className)}>
      {items.map((item) => (
        <FilterTab
          key={item.value}
          label={item.label}
          icon={item.icon}
          disabled={item.disabled}
          aria-label={item["aria-label"]}
          isActive={item.value === value}
          truncate={truncate}
          onClick={() => {
            if (item.value !== value) onValueChange(item.value);
          }}
          analyticsId={item.analyticsId ?? `${analyticsIdPrefix}-${item.value}`}
        />
      ))}
    </div>
  );
}

export interface FilterTabProps extends Omit<ButtonProps, "children"> {
  label: ReactNode;
  isActive: boolean;
  icon?: ReactNode;
  truncate?: boolean;
  labelClassName?: string | undefined;
}

/** One filter of a row, pressed while it is active. */
export function FilterTab({
  label,
  isActive,
  icon,
  truncate = false,
  labelClassName,
  className,
  ...props
}: FilterTabProps) {
  return (
    <Button
      type="button"
      variant="ghost"
      size="compact"
      aria-pressed={isActive}
      {...props}
      className={cn(
        truncate && "min-w-0 shrink",
        isActive
          ? "bg-accent-strong text-foreground hover:bg-accent-strong"
          : "text-secondary-foreground hover:text-foreground",
        className,
      )}
    >
      {icon}
      {tabLabel(label, truncate, labelClassName)}
    </Button>
  );
}

function tabLabel(label: ReactNode, truncate: boolean, className: string | undefined): ReactNode {
  if (truncate && typeof label === "string")
    return <TruncatedText className={className}>{label}</TruncatedText>;
  return className ? <span className={className}>{label}</span> : label;
}

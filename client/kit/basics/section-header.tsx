import type { ComponentProps, ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

export interface SectionHeaderProps extends Omit<ComponentProps<"div">, "title"> {
  icon?: IconName | undefined;
  title: ReactNode;
  count?: ReactNode;
  /** Adds the button "All". */
  onShowAll?: (() => void) | undefined;
  analyticsId?: string | null | undefined;
  analyticsCategory?: string | undefined;
  /** What else stands at the right: filters, a button of another name. */
  children?: ReactNode;
}

/** The head of a section of a page: its name, how much it holds and the way to all of it. */
export function SectionHeader({
  icon,
  title,
  count,
  onShowAll,
  analyticsId,
  analyticsCategory,
  className,
  children,
  ...props
}: SectionHeaderProps) {
  return (
    <div
      data-slot="section-header"
      {...props}
      className={cn("flex min-h-7 min-w-0 items-center gap-1.5", className)}
    >
      {icon && <Icon name={icon} className="shrink-0 text-icon-stroke" />}
      <h2 className="min-w-0 truncate font-medium text-sm">{title}</h2>
      {count !== undefined && <span className="text-muted-foreground text-sm tabular-nums">{count}</span>}
      <span className="ml-auto flex shrink-0 items-center gap-1.5">
        {children}
        {onShowAll && (
          <Button
            variant="ghost"
            size="compact"
            // Its arrow ends on the page's margin, its own edge outside.
            className="-mr-2 gap-1 text-secondary-foreground"
            onClick={onShowAll}
            analyticsId={analyticsId}
            analyticsCategory={analyticsCategory}
          >
            All
            <Icon name="IconArrowRight" size={14} />
          </Button>
        )}
      </span>
    </div>
  );
}

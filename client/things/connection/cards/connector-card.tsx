import type { ComponentProps, ReactNode } from "react";
import { Card } from "@/client/kit/basics/card";
import { cn } from "@/client/kit/cn";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";

/** The row of a grid in which every connector and channel stands, alike whatever it is about. */
export const connectorCardFrame = "group/connector h-14 w-full flex-row items-center gap-3 px-3.5 py-0";

/** Marks what somebody else shares with the user. */
export const sharedConnectionHighlight = "bg-linear-to-br from-shared to-transparent to-45%";

interface ConnectorCardProps extends Omit<ComponentProps<typeof Card>, "title"> {
  /** What a press on the card does: a `CoverLink` or a `CoverButton`. Without one the card only tells. */
  readonly cover?: ReactNode;
  /** At 28 px. */
  readonly logo: ReactNode;
  readonly title: ReactNode;
  /** One line below it. */
  readonly subtitle?: ReactNode;
  /** At the end: who uses it, its own controls, its state. */
  readonly children?: ReactNode;
}

/** A connector as a row with its logo, its name, a line about it and its state. Its controls lie over the cover. */
export function ConnectorCard({
  cover,
  logo,
  title,
  subtitle,
  className,
  children,
  ...props
}: ConnectorCardProps) {
  return (
    <Card {...props} className={cn(connectorCardFrame, className)}>
      {cover}
      <span className="flex size-7 shrink-0 items-center justify-center">{logo}</span>
      <div className="min-w-0 flex-1">
        <div className="flex min-w-0 items-center gap-1.5 font-medium">{title}</div>
        {subtitle && <div className="truncate text-secondary-foreground text-xs">{subtitle}</div>}
      </div>
      {children}
    </Card>
  );
}

interface CoverButtonProps extends Omit<ComponentProps<"button">, "aria-label">, AnalyticsProps {
  readonly label: string;
}

/** Makes a whole card a button, and leaves its other controls their clicks. */
export function CoverButton({
  label,
  analyticsId,
  analyticsCategory,
  onClick,
  className,
  ...props
}: CoverButtonProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  return (
    <button
      type="button"
      data-slot="cover-link"
      {...props}
      aria-label={label}
      className={cn("absolute inset-0 cursor-pointer rounded-[inherit]", className)}
      onClick={handleClick}
    />
  );
}

interface ConnectorCardMarkProps {
  readonly isLoading?: boolean;
  readonly isConnected: boolean;
}

/** The state at a card's end. What can be added shows that under the pointer only. */
export function ConnectorCardMark({ isLoading = false, isConnected }: ConnectorCardMarkProps) {
  if (isLoading) return <Spinner />;
  if (isConnected) {
    return <Icon name="IconCircleCheck" filled aria-label="Connected" className="shrink-0 text-success" />;
  }
  return (
    <Icon
      name="IconPlusLarge"
      className="shrink-0 text-icon-stroke opacity-0 transition-opacity group-focus-within/connector:opacity-100 group-hover/connector:opacity-100"
    />
  );
}

/** Keeps a card's place while its grid loads. */
export function ConnectorCardSkeleton() {
  return (
    <Card aria-hidden className={connectorCardFrame}>
      <Skeleton className="size-7 shrink-0 rounded-full" />
      <div className="flex flex-1 flex-col gap-1.5">
        <Skeleton className="h-3 w-24" />
        <Skeleton className="h-2.5 w-2/3" />
      </div>
    </Card>
  );
}

const SKELETONS = ["1", "2", "3", "4", "5", "6", "7", "8"];

export const connectorGridSkeletons: readonly ReactNode[] = SKELETONS.map((key) => (
  <ConnectorCardSkeleton key={key} />
));

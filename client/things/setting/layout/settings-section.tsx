/*
 * Draws the levels of a settings page: a section's title is an `h2`, a subsection's an `h3`, and
 * the card frames the rows. The parts share no state and are joined only by how a page nests them.
 */
import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

interface SettingsSectionTitleProps {
  readonly title: ReactNode;
  readonly description?: ReactNode;
  readonly icon?: ReactNode;
  readonly children?: ReactNode;
}

/** The heading of a section, with what it is about. */
export function SettingsSectionTitle({ title, description, icon, children }: SettingsSectionTitleProps) {
  // The icon's box is as high as the title's line, 1.75rem each, so the icon stays centred on the
  // first line when the title wraps or a description follows.
  return (
    <div className="flex w-full flex-col gap-3">
      <div className="flex gap-2">
        {icon && <span className="flex h-7 items-center">{icon}</span>}
        <div className="flex min-w-0 flex-col gap-1">
          <h2 className="flex items-center gap-2 font-semibold text-lg leading-7">{title}</h2>
          {description && <p className="text-pretty text-secondary-foreground text-sm">{description}</p>}
        </div>
      </div>
      {children}
    </div>
  );
}

interface SettingsSubsectionProps {
  readonly title: ReactNode;
  readonly description?: ReactNode;
  /** Stands at the end of the title's row. */
  readonly trailing?: ReactNode;
  readonly className?: string;
  readonly children?: ReactNode;
}

/** A group of rows within a section, under a small heading of its own. */
export function SettingsSubsection({
  title,
  description,
  trailing,
  className,
  children,
}: SettingsSubsectionProps) {
  // The margin above is left out for a first child, so a subsection that opens its parent adds no
  // gap there.
  return (
    <div className={cn("not-first:mt-6 w-full", className)}>
      <div className="mb-2 flex items-center justify-between gap-4">
        <div className="min-w-0">
          <h3 className="font-medium text-sm">{title}</h3>
          {description && <p className="text-pretty text-secondary-foreground text-xs">{description}</p>}
        </div>
        {trailing}
      </div>
      {children}
    </div>
  );
}

interface SettingsSectionContentProps {
  readonly className?: string;
  readonly children: ReactNode;
}

/** The card that holds a section's rows. */
export function SettingsSectionContent({ className, children }: SettingsSectionContentProps) {
  // As a size container the card is what a `SettingsField` inside it measures: the field fills the
  // row when the card is narrow, not when the window is.
  return (
    <div
      className={cn(
        "@container flex w-full flex-col rounded-[10px] border border-border bg-card px-4",
        className,
      )}
    >
      {children}
    </div>
  );
}

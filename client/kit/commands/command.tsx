import { Command as BaseCommand } from "cmdk";
import type { ComponentProps, ReactNode } from "react";
import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import "./command.css";

/** A list of actions or options that is searched and worked by keyboard. Fills the element it stands in. */
export function Command({ className, children, ...props }: ComponentProps<typeof BaseCommand>) {
  return (
    <BaseCommand
      data-slot="command"
      {...props}
      // Its silent label would otherwise lengthen the page when the list stands in something that scrolls.
      className={cn(
        "relative flex size-full flex-col overflow-hidden text-foreground outline-none",
        className,
      )}
    >
      {children}
      {/* What appears in the list itself isn't read out. */}
      <span role="status" data-slot="command-status" className="sr-only" />
    </BaseCommand>
  );
}

export interface CommandInputProps extends ComponentProps<typeof BaseCommand.Input> {
  /** Marks a level below the first with a chevron. */
  nested?: boolean;
  isLoading?: boolean;
  trailingContent?: ReactNode;
}

/** The search row. */
export function CommandInput({
  nested = false,
  isLoading = false,
  trailingContent,
  className,
  ...props
}: CommandInputProps) {
  return (
    <div
      data-slot="command-input-wrapper"
      className="flex h-9 shrink-0 items-center gap-2 border-border border-b px-3"
    >
      {nested && <Icon name="IconChevronLeft" size={14} className="shrink-0 text-icon-stroke" />}
      <BaseCommand.Input
        data-slot="command-input"
        {...props}
        className={cn(
          "h-9 min-w-0 flex-1 bg-transparent text-sm outline-none placeholder:text-muted-foreground disabled:cursor-not-allowed disabled:opacity-50",
          className,
        )}
      />
      {trailingContent}
      {isLoading && (
        <Icon
          name="IconLoader"
          size={14}
          aria-label="Loading"
          className="shrink-0 animate-spin text-icon-stroke"
        />
      )}
    </div>
  );
}

/** The results; they scroll under the search row. */
export function CommandList({ className, ...props }: ComponentProps<typeof BaseCommand.List>) {
  return (
    <BaseCommand.List
      data-slot="command-list"
      {...props}
      className={cn(
        "max-h-[300px] scroll-py-1 overflow-y-auto overflow-x-hidden overscroll-contain outline-none",
        className,
      )}
    />
  );
}

/** Shown and announced when nothing matches the search. */
export function CommandEmpty({ className, ...props }: Omit<ComponentProps<typeof BaseCommand.Empty>, "ref">) {
  return (
    <BaseCommand.Empty
      data-slot="command-empty"
      {...props}
      ref={announceText}
      className={cn("px-3 py-6 text-center text-muted-foreground text-sm", className)}
    />
  );
}

function announceText(element: HTMLElement | null) {
  const status = element?.closest("[data-slot=command]")?.querySelector("[data-slot=command-status]");
  if (!element || !status) return undefined;
  status.textContent = element.textContent;
  return () => {
    status.textContent = "";
  };
}

export function CommandGroup({ className, ...props }: ComponentProps<typeof BaseCommand.Group>) {
  return (
    <BaseCommand.Group
      data-slot="command-group"
      {...props}
      className={cn(
        "overflow-hidden p-1",
        "[&_[cmdk-group-heading]]:px-2 [&_[cmdk-group-heading]]:py-1.5 [&_[cmdk-group-heading]]:font-medium [&_[cmdk-group-heading]]:text-muted-foreground [&_[cmdk-group-heading]]:text-xs",
        className,
      )}
    />
  );
}

export function CommandSeparator({ className, ...props }: ComponentProps<typeof BaseCommand.Separator>) {
  return (
    <BaseCommand.Separator data-slot="command-separator" {...props} asChild>
      {/* For screen readers a list of options holds nothing else. */}
      <div role="presentation" className={cn("h-px bg-border", className)} />
    </BaseCommand.Separator>
  );
}

export interface CommandItemProps extends ComponentProps<typeof BaseCommand.Item> {
  keyboardBinding?: ShortcutKeys | undefined;
}

/** One row; Enter and a click pick it. */
export function CommandItem({ keyboardBinding, className, children, ...props }: CommandItemProps) {
  return (
    <BaseCommand.Item
      data-slot="command-item"
      {...props}
      className={cn(
        "relative flex min-h-7 cursor-default select-none items-center gap-2 rounded-md px-2 py-1 text-sm outline-none",
        "data-[selected=true]:bg-accent data-[disabled=true]:pointer-events-none data-[disabled=true]:opacity-50",
        "[&>svg]:pointer-events-none [&>svg]:shrink-0 [&>svg]:text-icon-stroke",
        className,
      )}
    >
      {children}
      <KeyboardShortcut binding={keyboardBinding} variant="subtle" className="absolute right-2" />
    </BaseCommand.Item>
  );
}

/** A quiet row while results are on their way. */
export function CommandLoading({ className, ...props }: ComponentProps<typeof BaseCommand.Loading>) {
  return (
    <BaseCommand.Loading
      {...props}
      className={cn("cursor-default px-3 py-2 text-muted-foreground text-sm", className)}
    />
  );
}

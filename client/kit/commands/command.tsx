import { Command as BaseCommand, useCommandState } from "cmdk";
import {
  type ComponentProps,
  cloneElement,
  createContext,
  type ReactElement,
  type ReactNode,
  type RefObject,
  use,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import { mergeRefs } from "@/client/kit/merge-refs";
import "./command.css";

/** Nobody is told between two keys, or again with each further one, that nothing is found. */
const TYPING_PAUSE_MS = 500;

interface ListState {
  /** Reads out what the list has to say; the list itself may stand in a popover elsewhere in the page. */
  readonly status: RefObject<HTMLSpanElement | null>;
  /** How many of its parts are still being looked for. */
  readonly awaited: number;
  readonly setAwaited: (change: (awaited: number) => number) => void;
}

const ListContext = createContext<ListState>({ status: { current: null }, awaited: 0, setAwaited: () => {} });

/** A list of actions or options that is searched and worked by keyboard. Fills the element it stands in. */
export function Command({ className, children, ...props }: ComponentProps<typeof BaseCommand>) {
  const status = useRef<HTMLSpanElement>(null);
  const [awaited, setAwaited] = useState(0);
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
      <ListContext value={{ status, awaited, setAwaited }}>{children}</ListContext>
      {/* What appears in the list itself isn't read out. */}
      <span ref={status} role="status" className="sr-only" />
    </BaseCommand>
  );
}

/** While a part of the list is still being looked for, the list doesn't call itself empty. */
export function useAwaitedResults(isAwaited: boolean): void {
  const { setAwaited } = use(ListContext);
  useLayoutEffect(() => {
    if (!isAwaited) return undefined;
    setAwaited((awaited) => awaited + 1);
    return () => setAwaited((awaited) => awaited - 1);
  }, [isAwaited, setAwaited]);
}

interface CommandFieldProps extends Omit<ComponentProps<typeof BaseCommand.Input>, "children"> {
  /** The field as it looks. */
  readonly children: ReactElement<Pick<ComponentProps<"input">, "aria-activedescendant">>;
}

/** Lets a field search the list and choose in it. Screen readers hear which row Enter would pick. */
export function CommandField({ ref, children, ...props }: CommandFieldProps) {
  const field = useRef<HTMLInputElement>(null);
  const [highlightedId, setHighlightedId] = useState<string>();
  // The library's own name for the row is that of the one before, or none, when rows come late or `value` is given.
  useCommandState(({ value, filtered }) => `${filtered.count} ${value}`);
  useLayoutEffect(() => {
    const list = document.getElementById(field.current?.getAttribute("aria-controls") ?? "");
    setHighlightedId(list?.querySelector("[cmdk-item][aria-selected=true]")?.id);
  });
  return (
    <BaseCommand.Input asChild {...props} ref={mergeRefs(field, ref)}>
      {cloneElement(children, { "aria-activedescendant": highlightedId })}
    </BaseCommand.Input>
  );
}

export interface CommandInputProps extends Omit<ComponentProps<typeof BaseCommand.Input>, "children"> {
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
      <CommandField data-slot="command-input" {...props}>
        <input
          className={cn(
            "h-9 min-w-0 flex-1 bg-transparent text-sm outline-none placeholder:text-muted-foreground disabled:cursor-not-allowed disabled:opacity-50",
            className,
          )}
        />
      </CommandField>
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
  const { status, awaited } = use(ListContext);
  if (awaited > 0) return null;

  const announce = (element: HTMLElement | null) => {
    const { current } = status;
    if (!element || !current) return undefined;
    const saying = setTimeout(() => {
      current.textContent = element.textContent;
    }, TYPING_PAUSE_MS);
    return () => {
      clearTimeout(saying);
      current.textContent = "";
    };
  };
  return (
    <BaseCommand.Empty
      data-slot="command-empty"
      {...props}
      ref={announce}
      className={cn("px-3 py-6 text-center text-muted-foreground text-sm", className)}
    />
  );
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
  useAwaitedResults(true);
  return (
    <BaseCommand.Loading
      {...props}
      className={cn("cursor-default px-3 py-2 text-muted-foreground text-sm", className)}
    />
  );
}

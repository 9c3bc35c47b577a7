import { type FocusEvent, type Ref, useEffect, useRef } from "react";
import { isFocusFreeForPage } from "@/client/core/ui/focus-page";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import { mergeRefs } from "@/client/kit/merge-refs";
import { useFindShortcuts } from "./use-find-shortcuts";
import { useSearchText } from "./use-search-text";

const MAX_LENGTH = 1024;
const TYPING_REST_MS = 300;

export interface ListSearchInputProps {
  /** Hears of the text once typing rests, and at once when it is cleared. */
  onSearch: (text: string) => void;
  placeholder?: string;
  /** What the list is searched for now; the field shows it while nobody types. */
  initialValue?: string | undefined;
  /** Turns the magnifier into a spinner. */
  isLoading?: boolean;
  className?: string | undefined;
  inputClassName?: string | undefined;
  maxLength?: number;
  autoFocus?: boolean;
  /** In milliseconds. */
  debounceTime?: number;
  /** Takes the platform's shortcut for finding in a page. */
  focusOnCmdF?: boolean;
  analyticsId?: string;
  /** Of the button that clears. */
  clearAnalyticsId?: string;
  analyticsCategory?: string;
  onBlur?: (event: FocusEvent<HTMLInputElement>) => void;
  /** The field itself. */
  ref?: Ref<HTMLInputElement>;
}

/** The search field of lists, 28 px high. */
export function ListSearchInput({
  onSearch,
  placeholder = "Search canvases...",
  initialValue = "",
  isLoading = false,
  className,
  inputClassName,
  maxLength = MAX_LENGTH,
  autoFocus = false,
  debounceTime = TYPING_REST_MS,
  focusOnCmdF = true,
  analyticsId = "search-input",
  clearAnalyticsId,
  analyticsCategory = "memos-list",
  onBlur,
  ref,
}: ListSearchInputProps) {
  const field = useRef<HTMLInputElement>(null);
  const isMobile = useIsMobile();
  const { shownText, isFocused, clear, fieldProps } = useSearchText({
    searched: initialValue,
    onSearch,
    delayMs: debounceTime,
  });

  const findOnMac = useFindShortcuts(() => {
    field.current?.focus({ preventScroll: true });
    field.current?.scrollIntoView({ behavior: "smooth", block: "center" });
  }, focusOnCmdF);

  const isFocusedAtOnce = autoFocus && !isMobile;
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a field that has just appeared takes the focus.
  useEffect(() => {
    if (isFocusedAtOnce && isFocusFreeForPage()) field.current?.focus();
  }, []);

  return (
    <div data-slot="list-search" className={cn("relative flex h-7 w-56 min-w-0 items-center", className)}>
      <Icon
        name={isLoading ? "IconLoader" : "IconMagnifyingGlass"}
        size={14}
        aria-label={isLoading ? "Searching" : undefined}
        className={cn("pointer-events-none absolute left-2 text-icon-stroke", isLoading && "animate-spin")}
      />
      <Input
        ref={mergeRefs(field, ref)}
        type="search"
        variant="unstyled"
        size="fitContent"
        placeholder={placeholder}
        aria-label={placeholder.replace(/(\.{3}|…)$/, "")}
        autoComplete="off"
        spellCheck={false}
        maxLength={maxLength}
        value={shownText}
        {...fieldProps}
        onBlur={(event) => {
          fieldProps.onBlur();
          onBlur?.(event);
        }}
        analyticsId={analyticsId}
        analyticsCategory={analyticsCategory}
        className={cn(
          "size-full min-w-0 bg-accent pr-7 pl-7 text-sm hover:bg-accent-strong focus:bg-accent-strong",
          // Fields of a page are white, this one is tinted: their placeholder would be too pale on it.
          "placeholder:text-muted-foreground focus:placeholder:text-secondary-foreground",
          "[&::-webkit-search-cancel-button]:hidden",
          inputClassName,
        )}
      />
      {shownText && (
        <Button
          type="button"
          variant="icon"
          size="iconXs"
          aria-label="Clear search"
          analyticsId={clearAnalyticsId ?? (analyticsId && `clear-${analyticsId}`)}
          analyticsCategory={analyticsCategory}
          // A field that lost the focus would show what the list is searched for, and this button might be gone.
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => {
            field.current?.focus();
            clear();
          }}
          className="absolute right-0.5"
        >
          <Icon name="IconCrossLarge" size={12} />
        </Button>
      )}
      {focusOnCmdF && !shownText && !isFocused && !isMobile && (
        <KeyboardShortcut
          binding={findOnMac}
          variant="subtle"
          className="pointer-events-none absolute right-1.5 max-sm:hidden"
        />
      )}
    </div>
  );
}

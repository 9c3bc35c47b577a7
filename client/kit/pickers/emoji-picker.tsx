/*
 * Wraps the headless picker from frimousse in the app's looks while keeping the library out of the
 * first load: only its types are imported here, and the code arrives through emojiLibrary.
 * EmojiPicker waits for it, shows a spinner or a failure with a retry, then hands the library's
 * components down through a context. Search, content and footer take them from there, so they work
 * only inside EmojiPicker, and they share the search text and active emoji through the library's
 * root.
 */
import type {
  EmojiPickerRootProps,
  EmojiPickerSearchProps,
  EmojiPickerViewportProps,
  EmojiPicker as HeadlessEmojiPicker,
} from "frimousse";
import { createContext, use } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { useLateModuleState } from "@/client/kit/late-module";
import { emojiDataBaseUrl, emojiLibrary } from "./emoji-library";
import { EmojiPickerCategoryHeader, EmojiPickerEmoji, EmojiPickerRow } from "./emoji-picker-list";

/**
 * Holds the library's set of components, not any picker state. It is undefined outside
 * EmojiPicker, which useHeadless turns into an error.
 */
const HeadlessContext = createContext<typeof HeadlessEmojiPicker | undefined>(undefined);

function useHeadless(): typeof HeadlessEmojiPicker {
  const headless = use(HeadlessContext);
  if (!headless) throw new Error("Parts of the emoji picker must be used within EmojiPicker");
  return headless;
}

/** The frame around the picker's parts. Library and data load with the first one; the parts are drawn after that. */
export function EmojiPicker({ className, children, ...props }: EmojiPickerRootProps) {
  // No module means still loading or failed, and the presence of retry tells the two apart.
  const { module: library, retry } = useLateModuleState(emojiLibrary);
  const frameClasses = cn(
    "isolate flex h-full w-fit flex-col overflow-hidden rounded-md text-foreground",
    className,
  );
  if (!library) {
    // The children aren't drawn in this branch, so the parts never have to cope with a missing
    // library. The frame keeps the same classes, so a size given by the caller holds from the
    // spinner to the finished picker.
    return (
      <div data-slot="emoji-picker" className={frameClasses}>
        {retry ? <LoadingFailed onRetry={retry} /> : <LoadingSign />}
      </div>
    );
  }
  // The data address comes after the caller's props and can't be replaced by them. It has to be
  // the one emojiLibrary loaded from, or the data fetched in advance would not be the data the
  // picker asks for.
  return (
    <HeadlessContext value={library.EmojiPicker}>
      <library.EmojiPicker.Root
        data-slot="emoji-picker"
        {...props}
        emojibaseUrl={emojiDataBaseUrl}
        className={frameClasses}
      >
        {children}
      </library.EmojiPicker.Root>
    </HeadlessContext>
  );
}

/** The search row. */
export function EmojiPickerSearch({ className, ...props }: EmojiPickerSearchProps) {
  const headless = useHeadless();
  // The className goes to the row around the field; the other props go to the input and may
  // replace its label.
  return (
    <div
      data-slot="emoji-picker-search-wrapper"
      className={cn("flex h-9 shrink-0 items-center gap-2 border-border border-b px-3", className)}
    >
      <Icon name="IconMagnifyingGlass" className="shrink-0 opacity-50" />
      <headless.Search
        data-slot="emoji-picker-search"
        aria-label="Search emoji"
        {...props}
        className="h-9 min-w-0 flex-1 appearance-none bg-transparent text-sm outline-none placeholder:text-muted-foreground [&::-webkit-search-cancel-button]:hidden"
      />
    </div>
  );
}

export interface EmojiPickerContentProps extends EmojiPickerViewportProps {
  showCategoryHeaders?: boolean;
}

/** The emoji in rows; they scroll under the search row. */
export function EmojiPickerContent({
  showCategoryHeaders = true,
  className,
  ...props
}: EmojiPickerContentProps) {
  const headless = useHeadless();
  // Loading, empty message and list are all handed to the library, which decides by its own state
  // which of them shows. The first two are laid over the viewport and take no room from the rows.
  return (
    <headless.Viewport
      data-slot="emoji-picker-viewport"
      {...props}
      className={cn("relative min-h-0 flex-1 outline-none [scrollbar-width:thin]", className)}
    >
      <headless.Loading className="absolute inset-0 flex">
        <LoadingSign />
      </headless.Loading>
      <headless.Empty
        data-slot="emoji-picker-empty"
        className="absolute inset-0 flex items-center justify-center text-muted-foreground text-sm"
      >
        No emoji found.
      </headless.Empty>
      <headless.List
        data-slot="emoji-picker-list"
        className="select-none pb-1"
        components={showCategoryHeaders ? listParts : listPartsWithoutHeaders}
      />
    </headless.Viewport>
  );
}

export interface EmojiPickerFooterProps {
  /** Shown while no emoji is pointed at. */
  label?: string;
  className?: string;
}

/** Names the emoji under the pointer or the keyboard's choice. */
export function EmojiPickerFooter({ label = "Select an emoji…", className }: EmojiPickerFooterProps) {
  const headless = useHeadless();
  // The width is capped at the viewport's, which the library publishes as a CSS variable, so a
  // long emoji name is cut off and doesn't widen the picker. The hint is as high as the emoji's
  // box, so the footer doesn't jump when one becomes active.
  return (
    <div
      data-slot="emoji-picker-footer"
      className={cn(
        "flex w-full min-w-0 max-w-(--frimousse-viewport-width) shrink-0 items-center gap-1.5 border-border border-t p-1.5 text-xs",
        className,
      )}
    >
      <headless.ActiveEmoji>
        {({ emoji }) =>
          emoji ? (
            <>
              <span className="flex size-7 shrink-0 items-center justify-center text-lg">{emoji.emoji}</span>
              <span className="truncate text-secondary-foreground">{emoji.label}</span>
            </>
          ) : (
            <span className="flex h-7 items-center truncate ps-1.5 text-muted-foreground">{label}</span>
          )
        }
      </headless.ActiveEmoji>
    </div>
  );
}

function LoadingSign() {
  // The sign starts transparent and waits 300 ms before it fades in, so a quick load shows no
  // flash of a spinner.
  return (
    <span className="flex flex-1 items-center justify-center text-muted-foreground transition-opacity delay-300 starting:opacity-0">
      <Icon name="IconLoader" aria-label="Loading" className="animate-spin" />
    </span>
  );
}

/**
 * The alert role has screen readers announce the failure as soon as it takes the spinner's place.
 */
function LoadingFailed({ onRetry }: { readonly onRetry: () => void }) {
  return (
    <div
      role="alert"
      className="flex flex-1 flex-col items-center justify-center gap-2 px-4 text-center text-muted-foreground text-sm"
    >
      The emoji couldn't be loaded.
      <Button type="button" variant="outline" size="xs" analyticsId={null} onClick={onRetry}>
        Try again
      </Button>
    </div>
  );
}

/**
 * These sets stay outside the components so that their identity is stable; a component type made
 * during rendering would make React mount the rows again each time.
 */
const listParts = {
  Row: EmojiPickerRow,
  Emoji: EmojiPickerEmoji,
  CategoryHeader: EmojiPickerCategoryHeader,
};
const listPartsWithoutHeaders = {
  ...listParts,
  // The headless list counts its rows by the headers' height, which therefore can't be nothing at all.
  CategoryHeader: () => <div className="h-px" />,
};

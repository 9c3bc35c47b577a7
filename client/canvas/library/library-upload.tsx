/*
 * Holds the two controls that start an upload of library files: a small icon button for a
 * section's header and a large tile for a section without items. Both take the same state and
 * action from their parent and keep no state of their own. They report the same analytics id, so
 * their clicks count as one kind of event.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { LibraryView } from "./library-sections";

/** For the small buttons at the end of a section's header. */
export const HEADER_ACTION_CLASSES = "shrink-0 text-icon-stroke";

/** The state and the action of the buttons by which people add files. */
export interface LibraryUpload {
  /**
   * The tile takes this to mean that an upload is running and changes its words and icon
   * accordingly. The header button has a separate loading flag for that.
   */
  readonly disabled: boolean;
  readonly onClick: () => void;
}

interface LibraryUploadButtonProps extends LibraryUpload {
  /**
   * The button shows just an icon, so this text is both its tooltip and its accessible name.
   */
  readonly label: string;
  /**
   * Swaps the plus for a spinner and nothing more. To stop further clicks, disabled has to be set
   * as well.
   */
  readonly loading: boolean;
}

/** Opens the file picker from a section's header. */
export function LibraryUploadButton({ label, loading, disabled, onClick }: LibraryUploadButtonProps) {
  return (
    <Tooltip content={label}>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={label}
        disabled={disabled}
        focusableWhenDisabled
        analyticsId="open-canvas-library-file-picker"
        analyticsCategory="canvas-library"
        onClick={onClick}
        className={HEADER_ACTION_CLASSES}
      >
        {loading ? <Spinner aria-label={undefined} /> : <Icon name="IconPlusLarge" size={14} />}
      </Button>
    </Tooltip>
  );
}

/**
 * The variant is a LibraryView, which has no "compact": LibrarySection draws the tile just in its
 * grid and list forms.
 */
interface LibraryUploadTileProps extends LibraryUpload {
  readonly variant: LibraryView;
}

/** Stands in place of the sources while there are none. */
export function LibraryUploadTile({ variant, disabled, onClick }: LibraryUploadTileProps) {
  const isGrid = variant === "grid";
  // A disabled tile can still hold the focus, so keyboard users don't lose their place when an
  // upload starts. The tile itself handles clicks; the words about dropping count on an element
  // around it that takes the files.
  return (
    <Button
      variant="base"
      size="fitContent"
      disabled={disabled}
      focusableWhenDisabled
      analyticsId="open-canvas-library-file-picker"
      analyticsCategory="canvas-library"
      onClick={onClick}
      className={cn(
        "w-full whitespace-normal rounded-lg border border-border-strong border-dashed text-secondary-foreground text-sm",
        "hover:border-input hover:bg-accent active:translate-none active:scale-none",
        isGrid ? "min-h-36 flex-col gap-2 p-4" : "h-14 justify-start gap-3 px-3",
      )}
    >
      {disabled ? (
        <Spinner aria-label={undefined} />
      ) : (
        <Icon name="IconCloudUpload" size={isGrid ? 20 : 16} className="shrink-0 text-icon-stroke" />
      )}
      <span className={cn(isGrid && "flex flex-col gap-0.5")}>
        <span className="font-medium text-foreground">{disabled ? "Uploading files" : "Add sources"}</span>
        {!disabled && (
          <span className="text-muted-foreground">
            {isGrid ? "or drop files here" : " · or drop files here"}
          </span>
        )}
      </span>
    </Button>
  );
}

/*
 * Offers fixed zoom levels and a fit to the available room, and passes the choice to its owner
 * through callbacks. It holds no zoom: the trigger shows whatever `label` says, so the owner must
 * pass a new one after each change.
 */
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";

/**
 * Factors, where 1 is 100%. They serve as keys as well, so each may appear once.
 */
const PRESETS = [0.25, 0.5, 1, 1.5, 2];
const ANALYTICS_CATEGORY = "canvas-attachment-panel";

interface PreviewZoomMenuProps {
  /** What the button says of the zoom now. */
  readonly label: string;
  /** Whose zoom it is. */
  readonly analyticsPrefix: "pdf" | "docx";
  /**
   * Gets the factor, not the percentage: choosing "150%" calls it with 1.5.
   */
  readonly onZoom: (zoom: number) => void;
  /**
   * Gets no number; the owner has to find the fitting factor.
   */
  readonly onFit: () => void;
}

/** Chooses how large the pages of a document are shown. Stands in the preview's header. */
export function PreviewZoomMenu({ label, analyticsPrefix, onZoom, onFit }: PreviewZoomMenuProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        size="xs"
        aria-label={`Zoom: ${label}`}
        className="tabular-nums"
        analyticsId={`${analyticsPrefix}-zoom-menu`}
        analyticsCategory={ANALYTICS_CATEGORY}
      >
        {label}
        <Icon name="IconChevronDownSmall" size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {PRESETS.map((zoom) => (
          <DropdownMenuItem
            key={zoom}
            analyticsId={`${analyticsPrefix}-zoom-preset`}
            analyticsCategory={ANALYTICS_CATEGORY}
            onClick={() => onZoom(zoom)}
          >
            {formatZoom(zoom)}
          </DropdownMenuItem>
        ))}
        <DropdownMenuSeparator />
        <DropdownMenuItem
          analyticsId={`${analyticsPrefix}-zoom-fit`}
          analyticsCategory={ANALYTICS_CATEGORY}
          onClick={onFit}
        >
          Zoom to fit
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/**
 * Rounds to whole percents, so a fitted 0.666 reads "67%". It also hides the remainders of
 * floating point: 1.1 * 100 is slightly more than 110.
 */
export function formatZoom(zoom: number): string {
  return `${Math.round(zoom * 100)}%`;
}

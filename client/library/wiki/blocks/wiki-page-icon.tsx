import type { WikiPageSummary } from "@/api/types";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { cn } from "@/client/kit/cn";
import { type IconName, isIconName } from "@/client/kit/icons/registry";
import { ItemIcon } from "@/client/library/icons/item-icon";

/** The grounds of tiles with the colours of what is drawn on them. */
const TILE_COLORS = [
  "bg-warning-subtle text-warning-subtle-foreground",
  "bg-main-100 text-main-700",
  "bg-chart-4/20 text-[color-mix(in_oklab,var(--color-chart-4)_60%,var(--color-foreground))]",
  "bg-destructive-subtle text-destructive-subtle-foreground",
  "bg-chart-2/20 text-[color-mix(in_oklab,var(--color-chart-2)_60%,var(--color-foreground))]",
  "bg-success-subtle text-success-subtle-foreground",
  "bg-chart-5/25 text-[color-mix(in_oklab,var(--color-chart-5)_60%,var(--color-foreground))]",
  "bg-candidate text-candidate-foreground",
];

const HOME_COLORS = "bg-main-100 text-main-700";

const SIZES = {
  row: { tile: "size-6 rounded-sm", glyph: "size-3.5", emoji: "text-sm leading-none" },
  card: { tile: "size-8", glyph: "size-4.5", emoji: "text-lg leading-none" },
  home: { tile: "size-12 rounded-lg", glyph: "size-7", emoji: "text-2xl leading-none" },
};

interface WikiPageIconProps {
  readonly page: Pick<WikiPageSummary, "id" | "icon" | "icon_url">;
  /** Of the section, for pages without an icon of their own. */
  readonly defaultIcon: string;
  readonly variant?: keyof typeof SIZES;
}

/** A page's picture, or its icon on the colour that the page has everywhere. Silent: its neighbour says the name. */
export function WikiPageIcon({ page, defaultIcon, variant = "row" }: WikiPageIconProps) {
  const { tile, glyph, emoji } = SIZES[variant];
  const isImage = Boolean(page.icon_url);
  const colors = variant === "home" ? HOME_COLORS : TILE_COLORS[wikiPageColorIndex(page.id)];
  return (
    <IconTile className={cn(tile, !isImage && colors)}>
      <ItemIcon
        icon={page.icon || defaultIcon}
        iconUrl={page.icon_url}
        fallback={fallbackIcon(defaultIcon)}
        className={isImage ? "size-full rounded-none" : cn(glyph, emoji)}
      />
    </IconTile>
  );
}

/** Follows from the page alone: people find it by its colour wherever it stands and whatever stands beside it. */
function wikiPageColorIndex(pageId: string): number {
  let sum = 0;
  for (const character of pageId) sum = (sum * 47 + character.charCodeAt(0)) % 65_521;
  return sum % TILE_COLORS.length;
}

function fallbackIcon(defaultIcon: string): IconName {
  return isIconName(defaultIcon) ? defaultIcon : "IconFileText";
}

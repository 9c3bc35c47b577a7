/*
 * Draws a mock sidebar from the name and logo passed in: a header row, then grey placeholder bars.
 * It keeps no state and is hidden from assistive technology, so it serves as decoration only.
 */
import { Icon } from "@/client/kit/icons/icon";

interface OrganizationSidebarPreviewProps {
  /**
   * Trimmed when drawn, so a name of blanks shows as "Your organization".
   */
  readonly name: string;
  readonly logoUrl: string | null | undefined;
}

/**
 * Written out whole because Tailwind finds classes by scanning the source; a width pieced together
 * at run time would get no CSS. Each width is also its row's React key, so they have to differ.
 */
const ROW_WIDTHS = ["w-3/4", "w-1/2", "w-2/3", "w-2/5"];

/** How the organisation will look at the top of everybody's sidebar. */
export function OrganizationSidebarPreview({ name, logoUrl }: OrganizationSidebarPreviewProps) {
  return (
    <div
      aria-hidden
      className="mask-linear-135 mask-linear-from-40% mask-linear-to-95% h-fit rounded-xl border border-border bg-sidebar p-3"
    >
      <div className="flex items-center gap-2">
        {logoUrl ? (
          <img src={logoUrl} alt="" className="size-6 shrink-0 rounded-md object-cover" />
        ) : (
          <span className="flex size-6 shrink-0 items-center justify-center rounded-md bg-accent text-icon-stroke">
            <Icon name="IconBuilding" size={14} />
          </span>
        )}
        <span className="truncate font-medium text-sm">{name.trim() || "Your organization"}</span>
        <Icon name="IconChevronDownSmall" size={12} className="shrink-0 text-icon-stroke" />
      </div>
      <div className="mt-5 grid gap-4 pb-6">
        {ROW_WIDTHS.map((width) => (
          <div key={width} className="flex items-center gap-2">
            <span className="size-4 shrink-0 rounded bg-accent-strong" />
            <span className={`${width} h-2.5 rounded-full bg-accent-strong`} />
          </div>
        ))}
      </div>
    </div>
  );
}

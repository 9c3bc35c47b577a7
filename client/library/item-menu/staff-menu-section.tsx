/*
 * Adds a staff section to an item's menu, with a separator, a label and one entry that opens the
 * record in the staff dashboard. The same section serves dropdown and context menus: `type` picks
 * the label component and is handed on to the separator and the entry.
 */
import { StaffOnly } from "@/client/core/ui/staff-only";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenuLabel } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuLabel } from "@/client/kit/menus/dropdown-menu-items";
import { env } from "@/shared/env/page-env";
import { ItemMenuItem, ItemMenuSeparator, type ItemMenuType } from "./item-menu-item";

interface StaffMenuSectionProps {
  readonly recordId: string;
  readonly type: ItemMenuType;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/** Leads those who run the service to what they know of a record. */
export function StaffMenuSection({ recordId, type, ...analytics }: StaffMenuSectionProps) {
  const dashboard = env.STAFF_DASHBOARD_URL;
  // Without a configured address the whole section goes, separator and label included.
  if (!dashboard) return null;
  const Label = type === "dropdown" ? DropdownMenuLabel : ContextMenuLabel;
  // The encoded id is put directly behind the address, so the address must already end where an id
  // may follow. An id "a/b" would arrive as "a%2Fb".
  const open = () => window.open(dashboard + encodeURIComponent(recordId), "_blank", "noopener,noreferrer");
  return (
    <StaffOnly>
      <ItemMenuSeparator type={type} />
      <Label>Staff</Label>
      <ItemMenuItem {...analytics} type={type} onClick={open}>
        <Icon name="IconSquareArrowTopRight" />
        Open in dashboard
      </ItemMenuItem>
    </StaffOnly>
  );
}

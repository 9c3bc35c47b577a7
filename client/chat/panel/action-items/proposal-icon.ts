/*
 * Picks the icon for a proposed change from its card descriptor. A registered icon name wins, then
 * the resource source's own icon, then its logo. If there is none of these, the value counts only
 * when it parses as a URL.
 */
import type { ActionItem } from "@/api/types";
import { isIconName } from "@/client/kit/icons/registry";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { getActionItemCardDescriptor } from "@/shared/action-items/cards/card-registry";
import { cardIconOf } from "@/shared/action-items/cards/frame/card-descriptor";

/** The icon of a proposed change's card, as `IntegrationStatusIcon` takes it. */
export function proposalIcon(item: ActionItem): string | undefined {
  const icon = cardIconOf(getActionItemCardDescriptor(item), item);
  if (isIconName(icon)) return icon;
  const source = resourceSource(icon);
  return source.icon ?? source.logoUrl ?? (URL.canParse(icon) ? icon : undefined);
}

import { isStaticIconAddress } from "@/client/core/logos/logos";
import { createIconElement } from "@/client/kit/icons/icon-element";
import { isIconName } from "@/client/kit/icons/registry";
import { resourceSource } from "@/client/kit/icons/resource-sources";

/** The drawing of an icon's name, an outside system's key or an address; nothing for what has none. */
export function createCardIcon(source: string | null): readonly Element[] {
  if (!source) return [];
  if (isIconName(source)) return [createIconElement(source)];
  const { icon, logoUrl } = resourceSource(source);
  if (icon) return [createIconElement(icon)];
  const address = logoUrl ?? (URL.canParse(source) ? source : undefined);
  if (!address) return [];
  const picture = document.createElement("img");
  picture.src = address;
  picture.alt = "";
  picture.draggable = false;
  picture.classList.toggle("zr_one_color", isStaticIconAddress(address));
  return [picture];
}

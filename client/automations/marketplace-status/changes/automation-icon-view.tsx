import type { PublicationSourceState } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";

interface AutomationIconViewProps {
  readonly state: Pick<PublicationSourceState, "icon" | "icon_file_id">;
  /** Of the uploaded image. */
  readonly url: string | null | undefined;
}

/** An automation's icon as it was submitted, or as it is now. */
export function AutomationIconView({ state: { icon, icon_file_id }, url }: AutomationIconViewProps) {
  if (icon_file_id && url) {
    return <img src={url} alt="Uploaded automation icon" className="size-8 rounded-md object-cover" />;
  }
  if (icon_file_id) return <Icon name="IconImages3" size={20} aria-label="Uploaded automation icon" />;
  if (icon && isIconName(icon)) return <Icon name={icon} size={20} aria-label={icon} />;
  return icon || "Default icon";
}

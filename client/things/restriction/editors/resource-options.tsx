/*
 * Turns resource options into suggestion items and picks one picture for each. A text in `icon`
 * wins over the image, and an option with neither gets no picture.
 */
import type { ReactNode } from "react";
import type { ResourceOption } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";
import type { AutocompleteItem } from "@/client/kit/pickers/input-autocomplete";

/** Listed resources as an `InputAutocomplete` suggests them. */
export function optionsToAutocompleteItems(options: readonly ResourceOption[]): AutocompleteItem[] {
  return options.map((option) => ({
    value: option.key,
    label: option.label,
    icon: optionIcon(option),
    description: option.description ?? undefined,
  }));
}

function optionIcon({ icon, image_url, label }: ResourceOption): ReactNode {
  // A text that is no registered name, such as an emoji, is itself the node to show.
  if (icon) return isIconName(icon) ? <Icon name={icon} className="text-icon-stroke" /> : icon;
  return image_url ? <img src={image_url} alt={label} className="size-4" /> : undefined;
}

/*
 * Finds the picture for a system key by trying sources in a fixed order: the schedule key, the
 * known channel types, then the icon address of a matching event system. The lightning is what
 * remains when none of them fits.
 */
import { isStaticIconAddress } from "@/client/core/logos/logos";
import { cn } from "@/client/kit/cn";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { providerChannelTypes } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import { SCHEDULE_KEY } from "./dialog-state";
import { useTriggerSources, useTriggerSystemLabel } from "./use-trigger-sources";

interface TriggerSystemIconProps {
  readonly systemKey: string | undefined;
  readonly className?: string;
}

/** The sign of a system that can start automations: a clock for time, else its logo or a lightning. */
export function TriggerSystemIcon({ systemKey, className }: TriggerSystemIconProps) {
  const { eventSystems } = useTriggerSources();
  const label = useTriggerSystemLabel(systemKey);
  // Stands below the hooks, which must run in every render, also when the key is still undefined.
  if (!systemKey) return null;

  const classes = cn("size-4 shrink-0", className);
  if (systemKey === SCHEDULE_KEY) return <Icon name="IconClock" className={classes} />;
  // Asked before the event systems, so a key found in both gets the channel's icon and its
  // `icon_url` is not used.
  const channelType = providerChannelTypes[systemKey];
  if (channelType) return <ChannelTypeIcon channelType={channelType} className={classes} />;
  const iconUrl = eventSystems.find(({ key }) => key === systemKey)?.icon_url;
  if (!iconUrl) return <Icon name="IconThunder" filled className={classes} />;
  // Icons that count as static are inverted in the dark theme. Others keep their colours.
  return (
    <img
      src={iconUrl}
      alt={label}
      draggable={false}
      className={cn(classes, "object-contain", isStaticIconAddress(iconUrl) && "dark:invert")}
    />
  );
}

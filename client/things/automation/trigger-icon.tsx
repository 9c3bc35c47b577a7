import type { ExternalChannelType } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { Icon } from "@/client/kit/icons/icon";

interface TriggerIconProps {
  readonly iconUrl: string | null;
  readonly iconAlt?: string | undefined;
  readonly eventTypeLabel: string;
  readonly channelType: ExternalChannelType | null;
  readonly className?: string | undefined;
}

/** The sign of an event, of the system that it comes from, or a lightning. */
export function TriggerIcon({ iconUrl, iconAlt, eventTypeLabel, channelType, className }: TriggerIconProps) {
  const classes = cn("size-4 shrink-0", className);
  if (iconUrl) {
    return (
      <img
        src={iconUrl}
        alt={iconAlt || eventTypeLabel}
        draggable={false}
        // In the tone of the text around it, as the logos of channels are.
        className={cn(classes, "object-contain brightness-0 dark:invert")}
      />
    );
  }
  if (channelType) return <ChannelTypeIcon channelType={channelType} className={classes} />;
  return <Icon name="IconThunder" filled className={classes} />;
}

/*
 * Chooses the icon for a system key. The schedule key gets a clock, and other keys go to
 * TriggerIcon with either a channel type or a logo address.
 */
import { cn } from "@/client/kit/cn";
import { providerChannelTypes } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import { TriggerIcon } from "@/client/things/automation/trigger-icon";
import { SCHEDULE_KEY } from "./dialog-state";
import { useTriggerSources, useTriggerSystemLabel } from "./use-trigger-sources";

interface TriggerSystemIconProps {
  readonly systemKey: string;
  readonly className?: string | undefined;
}

/** The sign of a system that can start automations: a clock for time, else its logo or a lightning. */
export function TriggerSystemIcon({ systemKey, className }: TriggerSystemIconProps) {
  const { eventSystems } = useTriggerSources();
  const label = useTriggerSystemLabel(systemKey);
  // This return must stay below the hooks, since React needs them called in the same order on
  // every render.
  if (systemKey === SCHEDULE_KEY) {
    return <Icon name="IconClock" className={cn("size-4 shrink-0", className)} />;
  }
  // A known channel type takes precedence: the logo address is passed on only when there is none,
  // and a missing or empty address becomes null.
  const channelType = providerChannelTypes[systemKey] ?? null;
  const iconUrl = eventSystems.find(({ key }) => key === systemKey)?.icon_url;
  return (
    <TriggerIcon
      channelType={channelType}
      iconUrl={(!channelType && iconUrl) || null}
      eventTypeLabel={label}
      className={className}
    />
  );
}

/*
 * Puts the host's default microphone beside its permission. RecordingPermissionControl does the
 * asking and shows its children only once the status is granted, so the name stays hidden until
 * then. The name leads to the system's sound settings where recordingSettings has a page for them.
 */
import { recordingSettings } from "@/client/core/device/recording-settings";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { type PermissionControlProps, RecordingPermissionControl } from "./recording-permission-control";
import { useDefaultInputDevice } from "./use-default-input-device";

const ANALYTICS_CATEGORY = "input-device-config";

/** Lets the client hear the user, and names the microphone that it hears. */
export function DefaultInputDeviceControl(props: PermissionControlProps) {
  // No device and a device without a name both end as "", which is falsy, so the granted mark then
  // stands alone.
  const name = useDefaultInputDevice()?.name ?? "";
  return (
    <RecordingPermissionControl
      {...props}
      permission="microphone"
      subject="the microphone"
      analyticsCategory={ANALYTICS_CATEGORY}
    >
      {name && <DeviceName name={name} />}
    </RecordingPermissionControl>
  );
}

function DeviceName({ name }: { readonly name: string }) {
  const { sound } = recordingSettings();
  // Without a sound page there is nowhere to lead, so the name is plain text.
  if (!sound) return <span className="truncate text-secondary-foreground text-sm">{name}</span>;
  return (
    <ExternalLink
      href={sound}
      variant="ghost"
      size="xs"
      className="min-w-0 shrink gap-1"
      analyticsId="open-sound-settings"
      analyticsCategory={ANALYTICS_CATEGORY}
    >
      <span className="truncate">{name}</span>
      <Icon name="IconArrowUpRight" size={12} className="shrink-0" />
    </ExternalLink>
  );
}

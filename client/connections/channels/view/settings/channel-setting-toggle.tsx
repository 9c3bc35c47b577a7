import { createContext, type ReactNode, use } from "react";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { cn } from "@/client/kit/cn";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/settings/layout/settings-row";
import { SettingsSwitch } from "@/client/settings/layout/settings-switch";
import { useChannelBoxClassName } from "./channel-setting-info";

const IsInGroup = createContext(false);

interface ChannelSettingToggleProps {
  readonly id: string;
  readonly label: string;
  readonly description: string;
  readonly note?: string;
  /** Without a box of its own where boxes stand. */
  readonly plain?: boolean;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
}

/** Something that the organisation decides about a channel: admins with the switch, others see how it stands. */
export function ChannelSettingToggle({
  id,
  label,
  description,
  note,
  plain = false,
  checked,
  onChange,
}: ChannelSettingToggleProps) {
  const isAdmin = useIsOrgAdmin();
  const isInGroup = use(IsInGroup);
  const box = useChannelBoxClassName(plain);
  return (
    <SettingsRow
      htmlFor={id}
      label={label}
      subTitle={
        <>
          <p>{description}</p>
          {note && <p className="mt-1">{note}</p>}
        </>
      }
      className={isInGroup ? "border-b-0 py-0" : box}
    >
      <DisabledReason reason={isAdmin ? null : "Only admins can change this setting"} side="left">
        <SettingsSwitch id={id} analyticsId={id} checked={checked} onChange={onChange} disabled={!isAdmin} />
      </DisabledReason>
    </SettingsRow>
  );
}

interface ChannelSettingGroupProps {
  readonly title: string;
  readonly description: ReactNode;
  readonly children: ReactNode;
}

/** Settings that go together. */
export function ChannelSettingGroup({ title, description, children }: ChannelSettingGroupProps) {
  const box = useChannelBoxClassName(true);
  return (
    <section aria-label={title} className={cn("flex flex-col gap-4", box)}>
      <div className="flex flex-col gap-1">
        <h3 className="font-medium text-sm">{title}</h3>
        <p className="text-pretty text-secondary-foreground text-xs">{description}</p>
      </div>
      <IsInGroup value>{children}</IsInGroup>
    </section>
  );
}

import { type ComponentProps, type ReactNode, useId } from "react";
import { cn } from "@/client/kit/cn";
import { Label } from "@/client/kit/forms/label";
import type { SettingsSearchEntry } from "@/client/settings/search-entries/settings-search-entry";
import { SettingsTarget, type SettingsTargetProps } from "./settings-target";

interface SettingsRowProps extends Pick<SettingsTargetProps, "scrollBlock"> {
  readonly setting: SettingsSearchEntry;
  /** In place of the setting's own description. */
  readonly subTitle?: ReactNode;
  /** The id of the row's control. */
  readonly htmlFor?: string;
  readonly className?: string;
  /** The control. */
  readonly children?: ReactNode;
  /** What needs the row's whole width, under its texts. */
  readonly below?: ReactNode;
}

/** A setting with its name, what it does and its control. Links and searches lead to it. */
export function SettingsRow({
  setting,
  subTitle = setting.description,
  htmlFor,
  className,
  children,
  below,
  scrollBlock,
}: SettingsRowProps) {
  const nameId = useId();
  return (
    <SettingsTarget
      // What stands in a row without one control is told by the row's name.
      {...(!htmlFor && { role: "group", "aria-labelledby": nameId })}
      setting={setting}
      scrollBlock={scrollBlock}
      className={cn(
        "grid grid-cols-[minmax(0,1fr)_auto] items-center gap-x-6 gap-y-3 border-border border-b py-4 last:border-b-0",
        className,
      )}
    >
      <div className="flex min-w-0 flex-col gap-1">
        {htmlFor ? (
          <Label htmlFor={htmlFor}>{setting.label}</Label>
        ) : (
          <RowName id={nameId}>{setting.label}</RowName>
        )}
        {subTitle && <p className="text-pretty text-secondary-foreground text-xs">{subTitle}</p>}
      </div>
      {children}
      {below && <div className="col-span-2 min-w-0">{below}</div>}
    </SettingsTarget>
  );
}

/** The name of a row without a control that it could be the label of. */
function RowName(props: ComponentProps<"h3">) {
  return <h3 {...props} className="font-medium text-sm" />;
}

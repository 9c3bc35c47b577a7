import { type ComponentProps, type ComponentType, type ReactNode, useId } from "react";
import { cn } from "@/client/kit/cn";
import { Label } from "@/client/kit/forms/label";
import { Icon as KitIcon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import {
  resolveSettingTexts,
  type SettingsSearchEntry,
} from "@/client/things/setting/search-entries/settings-search-entry";
import { SettingsTarget, type SettingsTargetProps } from "./settings-target";

interface SettingsRowProps extends Pick<SettingsTargetProps, "scrollBlock"> {
  /** Gives the row its texts, and lets links and searches lead to it. */
  readonly setting?: SettingsSearchEntry;
  /** In place of the setting's own name. */
  readonly label?: ReactNode;
  /** In place of the setting's own description. */
  readonly subTitle?: ReactNode;
  /** One of the kit's icons, or what draws another picture. */
  readonly Icon?: IconName | ComponentType<{ readonly className?: string }>;
  readonly iconClassName?: string;
  /** The id of the row's control. */
  readonly htmlFor?: string;
  readonly className?: string;
  /** The control. */
  readonly children?: ReactNode;
  /** What needs the row's whole width, under its texts. */
  readonly below?: ReactNode;
}

/** A setting with its name, what it does and its control, which stands under the texts where it would squeeze them. */
export function SettingsRow({
  setting,
  label,
  subTitle,
  Icon,
  iconClassName,
  htmlFor,
  className,
  children,
  below,
  scrollBlock,
}: SettingsRowProps) {
  const nameId = useId();
  const texts = setting && resolveSettingTexts(setting);
  const name = label ?? texts?.label;
  const description = subTitle ?? texts?.description;
  const row = {
    // What stands in a row without one control is told by the row's name.
    ...(!htmlFor && { role: "group", "aria-labelledby": nameId }),
    className: cn(
      "flex flex-wrap items-center gap-x-6 gap-y-3 border-border border-b py-4 last:border-b-0 *:max-w-full",
      className,
    ),
  };
  const content = (
    <>
      <div className="flex min-w-0 flex-[1_1_12rem] items-center gap-3">
        {typeof Icon === "string" && <KitIcon name={Icon} className={cn("shrink-0", iconClassName)} />}
        {typeof Icon === "function" && <Icon className={cn("shrink-0", iconClassName)} />}
        <div className="flex min-w-0 flex-col gap-1">
          {htmlFor ? <Label htmlFor={htmlFor}>{name}</Label> : <RowName id={nameId}>{name}</RowName>}
          {description && <div className="text-pretty text-secondary-foreground text-xs">{description}</div>}
        </div>
      </div>
      {children}
      {below && <div className="w-full min-w-0">{below}</div>}
    </>
  );
  if (!setting) return <div {...row}>{content}</div>;
  return (
    <SettingsTarget {...row} setting={setting} scrollBlock={scrollBlock}>
      {content}
    </SettingsTarget>
  );
}

/** Makes fields and selects under each other equally wide, and as wide as the row where they stand under its texts. */
export function SettingsField({ children }: { readonly children: ReactNode }) {
  return <div className="grid @max-md:w-full w-64 grid-cols-1">{children}</div>;
}

/** The name of a row without a control that it could be the label of. */
function RowName(props: ComponentProps<"h3">) {
  return <h3 {...props} className="font-medium text-sm" />;
}

import type { ReactNode } from "react";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { SettingsSectionTitle } from "@/client/things/setting/layout/settings-section";
import { SettingsTarget } from "@/client/things/setting/layout/settings-target";
import type { SettingsSearchEntry } from "@/client/things/setting/search-entries/settings-search-entry";

interface RestrictionsSectionTitleProps {
  readonly setting: SettingsSearchEntry;
  /** False while what stands above would still push it away. */
  readonly isReady: boolean;
  /** Marks the page's first heading. */
  readonly isForAdmins?: boolean;
  readonly description?: string | undefined;
  /** Stands at the end of the title's row. */
  readonly children?: ReactNode;
}

/** The heading of one of the page's sections, to which searches lead. */
export function RestrictionsSectionTitle({
  setting,
  isReady,
  isForAdmins = false,
  description = setting.description,
  children,
}: RestrictionsSectionTitleProps) {
  return (
    <SettingsTarget
      setting={setting}
      isReady={isReady}
      scrollBlock="start"
      className="not-first:mt-6 flex w-full flex-wrap items-end justify-between gap-x-6 gap-y-3"
    >
      <div className="min-w-0 flex-[1_1_20rem]">
        <SettingsSectionTitle
          title={
            <>
              {setting.label} {isForAdmins && <AdminBadge />}
            </>
          }
          description={description}
        />
      </div>
      {children}
    </SettingsTarget>
  );
}

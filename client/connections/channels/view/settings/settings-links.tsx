import type { ReactNode } from "react";
import { AppLink } from "@/client/kit/basics/app-link";

interface SettingsLinkProps {
  readonly analyticsId: string;
  readonly children?: ReactNode;
}

/** Leads to what Korvel may do in the organisation. */
export function RestrictionsSettingsLink({ analyticsId, children = "restrictions" }: SettingsLinkProps) {
  return (
    <AppLink
      to="/settings/org/restrictions"
      className="inline font-normal text-xs"
      analyticsId={analyticsId}
      analyticsCategory="settings"
    >
      {children}
    </AppLink>
  );
}

/** Leads to who becomes a member by themselves. */
export function SecuritySettingsLink({ analyticsId }: Pick<SettingsLinkProps, "analyticsId">) {
  return (
    <AppLink
      to="/settings/org/security"
      className="inline font-normal text-xs"
      analyticsId={analyticsId}
      analyticsCategory="settings"
    >
      Security settings
    </AppLink>
  );
}

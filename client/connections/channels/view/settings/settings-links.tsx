import { AppLink } from "@/client/kit/basics/app-link";

interface SettingsLinkProps {
  readonly analyticsId: string;
}

/** Leads to what Korvel may do in the organisation. */
export function RestrictionsSettingsLink({ analyticsId }: SettingsLinkProps) {
  return (
    <AppLink
      to="/settings/org/restrictions"
      className="inline font-normal text-xs"
      analyticsId={analyticsId}
      analyticsCategory="settings"
    >
      restrictions
    </AppLink>
  );
}

/** Leads to who becomes a member by themselves. */
export function SecuritySettingsLink({ analyticsId }: SettingsLinkProps) {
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

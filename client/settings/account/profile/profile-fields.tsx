/*
 * Shows the fields by which others know the person: picture, email, names, title and description,
 * followed by old instructions if there are any. Values are read straight from `user`, and an edit
 * is sent through `setUser` as a change of that single property. The email is plain text and can't
 * be edited here. Names and title are built from one list and are locked where a directory
 * supplies them.
 */
import type { CurrentUser } from "@/api/types";
import { Input } from "@/client/kit/forms/input";
import { Textarea } from "@/client/kit/forms/textarea";
import { SettingsField, SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { profileSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/profile";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { MAX_DESCRIPTION_LENGTH } from "@/shared/text-length";
import { LegacyCustomInstructionsField } from "./legacy-custom-instructions-field";
import { ProfileAvatarField } from "./profile-avatar-field";

/**
 * `field` is both the property read from the user and the one sent on a change. `as const` keeps
 * these names as literal types, which `isSynced` and the lookup in `user` rely on. The rows appear
 * in this order.
 */
const TEXTS = [
  { field: "first_name", setting: entries.firstName, id: "first-name", autoComplete: "given-name" },
  { field: "last_name", setting: entries.lastName, id: "last-name", autoComplete: "family-name" },
  { field: "title", setting: entries.title, id: "user-title", autoComplete: "organization-title" },
] as const;

/** Where the organisation's directory keeps names or titles in step, they change there only. */
function isSynced({ directory_managed, organization }: CurrentUser, field: (typeof TEXTS)[number]["field"]) {
  // Missing when the person has no organisation or it states no synced attributes; nothing is
  // locked then.
  const synced = organization?.scim_synced_attributes;
  // First and last name share one flag, the title has its own. In a managed directory with `name`
  // true and `title` false, both names are locked and the title can be edited. The comparison with
  // true makes a missing flag count as not synced.
  return directory_managed === true && (field === "title" ? synced?.title : synced?.name) === true;
}

const DESCRIPTION_ID = "user-description";

/** Who the person is to others. */
export function ProfileFields({ user, setUser }: Pick<UserAndOrgSettings, "user" | "setUser">) {
  // Typing calls `setUser` on every change of the text, not on leaving the field.
  return (
    <SettingsSectionContent>
      <SettingsRow setting={entries.avatar}>
        <ProfileAvatarField user={user} setUser={setUser} />
      </SettingsRow>
      <SettingsRow setting={entries.email}>
        <span className="break-all text-secondary-foreground text-sm">{user.email}</span>
      </SettingsRow>
      {TEXTS.map(({ field, setting, id, autoComplete }) => (
        <SettingsRow
          key={field}
          setting={setting}
          subTitle={isSynced(user, field) ? "Kept in sync by your organization's directory." : undefined}
          htmlFor={id}
          className="py-3"
        >
          <SettingsField>
            <Input
              id={id}
              value={user[field] ?? ""}
              onChange={(event) => void setUser({ [field]: event.target.value })}
              maxLength={MAX_NAME_LENGTH}
              disabled={isSynced(user, field)}
              autoComplete={autoComplete}
              analyticsId={id}
              analyticsCategory="settings"
              className="h-8"
            />
          </SettingsField>
        </SettingsRow>
      ))}
      <SettingsRow
        setting={entries.description}
        htmlFor={DESCRIPTION_ID}
        below={
          <Textarea
            id={DESCRIPTION_ID}
            value={user.description ?? ""}
            onChange={(event) => void setUser({ description: event.target.value })}
            maxLength={MAX_DESCRIPTION_LENGTH}
            analyticsId={DESCRIPTION_ID}
            analyticsCategory="settings"
            className="min-h-15"
          />
        }
      />
      <LegacyCustomInstructionsField
        instructions={user.instructions}
        onChange={(instructions) => void setUser({ instructions })}
      />
    </SettingsSectionContent>
  );
}

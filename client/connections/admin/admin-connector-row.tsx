/*
 * Draws one connector as a card with its users, a star to recommend it and a switch to enable it.
 * Both controls save through the same mutation, so while one change is under way neither takes
 * another. The row keeps no copy of the flags: after a success the settings list is invalidated,
 * and the new state arrives through the `setting` prop.
 */
import type { OrgConnectorSetting, OrgConnectorSettingUpdate, User } from "@/api/types";
import { ConnectionUsersAvatar } from "@/client/connections/sharing/received/connection-users-avatar";
import { useApiMutation } from "@/client/core/api/queries";
import { userDisplayName } from "@/client/core/format/people";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Label } from "@/client/kit/forms/label";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { ConnectorCard } from "@/client/things/connection/cards/connector-card";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { invalidateConnectorSettings } from "./use-connector-settings";

/**
 * Saving names a setting by these three fields, so the id joins all of them, as in
 * "organization-mcp-notion". It serves as list key, element id and analytics id, and the label
 * finds its switch by it, so two rows must not share one.
 */
export function connectorSettingId({ scope, type, key }: OrgConnectorSetting): string {
  return `${scope}-${type}-${key}`;
}

interface AdminConnectorRowProps {
  readonly setting: OrgConnectorSetting;
  readonly usersById: ReadonlyMap<string, User>;
}

/** What the organisation decides about one connector. */
export function AdminConnectorRow({ setting, usersById }: AdminConnectorRowProps) {
  const { scope, type, key, name, description, creator, is_enabled, is_recommended } = setting;
  const id = connectorSettingId(setting);
  const { mutate, isPending } = useApiMutation("post", "/organization/connection_settings", {
    // Nothing has to be rolled back, because the controls show what `setting` says and not what
    // was pressed.
    onError: (error) => showErrorToast(error),
    async onSuccess(_data, _variables, _result, { client }) {
      showSuccessToast("Connection setting updated.");
      // Until the list says so, the row shows what held before, and takes no further change.
      await invalidateConnectorSettings(client);
    },
  });
  // Sends just the flags it is given. Switching off posts the three identifying fields and
  // `is_enabled: false`, without a word on the recommendation; the star posts its new value
  // together with `is_enabled` as it stands.
  const save = (changes: Pick<OrgConnectorSettingUpdate, "is_enabled" | "is_recommended">) =>
    mutate({ body: { scope, type, key, ...changes } });

  return (
    // Hidden, not absent, until somebody has decided: the row would be drawn anew, and the pressed switch lose its focus.
    <Tooltip content={`Configured by ${userDisplayName(creator ?? {})}.`} hidden={!creator}>
      <ConnectorCard
        role="group"
        aria-label={name}
        tabIndex={creator ? 0 : undefined}
        logo={<ConnectionLogo connection={setting} fallbackUrl={mcpLogoUrl} className="size-7" />}
        title={<span className="truncate">{name}</span>}
        subtitle={description}
      >
        <ConnectionUsersAvatar
          userIds={setting.connected_user_ids ?? []}
          usersById={usersById}
          maxDisplayed={3}
          className="shrink-0 -space-x-1"
        />
        {setting.can_recommend && (
          <RecommendStar
            setting={setting}
            isSaving={isPending}
            onToggle={() => save({ is_enabled, is_recommended: !is_recommended })}
          />
        )}
        <Label htmlFor={id} className="sr-only">
          Enable {name}
        </Label>
        <SettingsSwitch
          id={id}
          analyticsId={`admin-connection-${id}`}
          checked={is_enabled}
          onChange={(isEnabled) => save({ is_enabled: isEnabled })}
          disabled={isPending}
        />
      </ConnectorCard>
    </Tooltip>
  );
}

interface RecommendStarProps {
  readonly setting: OrgConnectorSetting;
  /**
   * True while any change to the row is being saved, not just one made with the star.
   */
  readonly isSaving: boolean;
  /**
   * Takes no value: the row works out the opposite of the current state.
   */
  readonly onToggle: () => void;
}

/** Recommends what people can set up. What is switched off can still lose its star. */
function RecommendStar({ setting, isSaving, onToggle }: RecommendStarProps) {
  // A connector that is off and has no star leaves the button disabled; one that is off but
  // starred keeps it usable, and pressing it can then only take the star away. During a save the
  // button is disabled yet can still hold focus, so somebody using the keyboard doesn't lose their
  // place.
  const { name, is_enabled, is_recommended } = setting;
  return (
    <Tooltip
      content={
        is_recommended
          ? "Remove recommendation."
          : "Mark as a recommended connector for users in this organization."
      }
    >
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={`Recommend ${name}`}
        aria-pressed={is_recommended}
        disabled={isSaving || !(is_enabled || is_recommended)}
        focusableWhenDisabled={isSaving}
        analyticsId={`admin-connection-recommend-${connectorSettingId(setting)}`}
        analyticsCategory="settings"
        onClick={onToggle}
      >
        <Icon
          name="IconStar"
          filled={is_recommended}
          className={is_recommended ? "text-warning" : "text-icon-stroke"}
        />
      </Button>
    </Tooltip>
  );
}

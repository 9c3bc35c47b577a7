/*
 * Stacks everything about one channel in a single divided block: a head row with the main action,
 * a row for each installation, then the settings and the footnote if there are any. The channel
 * itself comes from context, the rest through props. A connection that must be renewed is looked
 * up among the installations and may replace the description in the head row.
 */
import type { OrgConnection } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { ChannelActionControl } from "../channel-action-control";
import { ChannelInstallationRow } from "../installations/channel-installation-row";
import { useReauthorizeConnection } from "../installations/use-reauthorize-connection";
import { useOrgChannelContext } from "../org-channel-context";
import type { OrgChannelLayoutProps } from "../org-channel-layout";
import { ChannelFootnote } from "../settings/channel-footnote";

/** A channel among others, with everything there is to set about it. */
export function OrgChannelCard({ action, installations, settings, footnote }: OrgChannelLayoutProps) {
  const { Logo, legacyLabel, description } = useOrgChannelContext().channel;
  // Its reason is shown in the head row only when there is no action or the action is "connect".
  // With "add", "enable" or "disconnect" the description stays, even if a connection is broken.
  const broken = useReauthorizeConnection(installations);
  // Of several workspaces, each says for itself what it lacks.
  const isAboutOne = !action || action.kind === "connect";
  // The action is null when a channel with a single connection has it already. The right side of
  // the head row is then empty, and the controls are in the installation's row.
  return (
    <SettingsSectionContent className="divide-y divide-border">
      <SettingsRow
        Icon={Logo}
        iconClassName="size-8 p-1"
        label={legacyLabel}
        subTitle={isAboutOne && broken ? <ReconnectNotice connection={broken} /> : description}
      >
        {action && (
          // While somebody connects, the way there can be copied beside it.
          <div className="flex items-center justify-end gap-1">
            <ChannelActionControl action={action} isConnected={installations.length > 0} />
          </div>
        )}
      </SettingsRow>
      {installations.map((installation) => (
        <ChannelInstallationRow key={installation.connection.id} installation={installation} />
      ))}
      {settings}
      {footnote && <ChannelFootnote className="py-3">{footnote}</ChannelFootnote>}
    </SettingsSectionContent>
  );
}

/**
 * The reason is rendered as Markdown and may contain links, so their look is set from the wrapper
 * by descendant selectors. Breaking anywhere, together with a minimum width of zero, lets a long
 * word wrap instead of widening the row.
 */
function ReconnectNotice({ connection }: { readonly connection: OrgConnection }) {
  return (
    <div className="flex items-start gap-1.5 wrap-anywhere [&_a]:text-link [&_a]:underline">
      <Icon
        name="IconTriangleExclamation"
        filled
        size={14}
        aria-label="Needs reconnecting"
        className="mt-px shrink-0 text-warning"
      />
      <div className="min-w-0">
        <Markdown>{connection.reauthorize_description}</Markdown>
      </div>
    </div>
  );
}

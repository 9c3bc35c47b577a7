/*
 * Lists the spaces that one type of connection unlocks, as rows with an icon, a description and a
 * link to open them. The server's list of spaces is filtered and joined with the client's own
 * destinations, and the sentence above the rows is worded from the result.
 */
import { DetailListRow, DetailSection } from "@/client/connections/detail-page/detail-section";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSpaces } from "@/client/core/queries/spaces";
import { AppLink } from "@/client/kit/basics/app-link";
import { CardList } from "@/client/kit/basics/card";
import { Icon } from "@/client/kit/icons/icon";
import { SPACE_DESTINATIONS } from "@/client/spaces/space-destinations";
import { isSpaceKey } from "@/client/things/connection/space-keys";
import { describeChannelSpaces } from "./describe-channel-spaces";

interface ChannelSpacesSectionProps {
  /** The type of connection that unlocks the spaces. */
  readonly connectionType: string;
  /**
   * Used only in the wording; the matching of spaces goes by connectionType.
   */
  readonly connectionName: string;
}

/** The pages that a channel brings to the main navigation. */
export function ChannelSpacesSection({ connectionType, connectionName }: ChannelSpacesSectionProps) {
  const { features } = useFeaturesConfig();
  // Filters and maps in one pass: an empty array drops the space. The isSpaceKey check comes first
  // because it narrows the key for the lookup in SPACE_DESTINATIONS, so keys the client doesn't
  // know are left out.
  const spaces = useSpaces().flatMap(({ key, name, available, unlocked_by }) =>
    isSpaceKey(key) && unlocked_by.connection_type === connectionType
      ? { key, name, available, ...SPACE_DESTINATIONS[key] }
      : [],
  );
  // This has to come before the description is built: every() is true for an empty list, which
  // would then read as connected with a count of 0.
  if (spaces.length === 0) return null;
  return (
    <DetailSection
      title="Spaces"
      count={spaces.length}
      description={describeChannelSpaces({
        connectionName,
        count: spaces.length,
        connected: spaces.every(({ available }) => available),
        customizable: features.navigation_rail_customization === true,
      })}
    >
      <CardList>
        {spaces.map(({ key, name, available, to, icon, description }) => (
          <DetailListRow
            key={key}
            icon={<Icon name={icon} />}
            title={name}
            detail={description}
            trailing={
              available && (
                <AppLink
                  to={to}
                  variant="secondary"
                  size="sm"
                  aria-label={`Open ${name}`}
                  analyticsId={`open-space-${key}`}
                  analyticsCategory="channel-page"
                >
                  Open
                </AppLink>
              )
            }
          />
        ))}
      </CardList>
    </DetailSection>
  );
}

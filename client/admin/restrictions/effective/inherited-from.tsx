/*
 * Names the sources of an access as a row of small chips. `sourcesOf` gives the list, `SourceChip`
 * picks the wording and picture by kind, and `Chip` gives them all the same shape. Names come with
 * the source itself, so the text is there at once; only the picture of a group needs a request,
 * and that of an organization is taken from the session.
 */
import type { ReactNode } from "react";
import type { EffectiveAccess, RestrictionSource } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { Badge } from "@/client/kit/basics/badge";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { MINUTE_MS } from "@/shared/durations";
import { sourcesOf } from "./policy-overview";

/**
 * The same group can be a source in many rows. Within this time, a newly mounted chip uses the
 * cached group and asks for nothing.
 */
const GROUP_FRESH_MS = 5 * MINUTE_MS;

interface InheritedFromProps {
  readonly access: EffectiveAccess;
  readonly className?: string;
}

/** Names whose restrictions an access comes from. Nothing where it comes from nobody's. */
export function InheritedFrom({ access, className }: InheritedFromProps) {
  const sources = sourcesOf(access);
  // Returning here keeps the words "Inherited from" from standing alone.
  if (sources.length === 0) return null;
  return (
    <div className={cn("flex flex-wrap items-center gap-1 text-secondary-foreground text-xs", className)}>
      Inherited from
      {sources.map((source) => (
        <SourceChip key={`${source.kind}:${source.id}`} source={source} />
      ))}
    </div>
  );
}

function SourceChip({ source }: { readonly source: RestrictionSource }) {
  switch (source.kind) {
    case "organization":
      return (
        <Chip kind="Organization" name={source.name}>
          <OrganizationLogo organizationId={source.id} />
        </Chip>
      );
    case "user_group":
      return (
        <Chip kind="Group" name={source.name}>
          <SourceGroupIcon groupId={source.id} />
        </Chip>
      );
    case "agent":
      return (
        <Chip kind="Automation" name={source.name}>
          <Icon name="IconPlay" size={12} />
        </Chip>
      );
    // A kind not handled above gets no chip, as there is no wording or picture for it.
    default:
      return null;
  }
}

interface ChipProps {
  readonly kind: string;
  readonly name: string;
  /** The picture. */
  readonly children: ReactNode;
}

/**
 * The kind is shown to the eye only by the picture, so it is also written out for screen readers:
 * "Group: Design".
 */
function Chip({ kind, name, children }: ChipProps) {
  return (
    <Badge variant="secondary" size="sm" className="min-w-0 max-w-full shrink">
      {children}
      <span className="sr-only">{kind}: </span>
      <span className="truncate">{name}</span>
    </Badge>
  );
}

function OrganizationLogo({ organizationId }: { readonly organizationId: string }) {
  const organization = useSession().user?.organization;
  // The session knows just the viewer's own organization, so its logo is used only if the ids
  // match. With another id, no file or no address, the building icon stands in.
  const logo = organization?.id === organizationId && organization.icon_file?.signed_url;
  if (!logo) return <Icon name="IconBuilding" size={12} />;
  return <img src={logo} alt="" className="size-3 shrink-0 rounded-xs object-cover" />;
}

function SourceGroupIcon({ groupId }: { readonly groupId: string }) {
  // While the group loads, or if it can't be read, both values are undefined and the icon is drawn
  // without them. The chip keeps its name either way.
  const group = useApiQuery(
    "get",
    "/groups/{group_id}",
    { params: { path: { group_id: groupId } } },
    { staleTime: GROUP_FRESH_MS },
  ).data?.data;
  return <GroupIcon icon={group?.icon} iconUrl={group?.icon_url} className="size-3 text-xxs" />;
}

/*
 * Draws one system of a policy as a list item, with its access and sources if they differ from the
 * default, and its resources in a panel that folds out. The schema entry of the system only helps
 * to put names to levels, actions and types, so the row still works when there is none. Resources
 * go through `EffectiveResourceRow`, which always shows the access and looks its names up in the
 * same schema entry. `AccessBadge` is shared with the view that shows the default access.
 */
import type {
  EffectiveAccess,
  EffectiveResourceRestriction,
  EffectiveSystemRestriction,
  RestrictionSystemSchema,
} from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { Badge } from "@/client/kit/basics/badge";
import {
  Collapsible,
  CollapsibleChevron,
  CollapsiblePanel,
  CollapsibleTrigger,
} from "@/client/kit/basics/collapsible";
import { ResourceIcon, SystemLogo } from "@/client/things/restriction/editors/restriction-icons";
import { InheritedFrom } from "./inherited-from";
import { accessText, isSameAccess } from "./policy-overview";

interface EffectiveSystemRowProps {
  readonly restriction: EffectiveSystemRestriction;
  readonly defaultAccess: EffectiveAccess;
  /** Missing for a system that the service no longer lists. */
  readonly system: RestrictionSystemSchema | undefined;
}

/** What holds in one system, and in those of its resources for which something else does. */
export function EffectiveSystemRow({ restriction, defaultAccess, system }: EffectiveSystemRowProps) {
  const { key, label, access, resource_overrides: resources = [] } = restriction;
  // Access equal to the default gets neither a badge nor its sources, as both already stand in the
  // default section. A system at "read_only" under a "read_only" default is here only for its
  // resources, and its head is just logo and name.
  const hasOwnAccess = !isSameAccess(access, defaultAccess);
  // Made once, because the plain row and the one that folds out share it. The logo gets a bare `{
  // key }` when the schema has no such system.
  const head = (
    <>
      <SystemLogo system={system ?? { key }} />
      <span className="min-w-0 truncate font-medium text-sm">{label}</span>
      {hasOwnAccess && <AccessBadge text={accessText(access, system?.access_levels, system?.action_types)} />}
    </>
  );
  // This is `false` when the access is the default one, and React draws nothing for that.
  const origin = hasOwnAccess && <InheritedFrom access={access} className="pl-6" />;
  // Without resources there is nothing to unfold, so the row is a plain item and not a button that
  // does nothing.
  if (resources.length === 0) {
    return (
      <li className="flex flex-col gap-1 py-2.5">
        <div className="flex min-h-6 min-w-0 items-center gap-2">{head}</div>
        {origin}
      </li>
    );
  }
  // The sources stand between the trigger and the panel: they are visible while the row is folded,
  // and they aren't part of the button's label. Resource keys join type and id, as in
  // "channel:launch", so equal ids of different types don't clash.
  return (
    <Collapsible render={<li />} className="flex flex-col gap-1 py-2.5">
      <CollapsibleTrigger
        analyticsId="user-restrictions-system-toggle"
        analyticsCategory="user-restrictions"
        render={<button type="button" />}
        className="flex min-h-6 w-full min-w-0 cursor-pointer items-center gap-2 rounded-sm text-left focus-visible:outline-2 focus-visible:outline-primary"
      >
        {head}
        <span className="ml-auto shrink-0 pl-2 text-secondary-foreground text-xs tabular-nums">
          {countOf(resources.length, "override")}
        </span>
        <CollapsibleChevron />
      </CollapsibleTrigger>
      {origin}
      <CollapsiblePanel>
        <ul aria-label={`${label} overrides`} className="flex flex-col gap-2 pt-1 pl-6">
          {resources.map((resource) => (
            <EffectiveResourceRow
              key={`${resource.resource_type}:${resource.resource_id}`}
              resource={resource}
              system={system}
            />
          ))}
        </ul>
      </CollapsiblePanel>
    </Collapsible>
  );
}

interface EffectiveResourceRowProps {
  readonly resource: EffectiveResourceRestriction;
  readonly system: RestrictionSystemSchema | undefined;
}

function EffectiveResourceRow({ resource, system }: EffectiveResourceRowProps) {
  // Levels for resources fall back to those of the system when the schema has none of its own. The
  // default applies to undefined only, not to null. Without a system, both are undefined and the
  // list of types is empty.
  const { resource_types: types = [], access_levels, resource_access_levels = access_levels } = system ?? {};
  // The type is worth a line only if the system has more than one. With a single type this is
  // `false`, and with an unknown one undefined; neither draws anything.
  const typeLabel = types.length > 1 && types.find(({ type }) => type === resource.resource_type)?.label;
  return (
    <li className="flex min-w-0 flex-col gap-0.5">
      <div className="flex min-h-6 min-w-0 items-center gap-2">
        <ResourceIcon
          icon={resource.resource_icon}
          imageUrl={resource.resource_image_url}
          typeIcon="IconFolder2"
          typeIconUrl={null}
          label={null}
        />
        <span className="min-w-0 truncate text-sm">{resource.resource_label || resource.resource_id}</span>
        <AccessBadge text={accessText(resource.access, resource_access_levels, system?.action_types)} />
      </div>
      {typeLabel && <p className="pl-6 text-secondary-foreground text-xs">{typeLabel}</p>}
      <InheritedFrom access={resource.access} className="pl-6" />
    </li>
  );
}

/** Actions can be many: they break into lines. */
export function AccessBadge({ text }: { readonly text: string }) {
  // The fixed height of a badge is lifted and wrapping allowed, so that a long list of actions
  // makes it grow instead of being cut off.
  return (
    <Badge variant="secondary" size="sm" className="h-auto min-h-5 min-w-0 shrink whitespace-normal">
      {text}
    </Badge>
  );
}

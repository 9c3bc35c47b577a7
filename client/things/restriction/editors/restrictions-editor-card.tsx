/*
 * Lays out the editor of a whole restriction policy, with the default access first and then a row
 * for each system override. The schema comes from a query and the policy from the parent, and the
 * two are matched by system key: listed systems without an override are offered for adding, the
 * others appear as rows. Edits go up through callbacks, to which a row adds its system's key, and
 * are seen here once a new `state` comes down.
 */
import type { LabelledRestrictionPolicy, RestrictionSystemSchema } from "@/api/types";
import { cn } from "@/client/kit/cn";
import type {
  RestrictionPolicy,
  SystemOverride,
} from "@/client/things/restriction/policy/restriction-policy";
import {
  schemaSystemFromPolicy,
  sortRestrictionSystems,
  sortSystemOverrides,
} from "@/client/things/restriction/policy/restriction-systems";
import type { RestrictionsEdits } from "@/client/things/restriction/state/use-restrictions-editor";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { DefaultAccessRow } from "./default-access-row";
import { SystemRestrictionRow } from "./system-restriction-row";
import { useRestrictionsSchema } from "./use-restrictions-schema";

interface SharedProps {
  /** The policy as stored: it names what the schema doesn't list. */
  readonly rawRestrictions: LabelledRestrictionPolicy | null | undefined;
  /** Why nothing can be changed; null where it can. */
  readonly disabledReason: string | null;
  readonly allowRemovingRequiredSystem?: boolean;
}

interface RestrictionsEditorCardProps extends SharedProps, RestrictionsEdits {
  readonly state: RestrictionPolicy;
  readonly className?: string;
}

/** Edits a whole policy: the default access, and each app for which something else holds. */
export function RestrictionsEditorCard({
  state,
  setDefaultAccess,
  addSystem,
  className,
  ...shared
}: RestrictionsEditorCardProps) {
  const schema = useRestrictionsSchema().data?.data;
  // Without the schema there are no levels to offer and no systems to add, so nothing is drawn,
  // not even the overrides already known.
  if (!schema) return null;
  // An override whose system isn't listed finds undefined here and is drawn all the same.
  const systems = new Map(schema.systems.map((system) => [system.key, system]));
  // Keeps a system from being offered twice: with Slack and GitHub listed and Slack overridden,
  // only GitHub can be added.
  const named = new Set(state.systemOverrides.map(({ systemKey }) => systemKey));
  // Compared with null and not tested for truth, so that a reason of whatever text disables the
  // card.
  const isDisabled = shared.disabledReason !== null;
  return (
    <SettingsSectionContent
      className={cn(
        "divide-y divide-border",
        // Its levels are still to be read: they don't fade a second time.
        isDisabled && "opacity-60 [&_button:disabled]:opacity-100",
        className,
      )}
    >
      <DefaultAccessRow
        availableSystems={sortRestrictionSystems(schema.systems.filter(({ key }) => !named.has(key)))}
        defaultAccessLevels={schema.default_access_levels}
        defaultAccess={state.defaultAccess}
        onDefaultAccessChange={setDefaultAccess}
        onAddSystem={addSystem}
        disabled={isDisabled}
        disabledTooltip={shared.disabledReason}
      />
      {sortSystemOverrides(state.systemOverrides, systems).map((restriction) => (
        <SystemRow
          key={restriction.systemKey}
          {...shared}
          restriction={restriction}
          system={systems.get(restriction.systemKey)}
        />
      ))}
    </SettingsSectionContent>
  );
}

/**
 * The callbacks come as the parent got them, with the system's key still to be given. Closures
 * made in the card for each row would be new on each render, and the rows of other systems would
 * see changed props.
 */
interface SystemRowProps extends SharedProps, Omit<RestrictionsEdits, "setDefaultAccess" | "addSystem"> {
  readonly restriction: SystemOverride;
  readonly system: RestrictionSystemSchema | undefined;
}

/** A component of its own, so that a change in one app leaves the rows of the others as they are. */
function SystemRow({
  restriction,
  system,
  rawRestrictions,
  disabledReason,
  allowRemovingRequiredSystem,
  updateSystemAccess,
  removeSystem,
  addResourceOverride,
  updateResourceOverrideAccess,
  removeResourceOverride,
}: SystemRowProps) {
  const { systemKey: key } = restriction;
  // A system that the schema doesn't list gets a schema made from its override and the stored
  // policy, and `isFallback` tells the row so. The key is filled in here, so the row itself
  // reports only accesses and resources.
  return (
    <SystemRestrictionRow
      restriction={restriction}
      schema={system ?? schemaSystemFromPolicy(restriction, rawRestrictions)}
      isFallback={!system}
      disabled={disabledReason !== null}
      disabledTooltip={disabledReason}
      allowRemovingRequiredSystem={allowRemovingRequiredSystem}
      onAccessChange={(access) => updateSystemAccess(key, access)}
      onRemove={() => removeSystem(key)}
      onAddResourceOverride={(resource) => addResourceOverride(key, resource)}
      onUpdateResourceOverrideAccess={(type, id, access) =>
        updateResourceOverrideAccess(key, type, id, access)
      }
      onRemoveResourceOverride={(type, id) => removeResourceOverride(key, type, id)}
    />
  );
}

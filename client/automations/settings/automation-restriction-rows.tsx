/*
 * Renders the editable list of restrictions: one row for the default access, then one for each app
 * with its own setting. It first waits for the schema, and for an installed automation also for
 * the effective policy, showing an error or a placeholder until then. After that the schema
 * supplies the apps and access levels, while the editor supplies the current settings and takes
 * the changes. Whom the automation runs as decides which controls are locked and whose name the
 * rows mention.
 */
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { CardList } from "@/client/kit/basics/card";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { DefaultAccessRow } from "@/client/things/restriction/editors/default-access-row";
import { SystemRestrictionRow } from "@/client/things/restriction/editors/system-restriction-row";
import { useRestrictionsSchema } from "@/client/things/restriction/editors/use-restrictions-schema";
import {
  schemaSystemFromPolicy,
  sortRestrictionSystems,
  sortSystemOverrides,
} from "@/client/things/restriction/policy/restriction-systems";
import type { RestrictionsEditor } from "@/client/things/restriction/state/use-restrictions-editor";
import type { useAutomationEffectivePolicy } from "@/client/things/restriction/state/use-restrictions-state";
import { runAsKind } from "./run-as/run-as";

/**
 * Shown on the default access when nothing else locks the rows.
 */
const CREATOR_ACCESS_MESSAGE =
  "This automation runs as its creator, so default access stays “No access”. Grant specific access with the app restrictions below.";

/**
 * Given to the rows as openingLock, apart from the general lock, so it doesn't set disabled by
 * itself.
 */
const CREATOR_ONLY = "Only the automation creator can let it do more while it runs as them.";

interface AutomationRestrictionRowsProps {
  readonly canvas: AutomationCanvas;
  readonly editor: RestrictionsEditor;
  readonly effectivePolicy: ReturnType<typeof useAutomationEffectivePolicy>;
  /**
   * Null means that the rows may be edited; any text both locks them and is shown as the reason.
   */
  readonly lockedReason: string | null;
}

/** The default access, and each app for which something else holds. */
export function AutomationRestrictionRows({
  canvas,
  editor,
  effectivePolicy,
  lockedReason,
}: AutomationRestrictionRowsProps) {
  const { user } = useSession();
  const schemaQuery = useRestrictionsSchema();
  const schema = schemaQuery.data?.data;
  // The policy of an installed automation comes with the effective one: before, there is nothing to change.
  const needed = canvas.source_template_canvas_id ? [schemaQuery, effectivePolicy] : [schemaQuery];
  // Data that has already arrived counts for more than an error: when a later refetch fails, the
  // rows stay. If both queries failed, the schema's error is shown first, and trying again
  // refetches just that one.
  const failed = needed.find(({ data, isError }) => !data && isError);
  if (failed) {
    return (
      <ErrorState
        title="Failed to load app restrictions"
        error={failed.error}
        onRetry={() => void failed.refetch()}
        isRetrying={failed.isFetching}
        analyticsCategory="agent-canvas"
      />
    );
  }
  // Nothing has failed here, but something needed is still on its way. Rows drawn now could let
  // people edit an installed automation's settings before its policy is known.
  if (!schema || needed.some(({ data }) => !data)) {
    return (
      <div className="transition-opacity delay-300 starting:opacity-0">
        <Skeleton className="h-20 w-full rounded-lg" />
      </div>
    );
  }

  const { state } = editor;
  // Looked up by key for sorting and for each row below. An app that has a setting but is missing
  // from the schema finds nothing here.
  const systems = new Map(schema.systems.map((system) => [system.key, system]));
  // Apps that already have a row are left out of those that can be added, so the same app can't be
  // picked a second time.
  const isNamed = (key: string) => state.systemOverrides.some(({ systemKey }) => systemKey === key);
  const runAs = canvas.prompt_blueprint.run_as_user ?? null;
  const runsAsCreator = runAsKind({ runAsUser: runAs, creator: canvas.creator }) === "creator";
  // For an automation that isn't installed the rows don't wait for this query, so its data may be
  // absent and both names are then undefined.
  const { grants_user_access: grantsAccess, user_policy: userPolicy } = effectivePolicy.data?.data ?? {};
  // Spread into every row. For an automation that runs as its creator, another person gets the
  // opening lock while disabled can still be false; the creator gets neither.
  const lock = {
    disabled: lockedReason !== null,
    disabledTooltip: lockedReason,
    openingLock: runsAsCreator && runAs?.id !== user?.id ? CREATOR_ONLY : null,
  };

  // The default access has a stricter lock than the rest: it is disabled for every automation that
  // runs as its creator, even for the creator. A general reason for the lock takes precedence in
  // the tooltip over the one about the creator.
  return (
    <CardList className="w-full">
      <DefaultAccessRow
        {...lock}
        availableSystems={sortRestrictionSystems(schema.systems.filter(({ key }) => !isNamed(key)))}
        defaultAccessLevels={schema.default_access_levels}
        defaultAccess={state.defaultAccess}
        onDefaultAccessChange={editor.setDefaultAccess}
        onAddSystem={editor.addSystem}
        defaultAccessDisabled={lock.disabled || runsAsCreator}
        defaultAccessDisabledTooltip={lockedReason ?? CREATOR_ACCESS_MESSAGE}
      />
      {sortSystemOverrides(state.systemOverrides, systems).map((restriction) => {
        const { systemKey: key } = restriction;
        // May be undefined for an app that the schema doesn't list. The row then gets a schema
        // made from the restriction itself, so that the setting stays visible.
        const system = systems.get(key);
        // The editor's functions want the app's key first, and the closures add it, so that a row
        // needs to know only its own resources. The user policy is withheld as null where user
        // access is granted, and a name is passed just when the automation runs as somebody other
        // than the viewer.
        return (
          <SystemRestrictionRow
            key={key}
            {...lock}
            restriction={restriction}
            schema={system ?? schemaSystemFromPolicy(restriction)}
            isFallback={!system}
            userPolicy={grantsAccess ? null : userPolicy}
            invokerDisplayName={runAs && runAs.id !== user?.id ? userDisplayName(runAs) : null}
            onAccessChange={(access) => editor.updateSystemAccess(key, access)}
            onRemove={() => editor.removeSystem(key)}
            onAddResourceOverride={(resource) => editor.addResourceOverride(key, resource)}
            onUpdateResourceOverrideAccess={(type, id, access) =>
              editor.updateResourceOverrideAccess(key, type, id, access)
            }
            onRemoveResourceOverride={(type, id) => editor.removeResourceOverride(key, type, id)}
          />
        );
      })}
    </CardList>
  );
}

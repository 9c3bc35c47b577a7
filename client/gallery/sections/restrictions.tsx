import { useState } from "react";
import type { AccessLevelKey, LabelledRestrictionPolicy, RestrictionSchema } from "@/api/types";
import { DefaultAccessRow } from "@/client/admin/restrictions/editors/default-access-row";
import { SystemRestrictionRow } from "@/client/admin/restrictions/editors/system-restriction-row";
import { useRestrictionsSchema } from "@/client/admin/restrictions/editors/use-restrictions-schema";
import {
  withoutResource,
  withoutSystem,
  withResource,
  withResourceAccess,
  withSystem,
  withSystemAccess,
} from "@/client/admin/restrictions/policy/edit-policy";
import { policyFromLabelledWire } from "@/client/admin/restrictions/policy/restriction-policy";
import {
  schemaSystemFromPolicy,
  sortRestrictionSystems,
} from "@/client/admin/restrictions/policy/restriction-systems";
import { Specimen } from "@/client/gallery/specimen";

const level = (key: AccessLevelKey, label: string) => ({ key, label });
const READ_ONLY = level("read_only", "Read only");
const NO_ACCESS = level("no_access", "No access");

const channel = (resource_id: string, resource_label: string, resource_kind: string) => ({
  resource_type: "channel",
  resource_id,
  resource_label,
  resource_url: `https://northwind.example/${resource_id}`,
  resource_kind,
});

const POLICY: LabelledRestrictionPolicy = {
  default_access: level("full_access", "Full access"),
  system_overrides: [
    {
      key: "slack",
      label: "Slack",
      access: READ_ONLY,
      resource_overrides: [
        { ...channel("all_channels", "All channels", ""), access: READ_ONLY },
        {
          ...channel("launch", "launch", "public"),
          access: [
            { type: "slack_read_messages", label: "Read messages" },
            { type: "slack_add_reaction", label: "Add reactions" },
          ],
        },
        { ...channel("support", "support", "shared"), access: NO_ACCESS },
      ],
    },
    { key: "linear", label: "Linear", access: NO_ACCESS, resource_overrides: [] },
    // The schema doesn't list it any more.
    { key: "warehouse", label: "Warehouse", access: READ_ONLY, resource_overrides: [] },
  ],
};

function Restrictions() {
  const schema = useRestrictionsSchema().data?.data;
  if (!schema) return <Specimen title="Restrictions">Sign in to Northwind.</Specimen>;
  return (
    <>
      <Specimen title="What the assistant may do" note="Nothing is saved here.">
        <Editor schema={schema} />
      </Specimen>
      <Specimen title="Only to read">
        <Editor schema={schema} disabledTooltip="Only admins can change this setting" />
      </Specimen>
    </>
  );
}

interface EditorProps {
  readonly schema: RestrictionSchema;
  readonly disabledTooltip?: string;
}

function Editor({ schema, disabledTooltip }: EditorProps) {
  const [policy, setPolicy] = useState(() => policyFromLabelledWire(POLICY));
  const lock = { disabled: disabledTooltip !== undefined, disabledTooltip };
  const isNamed = (key: string) => policy.systemOverrides.some(({ systemKey }) => systemKey === key);
  return (
    <div className="w-full max-w-180 divide-y divide-border rounded-lg border border-border px-4">
      <DefaultAccessRow
        {...lock}
        availableSystems={sortRestrictionSystems(schema.systems.filter(({ key }) => !isNamed(key)))}
        defaultAccessLevels={schema.default_access_levels}
        defaultAccess={policy.defaultAccess}
        onDefaultAccessChange={(defaultAccess) => setPolicy({ ...policy, defaultAccess })}
        onAddSystem={(system) => setPolicy(withSystem(policy, system))}
      />
      {policy.systemOverrides.map((restriction) => {
        const { systemKey: key } = restriction;
        const system = schema.systems.find((each) => each.key === key);
        return (
          <SystemRestrictionRow
            key={key}
            {...lock}
            restriction={restriction}
            schema={system ?? schemaSystemFromPolicy(restriction, POLICY)}
            isFallback={!system}
            onAccessChange={(access) => setPolicy(withSystemAccess(policy, key, access))}
            onRemove={() => setPolicy(withoutSystem(policy, key))}
            onAddResourceOverride={(resource) => setPolicy(withResource(policy, key, resource))}
            onUpdateResourceOverrideAccess={(resource_type, resource_id, access) =>
              setPolicy(withResourceAccess(policy, key, { resource_type, resource_id }, access))
            }
            onRemoveResourceOverride={(resource_type, resource_id) =>
              setPolicy(withoutResource(policy, key, { resource_type, resource_id }))
            }
          />
        );
      })}
    </div>
  );
}

export default { title: "Restrictions", view: Restrictions };

/*
 * Shows restrictions on what an assistant may do, as an editor and as the result for the signed-in
 * person. The restrictions schema has to arrive first, because none of the examples is mounted
 * without it. Both editors start from the same constant policy and save nowhere, whereas the last
 * example opens a view for the user of the current session.
 */
import { useState } from "react";
import type { AccessLevelKey, LabelledRestrictionPolicy } from "@/api/types";
import { EffectiveRestrictionView } from "@/client/admin/restrictions/effective/effective-restriction-view";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { RestrictionsEditorCard } from "@/client/things/restriction/editors/restrictions-editor-card";
import { useRestrictionsSchema } from "@/client/things/restriction/editors/use-restrictions-schema";
import { useRestrictionsEditor } from "@/client/things/restriction/state/use-restrictions-editor";

/**
 * Builds the pair of key and label that a labelled policy uses for an access level, with the key
 * checked against the API type.
 */
const level = (key: AccessLevelKey, label: string) => ({ key, label });
const READ_ONLY = level("read_only", "Read only");
const NO_ACCESS = level("no_access", "No access");

/**
 * Leaves out access on purpose: each use spreads the result and adds its own, either a level or a
 * list of actions.
 */
const channel = (resource_id: string, resource_label: string, resource_kind: string) => ({
  resource_type: "channel",
  resource_id,
  resource_label,
  resource_url: `https://northwind.example/${resource_id}`,
  resource_kind,
});

/**
 * Covers the different forms of access in one policy: a default, a level for a whole system, a
 * level for a single channel, and for "launch" a list of two permitted actions instead of a level.
 * Linear has an empty list of overrides, so its own level stands alone.
 */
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
  // Data is undefined until a schema has loaded, so the text below also stands in while the
  // request is under way.
  const schema = useRestrictionsSchema().data;
  if (!schema) return <Specimen title="Restrictions">Sign in to Northwind.</Specimen>;
  return (
    <>
      <Specimen title="What the assistant may do" note="Nothing is saved here.">
        <Editor disabledReason={null} />
      </Specimen>
      <Specimen title="Only to read">
        <Editor disabledReason="Only admins can change this setting" />
      </Specimen>
      <Specimen title="What holds for a person">
        <Effective />
      </Specimen>
    </>
  );
}

function Editor({ disabledReason }: { readonly disabledReason: string | null }) {
  // The save handler resolves at once without doing anything, so the editor can go through its
  // whole save flow and the policy constant stays as it is.
  const editor = useRestrictionsEditor({ initialPolicy: POLICY, onSave: async () => {}, syncKey: "gallery" });
  return (
    <RestrictionsEditorCard
      {...editor}
      rawRestrictions={POLICY}
      disabledReason={disabledReason}
      className="max-w-180"
    />
  );
}

function Effective() {
  const { user } = useSession();
  const [isOpen, setIsOpen] = useState(false);
  // Comes after the hooks, since React needs them to run in the same order on each render.
  if (!user) return null;
  return (
    <>
      <Button variant="outline" size="sm" onClick={() => setIsOpen(true)}>
        Show restrictions
      </Button>
      <EffectiveRestrictionView
        open={isOpen}
        onOpenChange={setIsOpen}
        userId={user.id}
        displayName={userDisplayName(user)}
      />
    </>
  );
}

export default { title: "Restrictions", view: Restrictions };

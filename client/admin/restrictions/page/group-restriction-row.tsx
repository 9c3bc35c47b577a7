/*
 * Draws one group as a collapsible list item whose head sums up the group's policy and whose panel
 * holds the means to change it. The policy state comes from one hook, fed with the group's policy
 * and the organisation's, and goes to the head and the editor alike, so that both show the same
 * values. Whether the row is open belongs to the caller, while the row itself holds only whether
 * somebody has asked for an editor. One button serves both directions: it brings up the editor, or
 * takes the overrides away after a confirmation.
 */
import { type Ref, useState } from "react";
import type { Group, LabelledRestrictionPolicy } from "@/api/types";
import { countOf, pluralize } from "@/client/core/format/words";
import { Badge } from "@/client/kit/basics/badge";
import {
  Collapsible,
  CollapsibleChevron,
  CollapsiblePanel,
  CollapsibleTrigger,
} from "@/client/kit/basics/collapsible";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button } from "@/client/kit/buttons/button";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { RestrictionsEditorCard } from "@/client/things/restriction/editors/restrictions-editor-card";
import { useRestrictionsSchema } from "@/client/things/restriction/editors/use-restrictions-schema";
import type { RestrictionPolicy } from "@/client/things/restriction/policy/restriction-policy";
import { useGroupRestrictionsState } from "@/client/things/restriction/state/use-org-restrictions-state";

interface GroupRestrictionRowProps {
  readonly group: Group;
  /** The organisation's own policy. */
  readonly defaultPolicy: LabelledRestrictionPolicy | null | undefined;
  /**
   * The caller holds this, so that a link can open the row from outside.
   */
  readonly isOpen: boolean;
  readonly onOpenChange: (isOpen: boolean) => void;
  /**
   * Null lets people edit. A text disables the button below and explains why, and the editor gets
   * it as well.
   */
  readonly disabledReason: string | null;
  /**
   * Reaches the `li` itself, which the list needs in order to scroll to it.
   */
  readonly ref?: Ref<HTMLLIElement> | undefined;
}

/** A group, under which its own restrictions are edited. Draws an `li`. */
export function GroupRestrictionRow({
  group,
  defaultPolicy,
  isOpen,
  onOpenChange,
  disabledReason,
  ref,
}: GroupRestrictionRowProps) {
  const { showDestructiveAlert } = useAlert();
  // The reset and the default flag stay with this row. Everything else the hook returns is handed
  // on to the editor card as it is.
  const { resetToDefault, isDefault, ...editor } = useGroupRestrictionsState(
    group.id,
    group.policy,
    defaultPolicy,
  );
  // Pressing "Customize restrictions" saves nothing. It sets this flag, and the group keeps its
  // "Default" badge until its policy state stops being the default.
  const [isCustomizing, setIsCustomizing] = useState(false);
  // A group with its own policy has an editor whatever the flag says. A group on the defaults has
  // one only after the button was pressed.
  const hasEditor = !isDefault || isCustomizing;

  const askToClear = async () => {
    const isConfirmed = await showDestructiveAlert("Clear restriction overrides?", {
      description:
        "This removes all custom restrictions for this group and reverts to organization defaults.",
      confirmLabel: "Clear overrides",
    });
    // Cancelling leaves both the policy and the open editor as they were.
    if (!isConfirmed) return;
    await resetToDefault();
    // The flag may still be set from the time the group was first customized. Left so, it would
    // keep the editor on screen although the group is back on the defaults.
    setIsCustomizing(false);
  };

  // The collapsible renders as an `li`, since its parent is a list. A group without a policy hands
  // the organisation's to the editor as its raw restrictions, so that editing starts from what
  // holds now.
  return (
    <Collapsible
      open={isOpen}
      onOpenChange={onOpenChange}
      render={<li ref={ref} />}
      className="scroll-mt-16 border-border border-b last:border-b-0"
    >
      <GroupHead group={group} state={editor.state} isDefault={isDefault} />
      <CollapsiblePanel>
        <div className="flex flex-col gap-3 pt-2 pr-4 pb-4 pl-10">
          <p className="text-pretty text-secondary-foreground text-xs">
            {isDefault
              ? "Members of this group use the organization restrictions. Add a group policy below to customize their effective restrictions."
              : "These values override the organization restrictions at matching default, app, and resource levels for members of this group."}
          </p>
          {hasEditor && (
            <RestrictionsEditorCard
              {...editor}
              rawRestrictions={group.policy ?? defaultPolicy}
              disabledReason={disabledReason}
              allowRemovingRequiredSystem
              className="rounded-none border-0 border-border border-y bg-transparent px-0"
            />
          )}
          <DisabledReason reason={disabledReason} className="self-start">
            <Button
              variant="outline"
              size="sm"
              className="self-start"
              disabled={disabledReason !== null}
              analyticsId={hasEditor ? "group-restrictions-clear-overrides" : "group-restrictions-customize"}
              analyticsCategory="org-restrictions"
              onClick={() => (hasEditor ? void askToClear() : setIsCustomizing(true))}
            >
              {hasEditor ? "Clear overrides" : "Customize restrictions"}
            </Button>
          </DisabledReason>
        </div>
      </CollapsiblePanel>
    </Collapsible>
  );
}

interface GroupHeadProps {
  readonly group: Group;
  readonly state: RestrictionPolicy;
  readonly isDefault: boolean;
}

function GroupHead({ group, state, isDefault }: GroupHeadProps) {
  const { name, icon, icon_url, source, member_count: memberCount = 0 } = group;
  // Asked for on every render although a group on the defaults doesn't show it, because hooks must
  // not be called conditionally.
  const summary = useGroupRestrictionSummary(state);
  return (
    <CollapsibleTrigger
      analyticsId="group-restrictions-toggle"
      analyticsCategory="org-restrictions"
      render={<button type="button" />}
      className="flex min-h-14 w-full min-w-0 cursor-pointer items-center gap-3 px-4 py-2 text-left hover:bg-accent focus-visible:outline-2 focus-visible:outline-primary focus-visible:-outline-offset-2"
    >
      <CollapsibleChevron />
      <IconTile>
        <GroupIcon icon={icon} iconUrl={icon_url} />
      </IconTile>
      <span className="flex min-w-0 flex-1 flex-col gap-0.5">
        <span className="flex min-w-0 items-center gap-1.5">
          <span className="truncate font-medium text-sm">{name}</span>
          <Badge variant={isDefault ? "secondary" : "outline"} size="sm">
            {isDefault ? "Default" : "Custom"}
          </Badge>
          {source === "scim" && (
            <Badge variant="secondary" size="sm">
              External
            </Badge>
          )}
        </span>
        <span className="truncate text-secondary-foreground text-xs">
          {isDefault ? "Uses organization restrictions" : summary}
        </span>
      </span>
      <span className="@max-lg:hidden shrink-0 text-secondary-foreground text-xs tabular-nums">
        {countOf(memberCount, "member")}
      </span>
    </CollapsibleTrigger>
  );
}

/** A policy in a few words. */
function useGroupRestrictionSummary({ defaultAccess, systemOverrides }: RestrictionPolicy): string {
  // The outer `data` is the query's result and the inner one the body's own field. Both steps give
  // undefined until the schema has loaded.
  const levels = useRestrictionsSchema().data?.data.default_access_levels;
  const level = levels?.find(({ key }) => key === defaultAccess)?.label ?? "Full access";
  const count = systemOverrides.length;
  // Two overrides with read-only access give "Default access: Read only; 2 app overrides". With
  // none, the part after the level is left out.
  const overrides = count > 0 ? `; ${count} app ${pluralize("override", count)}` : "";
  return `Default access: ${level}${overrides}`;
}

/*
 * Edits the restrictions that new automations start with and offers to replace them with a
 * ready-made restricted preset. One state hook serves both ways: the card gets its editing
 * functions, the button its function for applying a preset. The preset goes through a confirmation
 * first, because it overwrites what was set by hand.
 */
import type { LabelledRestrictionPolicy, OrganizationRestrictions } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { RestrictionsEditorCard } from "@/client/things/restriction/editors/restrictions-editor-card";
import { useOrgRestrictionsState } from "@/client/things/restriction/state/use-org-restrictions-state";
import { restrictionSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/restrictions";
import { RestrictionsSectionTitle } from "./restrictions-section-title";

interface DefaultAutomationRestrictionsProps {
  readonly restrictions: OrganizationRestrictions;
  /**
   * Null where the policy may be edited. Otherwise it disables both the editor and the preset
   * button.
   */
  readonly disabledReason: string | null;
}

/** The policy with which new automations begin. */
export function DefaultAutomationRestrictions({
  restrictions: { default_agent_policy: policy, restricted_preset: preset },
  disabledReason,
}: DefaultAutomationRestrictionsProps) {
  const { showConfirmAlert } = useAlert();
  // Takes out the two functions that only the button needs; all the rest goes to the editor card
  // unchanged. The string names the field of the organisation's restrictions that this editor
  // works on.
  const { applyPreset, matchesPolicy, ...editor } = useOrgRestrictionsState(
    policy,
    "default_agent_policy",
    null,
    Boolean(policy),
  );
  // A missing right to edit is named before a preset that is already in use. Only when neither
  // applies is this null and the button enabled.
  const presetReason =
    disabledReason ?? (matchesPolicy(preset) ? "The restricted preset is already in use" : null);

  // Gets the preset as an argument, since the button is drawn only where there is one and the type
  // there excludes a missing preset.
  const askToApply = async (preset: LabelledRestrictionPolicy) => {
    const isConfirmed = await showConfirmAlert("Use the restricted preset?", {
      description:
        "This replaces custom default automation restrictions with read-only access by default, plus full access to the current user's Slack conversation and email address. Existing automations are unchanged.",
      confirmLabel: "Use restricted",
    });
    // Declining leaves the policy as it was; nothing has been changed up to this point.
    if (isConfirmed) await applyPreset(preset);
  };

  // The card gets disabledReason and not presetReason, so the policy can still be edited by hand
  // while it equals the preset.
  return (
    <>
      <RestrictionsSectionTitle setting={entries.defaultAgent} isReady>
        {preset && (
          <DisabledReason reason={presetReason}>
            <Button
              variant="outline"
              size="sm"
              disabled={presetReason !== null}
              analyticsId="default-agent-restrictions-use-preset"
              analyticsCategory="org-restrictions"
              onClick={() => void askToApply(preset)}
            >
              Use restricted preset
            </Button>
          </DisabledReason>
        )}
      </RestrictionsSectionTitle>
      <RestrictionsEditorCard {...editor} rawRestrictions={policy} disabledReason={disabledReason} />
    </>
  );
}

/*
 * Shows and changes the organisation's access as two choices: whether there is any, and at which
 * level. Both come from the organisation's single entry in the permissions, and both go out
 * through the same update function. Without that function, or when the folder gives the access,
 * the level is shown as text.
 */
import type { Canvas } from "@/api/types";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { GeneralAccessSelect } from "@/client/things/sharing/grants/general-access-select";
import { LevelMenu, ReadOnlyPermissionLevel } from "@/client/things/sharing/grants/permission-level";
import type { UpdateOrgPermission } from "@/client/things/sharing/model/grant-requests";
import { findOrganizationGrant, isInheritedGrant } from "@/client/things/sharing/model/grants";
import { CANVAS_LEVELS, SHARE_CATEGORY } from "./canvas-levels";

interface OrganizationAccessRowProps {
  readonly canvas: Pick<Canvas, "permissions" | "canvas_type">;
  /** Without it the choice is only read. */
  readonly updateOrganizationPermission?: UpdateOrgPermission | undefined;
}

/** Whether everybody in the organisation gets in, and what they may do. */
export function OrganizationAccessRow({ canvas, updateOrganizationPermission }: OrganizationAccessRowProps) {
  // No entry means private. It is the presence of the entry, not its level, that sets the select
  // and lets a level appear.
  const entry = findOrganizationGrant(canvas.permissions ?? []);
  // What the folder gives can only be taken away there.
  const update = entry && isInheritedGrant(entry) ? undefined : updateOrganizationPermission;
  // Both uses below need an entry, so the fallback is seen only for an entry that carries no
  // level.
  const level = entry?.permission_level ?? "viewer";
  const organization = useOrganizationName();
  // Turns on two texts: the warning handed to the select, and an alert that stays for as long as
  // the organisation has access, whether or not it can be changed here.
  const isAutomation = isAutomationCanvasType(canvas);
  // Worded to follow both "will be" and "will also be", so the warning and the alert can share it.
  const runs =
    "able to see this automation's runs, which may include sensitive information from the connections of whoever ran it.";

  // Going from private to the organisation grants viewer, and only then does the level menu
  // appear. Going back passes null, so an earlier editor level is not remembered: the next switch
  // starts at viewer again.
  return (
    <>
      <GeneralAccessSelect
        value={entry ? "organization" : "private"}
        onChange={
          update &&
          ((value) => void (value === "private" ? update(null) : update("viewer", { enable: true })))
        }
        organizationWarning={isAutomation ? `Everyone in ${organization} will be ${runs}` : undefined}
        analyticsId="permission-dropdown"
        optionAnalyticsIdPrefix="share-canvas"
        analyticsCategory={SHARE_CATEGORY}
      >
        {entry && update && (
          <LevelMenu
            level={level}
            levels={CANVAS_LEVELS.organization}
            onChange={(next) => void update(next)}
            triggerId="permission-level-dropdown"
            analyticsCategory={SHARE_CATEGORY}
          />
        )}
        {entry && !update && <ReadOnlyPermissionLevel level={level} />}
      </GeneralAccessSelect>
      {isAutomation && entry && (
        <Alert variant="warning" className="my-1">
          <Icon name="IconCircleInfo" />
          <AlertDescription>{`Everyone in ${organization} will also be ${runs}`}</AlertDescription>
        </Alert>
      )}
    </>
  );
}

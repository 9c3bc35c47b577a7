/*
 * Shows one organisation-wide access setting for many canvases that may differ in it. The level of
 * each canvas is read from its grants, and the select shows either the choice made in the dialog
 * or what the canvases have now. The choice itself is held by the parent, and nothing is saved
 * here. The notes below count canvases with access that this select doesn't take away.
 */
import type { Canvas } from "@/api/types";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { READ_OR_WRITE } from "@/client/things/sharing/dialog/canvas-levels";
import { OrganizationGrantSelect } from "@/client/things/sharing/grants/organization-grant-select";
import {
  findOrganizationGrant,
  isInheritedGrant,
  isPublicGrant,
  makeGrant,
} from "@/client/things/sharing/model/grants";
import type { OrganizationChoice } from "./merge-bulk-share-grants";
import { canvasNoun } from "./selection-texts";

interface BulkOrganizationAccessProps {
  /** At least one. */
  readonly canvases: readonly Canvas[];
  readonly choice: OrganizationChoice;
  readonly onChoiceChange: (choice: OrganizationChoice) => void;
}

/** Whether everybody in the organisation gets in, and what of it can only be changed elsewhere. */
export function BulkOrganizationAccess({ canvases, choice, onChoiceChange }: BulkOrganizationAccessProps) {
  // One entry per canvas, null where the organisation has no grant. Levels of viewer and null make
  // two distinct values and so count as mixed.
  const levels = canvases.map(organizationLevel);
  const isMixed = new Set(levels).size > 1;
  // Compared with undefined on purpose: null is a real choice, meaning no access, and a fallback
  // with ?? would replace it by the first canvas's level.
  const level = choice === undefined ? levels[0] : choice;
  const inherited = canvases.filter(isSharedByFolder).length;
  // Counts canvases, not grants, so one with several matching entries still adds 1.
  const open = canvases.filter(({ permissions }) => permissions?.some(isPublicGrant)).length;
  const organization = useOrganizationName();
  return (
    <>
      <OrganizationGrantSelect
        permissions={level ? [makeGrant({ grantee_type: "organization", permission_level: level })] : []}
        levels={READ_OR_WRITE}
        defaultLevel="viewer"
        updateOrgPermission={onChoiceChange}
        mixed={
          isMixed ? { selected: choice === undefined, onSelect: () => onChoiceChange(undefined) } : undefined
        }
        analyticsCategory="bulk-share-canvas-dialog"
      />
      {inherited > 0 && (
        <Note>
          {inherited === 1
            ? `1 ${canvasNoun(1)} is shared with ${organization} through its folder. Change the folder's sharing to restrict it.`
            : `${inherited} ${canvasNoun(inherited)} are shared with ${organization} through their folder. Change the folders' sharing to restrict them.`}
        </Note>
      )}
      {open > 0 && (
        <Note>
          {`${open} ${canvasNoun(open)} can also be viewed by anyone with the link. Turn that off in ${open === 1 ? "its" : "their"} share settings.`}
        </Note>
      )}
    </>
  );
}

/**
 * An absent access list and a list without an organisation grant both give null, so they don't
 * make the selection look mixed.
 */
function organizationLevel({ permissions }: Canvas) {
  return findOrganizationGrant(permissions ?? [])?.permission_level ?? null;
}

/**
 * Both conditions must hold for the same entry: a person's inherited grant doesn't count, nor does
 * an organisation grant set on the canvas itself.
 */
function isSharedByFolder({ permissions }: Canvas): boolean {
  return (
    permissions?.some((entry) => entry.grantee_type === "organization" && isInheritedGrant(entry)) ?? false
  );
}

function Note({ children }: { readonly children: string }) {
  return <p className="text-secondary-foreground text-xs">{children}</p>;
}

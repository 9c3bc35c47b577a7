/*
 * Shows the list of people and groups with access to a folder, in an editable form, one without
 * levels and one to read only. The editable ones keep the grants in state and pass a replace
 * function that imitates a save: it waits, then merges the submitted list into the rows on show.
 * The version to read gets no such function.
 */
import { useState } from "react";
import type { CanvasPermission, PermissionGrant, PermissionLevel } from "@/api/types";
import { Specimen } from "@/client/gallery/specimen";
import { ShareGrantsContent } from "@/client/things/sharing/grants/share-grants-content";
import { makeGrant } from "@/client/things/sharing/model/grants";

const LEVELS = {
  user: ["viewer", "editor", "owner"],
  group: ["viewer", "editor"],
  admins: ["viewer", "editor"],
  organization: ["viewer", "editor"],
} as const;

/**
 * The extra fields are spread last, so they can override what comes before them, as the creator's
 * and the inherited entry do with source and mutable.
 */
const person = (id: string, full_name: string, permission_level: PermissionLevel, more = {}) =>
  makeGrant({
    grantee_type: "user",
    grantee_user: { id, full_name, email: `${id}@northwind.example` },
    permission_level,
    ...more,
  });

const PEOPLE: CanvasPermission[] = [
  person("ana", "Ana Ruiz", "owner", { source: "creator", mutable: false }),
  person("ben", "Ben Okafor", "editor"),
  person("mila", "Mila Novak", "viewer", { source: "inherited", mutable: false }),
  makeGrant({
    grantee_type: "group",
    grantee_group: { id: "product", name: "Product", icon: "IconLightbulb" },
    permission_level: "editor",
  }),
  makeGrant({ grantee_type: "admins", permission_level: "editor" }),
];

const common = {
  levels: LEVELS,
  defaultLevel: "viewer",
  entityLabel: "folder",
  analyticsCategory: "gallery",
} as const;

function Sharing() {
  return (
    <>
      <Specimen title="Who has access" note="Each change is saved at once; here that takes a second.">
        <Changeable />
      </Specimen>
      <Specimen title="Without levels">
        <Changeable hideLevels />
      </Specimen>
      <Specimen title="Only to read">
        <div className="w-110">
          <ShareGrantsContent {...common} permissions={PEOPLE} />
        </div>
      </Specimen>
    </>
  );
}

const SAVE_MS = 1000;

function Changeable({ hideLevels = false }: { readonly hideLevels?: boolean }) {
  // Both editable examples start from the same array. The merge builds new arrays and objects, so
  // neither changes what the other shows.
  const [permissions, setPermissions] = useState(PEOPLE);
  const replace = async (list: PermissionGrant[]) => {
    await new Promise((resolve) => setTimeout(resolve, SAVE_MS));
    // Finds the submitted level for a row by type and id. Rows carry a nested user or group,
    // submitted entries a plain id, hence the two ways of reading it. For admins the ids can be
    // undefined on both sides, and then the type alone decides.
    const levelOf = ({ grantee_type, grantee_user, grantee_group }: CanvasPermission) =>
      list.find(
        (entry) =>
          entry.grantee_type === grantee_type &&
          (entry.grantee_user_id ?? entry.grantee_group_id) === (grantee_user?.id ?? grantee_group?.id),
      )?.permission_level;
    // A mutable row that the submitted list leaves out is removed, while one that isn't mutable
    // stays and keeps its level. If Ben comes back as "viewer", his row changes from "editor" to
    // "viewer".
    setPermissions((shown) =>
      shown
        .filter((entry) => !entry.mutable || levelOf(entry))
        .map((entry) => ({ ...entry, permission_level: levelOf(entry) ?? entry.permission_level })),
    );
  };
  return (
    <div className="w-110">
      <ShareGrantsContent {...common} permissions={permissions} replace={replace} hideLevels={hideLevels} />
    </div>
  );
}

export default { title: "Sharing", view: Sharing };

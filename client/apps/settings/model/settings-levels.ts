import type { PermissionLevelsByGrantee } from "@/client/things/sharing/model/grants";

/** Everybody in the organisation opens an app; its list says who may change it. */
export const APP_LEVELS: PermissionLevelsByGrantee = {
  user: ["editor", "owner"],
  group: ["editor", "owner"],
  admins: ["editor", "owner"],
  organization: ["editor"],
};

export const DATA_STORE_LEVELS: PermissionLevelsByGrantee = {
  user: ["viewer", "editor", "owner"],
  group: ["viewer", "editor"],
  admins: ["viewer", "editor"],
  organization: ["viewer", "editor"],
};

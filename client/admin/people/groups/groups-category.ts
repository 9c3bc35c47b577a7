/** Under which the controls of the groups page report. */
export const GROUPS_CATEGORY = "org-groups";

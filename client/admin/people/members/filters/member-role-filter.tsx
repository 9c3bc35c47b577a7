/*
 * Fits the single-choice filter to member roles, with undefined standing for no restriction.
 */
import { type MemberRole, memberRoles } from "../member-roles";
import { MemberChoiceFilter } from "./member-choice-filter";

interface MemberRoleFilterProps {
  readonly selectedRole: MemberRole | undefined;
  /**
   * Gets undefined in two cases: the filter is cleared, or the role that is selected is chosen
   * once more.
   */
  readonly onSelectedRoleChange: (role: MemberRole | undefined) => void;
}

/** Choosing the selected role again shows everybody. */
export function MemberRoleFilter({ selectedRole, onSelectedRoleChange }: MemberRoleFilterProps) {
  return (
    <MemberChoiceFilter
      name="Role"
      options={memberRoles}
      selected={selectedRole}
      onSelect={(role) => onSelectedRoleChange(role === selectedRole ? undefined : role)}
      isActive={selectedRole !== undefined}
      onClear={() => onSelectedRoleChange(undefined)}
    />
  );
}

/*
 * Fits the single-choice filter to the status of members, which unlike the role has a value at all
 * times. Clearing goes back to the default instead of to none.
 */
import type { User } from "@/api/types";
import { MemberChoiceFilter } from "./member-choice-filter";

type MemberStatus = NonNullable<User["status"]>;

/**
 * Decides both when the filter counts as active and what clearing returns to, so "active" shows a
 * filter at rest and "disabled" one that can be cleared.
 */
export const DEFAULT_MEMBER_STATUS: MemberStatus = "active";

const STATUSES: readonly { readonly id: MemberStatus; readonly label: string }[] = [
  { id: "active", label: "Active" },
  { id: "disabled", label: "Disabled" },
];

interface MemberStatusFilterProps {
  readonly selectedStatus: MemberStatus;
  readonly onSelectedStatusChange: (status: MemberStatus) => void;
}

export function MemberStatusFilter({ selectedStatus, onSelectedStatusChange }: MemberStatusFilterProps) {
  return (
    <MemberChoiceFilter
      name="Status"
      options={STATUSES}
      selected={selectedStatus}
      onSelect={onSelectedStatusChange}
      isActive={selectedStatus !== DEFAULT_MEMBER_STATUS}
      onClear={() => onSelectedStatusChange(DEFAULT_MEMBER_STATUS)}
    />
  );
}

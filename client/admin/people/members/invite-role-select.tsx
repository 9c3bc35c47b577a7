/*
 * Draws the dropdown for the role that goes with an invitation. The caller owns the value: a
 * choice goes up through onValueChange and comes back as value. Options extend the analytics id of
 * the select by their role, so "invite-members-role-select" becomes
 * "invite-members-role-select-admin".
 */
import { cn } from "@/client/kit/cn";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { type MemberRole, memberRoles } from "./member-roles";

/**
 * Select gets this list for its labels and the popup draws its options from it, so a role added to
 * memberRoles turns up in both.
 */
const ITEMS = memberRoles.map(({ id, label }) => ({ value: id, label }));

interface InviteRoleSelectProps {
  readonly value: MemberRole;
  readonly onValueChange: (role: MemberRole) => void;
  readonly disabled?: boolean;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
  readonly className?: string;
}

/** Chooses what somebody will be once they have followed their invitation. */
export function InviteRoleSelect({
  value,
  onValueChange,
  disabled = false,
  analyticsId,
  analyticsCategory,
  className,
}: InviteRoleSelectProps) {
  // An empty choice is dropped, so the caller's role can change but not be cleared.
  return (
    <Select
      items={ITEMS}
      value={value}
      onValueChange={(role) => role && onValueChange(role)}
      disabled={disabled}
    >
      <SelectTrigger
        aria-label="Role"
        analyticsId={analyticsId}
        analyticsCategory={analyticsCategory}
        // As high as the field for the address beside it.
        className={cn("h-9", className)}
      >
        <SelectValue />
      </SelectTrigger>
      <SelectContent align="end">
        {ITEMS.map(({ value: role, label }) => (
          <SelectItem
            key={role}
            value={role}
            analyticsId={`${analyticsId}-${role}`}
            analyticsCategory={analyticsCategory}
          >
            {label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}

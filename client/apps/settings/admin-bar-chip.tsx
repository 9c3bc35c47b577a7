/*
 * Draws one setting as an icon, a label and a row of parts with a dot before each. The chip is
 * plain text; the button wraps that same chip and hands its remaining props to the kit's button,
 * so both forms look alike.
 */
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

export const ADMIN_BAR_CATEGORY = "app-admin-bar";

interface AdminBarChipProps {
  readonly icon: IconName;
  readonly label: string;
  /** What is set, in few words each. */
  readonly parts: readonly string[];
}

/** Names a setting and says how it stands. */
export function AdminBarChip({ icon, label, parts }: AdminBarChipProps) {
  // A part's text is also its React key, so the parts of one chip have to differ from each other.
  return (
    <span className="flex items-center gap-1.5 font-normal text-xs">
      <Icon name={icon} size={14} className="shrink-0 text-icon-stroke" />
      <span className="text-secondary-foreground">{label}</span>
      {parts.map((part) => (
        <span key={part} className="flex items-center gap-1.5">
          <span aria-hidden className="size-0.75 shrink-0 rounded-full bg-icon-stroke" />
          <span className="max-w-64 truncate">{part}</span>
        </span>
      ))}
    </span>
  );
}

interface AdminBarButtonProps extends AdminBarChipProps, Omit<ButtonProps, "children"> {}

/** The same as a button that opens the setting. */
export function AdminBarButton({ icon, label, parts, ...props }: AdminBarButtonProps) {
  // The spread comes last, so a caller can override the variant, size and category given here.
  return (
    <Button variant="ghost" size="xs" analyticsCategory={ADMIN_BAR_CATEGORY} {...props}>
      <AdminBarChip icon={icon} label={label} parts={parts} />
    </Button>
  );
}

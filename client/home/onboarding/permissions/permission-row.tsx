import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Label } from "@/client/kit/forms/label";
import { Icon, type IconProps } from "@/client/kit/icons/icon";

interface PermissionRowProps {
  readonly icon: IconProps["name"];
  readonly label: string;
  readonly subtitle: string;
  readonly isGranted?: boolean;
  /** For a row that nobody grants, but whose choice is made. */
  readonly isIconGranted?: boolean;
  /** The id of the row's control, where it has one that the label can name. */
  readonly htmlFor?: string;
  readonly children: ReactNode;
}

/** One thing that the client may do, and the control that allows it. */
export function PermissionRow({
  icon,
  label,
  subtitle,
  isGranted = false,
  isIconGranted = isGranted,
  htmlFor,
  children,
}: PermissionRowProps) {
  return (
    <div
      className={cn(
        "flex flex-wrap items-center gap-x-4 gap-y-3 p-4 transition-colors",
        isGranted && "bg-success-subtle text-success-subtle-foreground",
      )}
    >
      <Icon
        name={icon}
        size={20}
        className={cn("shrink-0", isIconGranted ? "text-success" : "text-icon-stroke")}
      />
      <div className="grid min-w-0 flex-1 basis-48 gap-0.5">
        {htmlFor ? <Label htmlFor={htmlFor}>{label}</Label> : <p className="font-medium text-sm">{label}</p>}
        <p className={cn("text-pretty text-sm", !isGranted && "text-secondary-foreground")}>{subtitle}</p>
      </div>
      <div className="ms-auto flex min-w-0 max-w-56 items-center">{children}</div>
    </div>
  );
}

import { isStaticIconAddress } from "@/client/core/logos/logos";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** What became of a change that was proposed to an outside system; nothing while it waits for an answer. */
interface IntegrationStatus {
  readonly status?: string | null;
}

const OUTCOMES: ReadonlyMap<string | null | undefined, { readonly name: string; readonly color: string }> =
  new Map([
    ["accepted", { name: "Accepted", color: "bg-success" }],
    ["rejected", { name: "Rejected", color: "bg-destructive" }],
  ]);
const PENDING = { name: "Pending", color: "bg-main-500" };

const SIZES = {
  sm: { icon: "size-4", dot: "size-1.5" },
  md: { icon: "size-5", dot: "size-2" },
};

interface IntegrationStatusIconProps {
  /** The system's logo, or a name of the icon set; our own mark without one. */
  readonly icon?: string | null | undefined;
  readonly status?: IntegrationStatus | null | undefined;
  readonly size?: keyof typeof SIZES;
  readonly showTooltip?: boolean;
  readonly className?: string;
}

/** The system that a change is proposed to, with a dot that tells what became of it. */
export function IntegrationStatusIcon({
  icon,
  status,
  size = "sm",
  showTooltip = true,
  className,
}: IntegrationStatusIconProps) {
  const { name, color } = OUTCOMES.get(status?.status) ?? PENDING;
  return (
    <Tooltip content={name} disabled={!showTooltip}>
      <span role="img" aria-label={name} className="relative inline-flex shrink-0">
        <Mark icon={icon} className={cn(SIZES[size].icon, "object-contain", className)} />
        <span
          className={cn(
            "absolute -right-0.5 -bottom-0.5 rounded-full ring-2 ring-background",
            SIZES[size].dot,
            color,
          )}
        />
      </span>
    </Tooltip>
  );
}

function Mark({ icon, className }: Pick<IntegrationStatusIconProps, "icon" | "className">) {
  if (!icon) return <LogoMark className={className} />;
  if (isIconName(icon)) return <Icon name={icon} className={className} />;
  return <img src={icon} alt="" className={cn(className, isStaticIconAddress(icon) && "dark:invert")} />;
}

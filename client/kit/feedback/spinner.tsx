import { cn } from "@/client/kit/cn";
import { Icon, type IconProps } from "@/client/kit/icons/icon";

const SIZES_PX = { xs: 12, sm: 16, md: 24 };

interface SpinnerProps extends Omit<IconProps, "name" | "size"> {
  size?: keyof typeof SIZES_PX;
}

/** Says that something is on its way. Where words beside it say so too, `aria-label={undefined}` keeps it silent. */
export function Spinner({ size = "sm", className, ...props }: SpinnerProps) {
  return (
    <Icon
      name="IconLoader"
      aria-label="Loading"
      {...props}
      size={SIZES_PX[size]}
      className={cn("shrink-0 animate-spin text-icon-stroke", className)}
    />
  );
}

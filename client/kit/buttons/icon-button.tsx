import { Tooltip, type TooltipProps } from "@/client/kit/tooltips/tooltip";
import { Button, type ButtonProps } from "./button";

interface IconButtonProps
  extends Omit<ButtonProps, "aria-label">,
    Pick<TooltipProps, "side" | "keyboardBinding"> {
  /** Names the button, also in its tooltip. */
  readonly label: string;
}

/** A `button` that shows nothing but the icon it is given. */
export function IconButton({ label, side, keyboardBinding, variant = "ghost", ...props }: IconButtonProps) {
  return (
    <Tooltip content={label} side={side} keyboardBinding={keyboardBinding}>
      <Button {...props} variant={variant} aria-label={label} />
    </Tooltip>
  );
}

import { Button as BaseButton, type ButtonProps as BaseButtonProps } from "@base-ui/react/button";
import type { Ref } from "react";
import { cn } from "@/client/kit/cn";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { type ButtonVariantProps, buttonVariants } from "./button-variants";

export interface ButtonProps
  extends Omit<BaseButtonProps, "className" | "ref">,
    ButtonVariantProps,
    AnalyticsProps {
  className?: string | undefined;
  ref?: Ref<HTMLElement>;
}

/** The kit's button: a native `button` unless it is given another element to render. */
export function Button({
  variant,
  size,
  className,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: ButtonProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  return (
    <BaseButton
      {...props}
      className={cn(buttonVariants({ variant, size }), className)}
      onClick={handleClick}
    />
  );
}

// Triggers recognise what they render by this name, which minified code would lose.
Button.displayName = "Button";

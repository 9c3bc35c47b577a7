import type { ComponentPropsWithRef } from "react";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";

/** How a link looks: as text unless it is given a button's look, or none at all. */
export interface LinkLook extends ButtonVariantProps {
  unstyled?: boolean;
  className?: string | undefined;
}

export interface ExternalLinkProps
  extends PartProps<ComponentPropsWithRef<"a">>,
    Omit<LinkLook, "className">,
    AnalyticsProps {
  disabled?: boolean;
}

/** A link to an outside address, which opens in a browsing context of its own. Draws an `a`. */
export function ExternalLink({
  href,
  target = "_blank",
  rel = "noopener noreferrer",
  variant,
  size,
  unstyled,
  disabled = false,
  analyticsId,
  analyticsCategory,
  onClick,
  className,
  ...props
}: ExternalLinkProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  return (
    <a
      {...props}
      href={href || undefined}
      target={target}
      rel={rel}
      className={cn(
        linkClasses({ variant, size, unstyled, className }),
        disabled && "pointer-events-none opacity-50",
      )}
      onClick={handleClick}
    />
  );
}

export function linkClasses({ variant = "link", size = "fitContent", unstyled, className }: LinkLook) {
  return unstyled ? className : cn(buttonVariants({ variant, size }), className);
}

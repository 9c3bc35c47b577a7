import { type BadgeVariantProps, badgeVariants } from "@/client/kit/buttons/badge-variants";
import { cn } from "@/client/kit/cn";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";

/** A short label of a state, a count or a kind. Draws a `span` unless it is given another element. */
export function Badge({
  variant,
  size,
  rounded,
  render,
  className,
  ...props
}: RenderableProps<"span"> & BadgeVariantProps) {
  return renderElement({
    defaultTagName: "span",
    render,
    state: { slot: "badge" },
    props: { ...props, className: cn(badgeVariants({ variant, size, rounded }), className) },
  });
}

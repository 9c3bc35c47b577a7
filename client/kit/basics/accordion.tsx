/*
 * Wraps the Base UI accordion parts in the kit's look and marks them with `data-slot`. The root
 * keeps track of which sections are open; the parts here hold no state and only style what Base UI
 * reports through data attributes and CSS variables. A trigger and its content therefore belong
 * inside one item, and the items inside the root.
 */
import { Accordion as BaseAccordion } from "@base-ui/react/accordion";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { PartProps } from "@/client/kit/part-props";

/** A list of sections that open and close, one at a time unless it is `multiple`. */
export function Accordion<Value = unknown>(props: BaseAccordion.Root.Props<Value>) {
  return <BaseAccordion.Root data-slot="accordion" {...props} />;
}

export function AccordionItem({ className, ...props }: PartProps<BaseAccordion.Item.Props>) {
  // `className` is taken out of the props and merged, so a caller adds to the border classes
  // instead of replacing them.
  return (
    <BaseAccordion.Item
      data-slot="accordion-item"
      className={cn("border-border border-b last:border-b-0", className)}
      {...props}
    />
  );
}

export interface AccordionTriggerProps extends PartProps<BaseAccordion.Trigger.Props>, ButtonVariantProps {
  showChevron?: boolean;
}

/** Opens and closes its section. Draws a `button` inside a heading. */
export function AccordionTrigger({
  children,
  className,
  showChevron = true,
  variant = "base",
  size = "md",
  ...props
}: AccordionTriggerProps) {
  // The header carries the heading semantics, while its `flex` lays out the button. The `group`
  // class on the trigger lets the chevron turn when Base UI sets `data-panel-open` there.
  return (
    <BaseAccordion.Header className="flex">
      <BaseAccordion.Trigger
        data-slot="accordion-trigger"
        {...props}
        className={cn(
          buttonVariants({ variant, size }),
          "group aria-disabled:pointer-events-none aria-disabled:opacity-50",
          className,
        )}
      >
        {children}
        {showChevron && (
          <Icon
            name="IconChevronRight"
            size={12}
            className="pointer-events-none text-secondary-foreground transition-transform duration-200 group-data-panel-open:rotate-90"
          />
        )}
      </BaseAccordion.Trigger>
    </BaseAccordion.Header>
  );
}

/** What a section shows while it is open; classes go to the block around its children. */
export function AccordionContent({ children, className, ...props }: PartProps<BaseAccordion.Panel.Props>) {
  // The padding sits on the inner block because a panel with padding of its own couldn't shrink to
  // height 0, and closing would end in a jump.
  return (
    <BaseAccordion.Panel
      data-slot="accordion-content"
      {...props}
      className="h-(--accordion-panel-height) overflow-hidden text-sm transition-[height,opacity] duration-200 ease-out data-ending-style:h-0 data-starting-style:h-0 data-ending-style:opacity-0 data-starting-style:opacity-0"
    >
      <div className={cn("pt-0 pb-4", className)}>{children}</div>
    </BaseAccordion.Panel>
  );
}

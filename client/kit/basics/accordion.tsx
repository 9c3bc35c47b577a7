import { Accordion as BaseAccordion } from "@base-ui/react/accordion";
import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** A list of sections that open and close, one at a time unless it is `multiple`. */
export function Accordion<Value = unknown>(props: BaseAccordion.Root.Props<Value>) {
  return <BaseAccordion.Root data-slot="accordion" {...props} />;
}

type AccordionItemProps = Omit<ComponentProps<typeof BaseAccordion.Item>, "className"> & {
  className?: string;
};

export function AccordionItem({ className, ...props }: AccordionItemProps) {
  return (
    <BaseAccordion.Item
      data-slot="accordion-item"
      className={cn("border-border border-b last:border-b-0", className)}
      {...props}
    />
  );
}

import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** The way from the top to the page shown. Draws a `nav`. */
export function Breadcrumb(props: ComponentProps<"nav">) {
  return <nav aria-label="breadcrumb" data-slot="breadcrumb" {...props} />;
}

export function BreadcrumbItem({ className, ...props }: ComponentProps<"li">) {
  return (
    <li
      data-slot="breadcrumb-item"
      {...props}
      className={cn("inline-flex items-center gap-1.5", className)}
    />
  );
}

import type { LinkComponent } from "@tanstack/react-router";
import type { ComponentProps, ComponentPropsWithRef, ReactElement } from "react";
import { cn } from "@/client/kit/cn";
import { type RenderableProps, type RenderProp, renderElement } from "@/client/kit/render-element";
import { AppLink } from "./app-link";

/** The way from the top to the current page. Draws a `nav`. */
export function Breadcrumb({ className, ...props }: ComponentProps<"nav">) {
  return (
    <nav
      aria-label="breadcrumb"
      data-slot="breadcrumb"
      {...props}
      className={cn("min-w-0 max-w-full", className)}
    />
  );
}

export function BreadcrumbList({ className, ...props }: ComponentProps<"ol">) {
  return (
    <ol
      data-slot="breadcrumb-list"
      {...props}
      className={cn("-mx-1 flex min-w-0 items-center gap-1 text-secondary-foreground text-sm", className)}
    />
  );
}

/** One step: a link or the current page, and what belongs beside it. Draws an `li`. */
export function BreadcrumbItem({ className, ...props }: ComponentProps<"li">) {
  return (
    <li
      data-slot="breadcrumb-item"
      {...props}
      className={cn("inline-flex min-w-0 items-center gap-1", className)}
    />
  );
}

function CrumbLink({ render, className, ...props }: RenderableProps<"a">) {
  return renderElement({
    defaultTagName: "a",
    // As a function: an element's own address would win over the one that is given.
    render: render ?? ((given) => <AppLink unstyled to="." {...given} />),
    state: { slot: "breadcrumb-link" },
    props: {
      ...props,
      className: cn(
        "truncate rounded-sm px-1 py-0.5 transition-colors hover:bg-accent hover:text-foreground",
        className,
      ),
    },
  });
}

/** A step that leads somewhere: takes an `AppLink`'s route, or another element to `render`. */
export const BreadcrumbLink = CrumbLink as LinkComponent<typeof CrumbLink> &
  ((props: ComponentPropsWithRef<typeof CrumbLink> & { render: RenderProp }) => ReactElement);

/** It leads nowhere, so the keyboard passes it by. An `a` without an address isn't announced as a link. */
const CURRENT_PAGE = { role: "link", "aria-disabled": true, "aria-current": "page" } as const;

/** Where the way ends. Draws a `span`, which is announced once it has its name. */
export function BreadcrumbPage({ className, children, ...props }: ComponentProps<"span">) {
  return (
    <span
      {...(children ? CURRENT_PAGE : {})}
      data-slot="breadcrumb-page"
      {...props}
      className={cn("truncate px-1 text-foreground", className)}
    >
      {children}
    </span>
  );
}

export function BreadcrumbSeparator({ children, className, ...props }: ComponentProps<"li">) {
  return (
    <li
      role="presentation"
      aria-hidden
      data-slot="breadcrumb-separator"
      {...props}
      className={cn("flex shrink-0 items-center text-placeholder", className)}
    >
      {children ?? "/"}
    </li>
  );
}

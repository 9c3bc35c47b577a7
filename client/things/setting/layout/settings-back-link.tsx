import type { LinkComponent } from "@tanstack/react-router";
import type { ComponentPropsWithRef } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

function BackLink({ className, children, ...props }: ComponentPropsWithRef<"a">) {
  return (
    <AppLink
      to="."
      variant="ghost"
      size="compact"
      {...(props as object)}
      // Its arrow begins on the page's margin, its own edge outside.
      className={cn("-ml-2 gap-1 text-secondary-foreground", className)}
    >
      <Icon name="IconChevronLeft" size={14} />
      {children}
    </AppLink>
  );
}

/** Leads from a page of one thing to the settings page that lists it. Takes an `AppLink`'s route. */
export const SettingsBackLink = BackLink as LinkComponent<typeof AppLink>;

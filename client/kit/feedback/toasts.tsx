/*
 * Offers a function for each kind of toast, which pairs the title with the icon of its kind. All
 * go through `showToast`, which turns the options into what `ToastContent` draws and hands it to
 * `addToast`. The id they return serves to dismiss the toast, or to replace it when passed as the
 * `id` of another.
 */
import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { addToast } from "./toast-manager";
import type { ToastOptions } from "./toast-options";

// Toasts of ready-made content. Texts go through `show-toasts`, which draws them from markdown.

export function toastInfo(title: ReactNode, options?: ToastOptions): string {
  return showToast(title, <KindIcon name="IconCircleInfo" className="text-icon-stroke" />, options);
}

export function toastSuccess(title: ReactNode, options?: ToastOptions): string {
  return showToast(title, <KindIcon name="IconCircleCheck" className="text-success" />, options);
}

export function toastWarning(title: ReactNode, options?: ToastOptions): string {
  return showToast(title, <KindIcon name="IconTriangleExclamation" className="text-warning" />, options);
}

export function toastError(title: ReactNode, options?: ToastOptions): string {
  return showToast(title, <KindIcon name="IconTriangleExclamation" className="text-destructive" />, options);
}

/** Stays until it is dismissed or another toast takes its place. */
export function toastLoading(title: ReactNode, options?: ToastOptions): string {
  // The fixed values come after the caller's options and win over them; the others, such as `id`,
  // go through.
  return showToast(title, <KindIcon name="IconLoader" className="animate-spin text-icon-stroke" />, {
    ...options,
    duration: "INFINITE",
    closable: false,
  });
}

function showToast(title: ReactNode, kindIcon: ReactNode, options: ToastOptions = {}): string {
  // `id` and `duration` are left in `options`, where `addToast` reads them. An `icon` of null has
  // to stay null to show none, so only undefined falls back to the kind's icon; `??` would replace
  // both.
  const { description, action, closable, icon, className } = options;
  return addToast(
    {
      title,
      description,
      action,
      className,
      icon: icon === undefined ? kindIcon : icon,
      showCloseButton: closable !== false,
    },
    options,
  );
}

function KindIcon({ name, className }: { readonly name: IconName; readonly className: string }) {
  return <Icon name={name} className={cn("shrink-0", className)} />;
}

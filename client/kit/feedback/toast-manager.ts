import { Toast } from "@base-ui/react/toast";
import { createId } from "@/shared/identifiers";
import type { ToastContentProps } from "./toast-content";
import { type ToastOptions, toastDurations } from "./toast-options";

/** What the stack needs to draw a toast. */
export type ToastData = Omit<ToastContentProps, "id"> & Pick<ToastOptions, "className">;

/** The way from anywhere on the page to the one `Toaster` of its window. */
export const toastManager = Toast.createToastManager<ToastData>();

type NewToast = Parameters<typeof toastManager.add<ToastData>>[0] & { readonly id: string };

/** Toasts asked for before the window's stack was there, such as those of a failing start. */
const waiting = new Map<string, NewToast>();
let hasToaster = false;

/** Called by the stack when it listens. Gives the function that ends that. */
export function openToastManager(): () => void {
  hasToaster = true;
  for (const toast of waiting.values()) toastManager.add(toast);
  waiting.clear();
  return () => {
    hasToaster = false;
  };
}

export function addToast(data: ToastData, { id, duration = "DEFAULT" }: ToastOptions): string {
  const durationMs = toastDurations[duration];
  const toast: NewToast = {
    id: id || createId("toast"),
    // Zero stands for a toast that stays.
    timeout: Number.isFinite(durationMs) ? durationMs : 0,
    data,
  };
  if (hasToaster) toastManager.add(toast);
  else waiting.set(toast.id, toast);
  return toast.id;
}

/** Without an id every toast goes. */
export function dismissToast(id?: string): void {
  if (id === undefined) waiting.clear();
  else waiting.delete(id);
  toastManager.close(id);
}

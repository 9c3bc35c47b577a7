import { type ClassValue, clsx } from "clsx";
import { extendTailwindMerge } from "tailwind-merge";

/** The names that tokens.css adds to the usual scales; an unknown text size would pass for a colour. */
const merge = extendTailwindMerge({
  extend: {
    theme: {
      text: ["xxs", "document"],
      shadow: ["button", "destructive", "warning", "raised", "popover", "dialog"],
    },
  },
});

/** Joins class names; of two that conflict the later one stays. */
export function cn(...classes: ClassValue[]): string {
  return merge(clsx(classes));
}

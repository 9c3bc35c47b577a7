import type { ReactNode } from "react";
import { useFeaturesConfig } from "@/client/core/features/features-store";

/** Shows its content to the makers of Korvel only. */
export function StaffOnly({ children }: { readonly children: ReactNode }) {
  return useFeaturesConfig().features.staff === true ? children : null;
}

import { useFeaturesConfig } from "@/client/core/features/features-store";
import { getTabTitle } from "@/client/shell/tabs/store/tab-store";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import { describePage } from "./describe-page";
import { useTabRecord } from "./use-tab-record";

/** The name of a tab's page as it is now, else as it was when the page was last seen. */
export function useTabTitle({ path, title }: Tab): string {
  const { features } = useFeaturesConfig();
  const { canvas, folder } = useTabRecord(path);
  if (canvas) return canvas.title || "Untitled canvas";
  if (folder) return folder.name || "Untitled folder";
  return title ?? describePage(path, features)?.label ?? getTabTitle(path);
}

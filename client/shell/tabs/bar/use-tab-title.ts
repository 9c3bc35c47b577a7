import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useTabStore } from "@/client/shell/tabs/store/use-tabs";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import { describePage } from "./describe-page";
import { useTabRecord } from "./use-tab-record";

/** The name of a tab's page as it is now, else as it was when the page was last seen. */
export function useTabTitle({ path, title }: Tab): string {
  const tabs = useTabStore();
  const { features } = useFeaturesConfig();
  const { canvas, folder } = useTabRecord(path);
  if (canvas) return canvas.title || "Untitled canvas";
  if (folder) return folder.name || "Untitled folder";
  return title ?? describePage(path, features)?.label ?? tabs.getTabTitle(path);
}

import { isDesktopApp } from "@/client/core/device/device";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { createId } from "@/shared/identifiers";

const MACHINE_KEY = "recording-machine-id";

/** The same in all windows of this machine's client. Browsers record nothing, so theirs needn't be told apart. */
export function machineId(): string | null {
  if (!isDesktopApp()) return null;
  const known = getStorageItem<string>({ key: MACHINE_KEY });
  if (known) return known;
  const made = createId("machine");
  setStorageItem({ key: MACHINE_KEY, value: made });
  return made;
}

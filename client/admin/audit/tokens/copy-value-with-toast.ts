import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";

/** Copies with what `useCopyToClipboard` gives, and says what was copied or that it failed. */
export async function copyValueWithToast(
  copy: (text: string) => Promise<boolean>,
  label: string,
  text: string,
): Promise<void> {
  if (await copy(text)) showSuccessToast(`${label} copied to clipboard`);
  else showErrorToast(`Failed to copy ${label.toLowerCase()}`);
}

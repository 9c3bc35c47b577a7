import { apiClient } from "@/client/core/api/api-client";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Lets a person or bot use a share, or takes it from them. Tells the user when that fails. */
export async function setShareInstalled(
  shareId: string,
  userId: string,
  isInstalled: boolean,
): Promise<void> {
  const path = "/users/{user_id}/connection_shares/{share_id}/installation";
  const parameters = { params: { path: { user_id: userId, share_id: shareId } } };
  try {
    const { error } = await (isInstalled
      ? apiClient.PUT(path, parameters)
      : apiClient.DELETE(path, parameters));
    if (error) throw error;
  } catch (error) {
    showErrorToast(error);
  }
}

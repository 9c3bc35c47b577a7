/*
 * Asks for the recent canvases once there is a user, limited to chats when the feature
 * `chat_document_split` is on, and keeps showing the previous rows while a query with changed
 * options loads.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { recentCanvasesQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";

/** The canvases whose chats the user had last. */
export function useRecentChats() {
  const { user } = useSession();
  const { features } = useFeaturesConfig();
  return useQuery({
    ...recentCanvasesQueryOptions(undefined, { chatsOnly: features.chat_document_split === true }),
    enabled: Boolean(user),
    placeholderData: keepPreviousData,
  });
}

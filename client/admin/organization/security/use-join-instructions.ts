import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import type { JoinInstructions } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { outlivesPage } from "@/client/core/api/outlives-page";
import { apiQueryOptions } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

type Texts = Readonly<Record<keyof JoinInstructions, string>>;

const { queryKey } = apiQueryOptions("get", "/organization/join_instructions");

/**
 * The two texts that people read who may not join, in the making. Saves overlap with typing: what somebody has typed
 * since a save began stays, whatever comes of it.
 */
export function useJoinInstructions(stored: JoinInstructions) {
  const queryClient = useQueryClient();
  const [shown, setShown] = useState(() => textsOf(stored));
  /** As of now, also for a save that ends later. */
  const typed = useRef(shown);
  const acknowledged = useRef(shown);

  const show = (change: Partial<Texts>) => {
    typed.current = { ...typed.current, ...change };
    setShown(typed.current);
  };

  const saveSecurityMessageAndUrl = async (change: Partial<Texts>) => {
    const fields = Object.keys(change) as (keyof Texts)[];
    const body = Object.fromEntries(fields.map((field) => [field, change[field] || null]));
    try {
      const { data, error } = await apiClient.PATCH("/organization/join_instructions", {
        body,
        keepalive: outlivesPage(body),
      });
      if (error) throw error;
      const answer = textsOf(data.data);
      for (const field of fields) acknowledged.current = { ...acknowledged.current, [field]: answer[field] };
      // The service may keep a link in another form than it was typed in.
      if (change.url !== undefined && typed.current.url === change.url) show({ url: answer.url });
      queryClient.setQueryData(queryKey, data);
    } catch (error) {
      for (const field of fields) {
        if (typed.current[field] === change[field]) show({ [field]: acknowledged.current[field] });
      }
      showErrorToast(error);
    }
  };

  return {
    texts: shown,
    type: show,
    /** Saves a text that has changed. */
    save(field: keyof Texts) {
      const text = typed.current[field];
      if (text !== acknowledged.current[field]) void saveSecurityMessageAndUrl({ [field]: text });
    },
  };
}

function textsOf({ message, url }: JoinInstructions): Texts {
  return { message: message ?? "", url: url ?? "" };
}

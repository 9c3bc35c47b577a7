import { useLocation, useNavigate } from "@tanstack/react-router";
import { useEffect, useEffectEvent } from "react";
import { chatHelpActionConfigs } from "@/client/chat/store/chat-help";
import { useSession } from "@/client/core/session/session";
import { useFeedbackDialog } from "@/client/core/ui/feedback-dialog";

/** In links from outside, such as "/home?help=support". */
const HELP_PARAMETER = "help";

/** Lets a link open the dialog in which people write to the makers of Korvel. */
export function FeedbackDialogFromUrl() {
  const { pathname, searchStr, hash } = useLocation();
  const userId = useSession().user?.id;
  const { openFeedbackDialog } = useFeedbackDialog();
  const navigate = useNavigate();

  const open = useEffectEvent(() => {
    const search = new URLSearchParams(searchStr);
    const action = search.get(HELP_PARAMETER);
    if (action !== "feedback" && action !== "support") return;
    openFeedbackDialog(chatHelpActionConfigs[action].dialog);
    search.delete(HELP_PARAMETER);
    const rest = search.size > 0 ? `?${search}` : "";
    // A reload doesn't open it again.
    void navigate({ href: pathname + rest + (hash && `#${hash}`), replace: true });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the address is read anew whenever it changes.
  useEffect(() => {
    if (userId) open();
  }, [userId, pathname, searchStr]);

  return null;
}

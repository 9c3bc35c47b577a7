import { useEffect, useEffectEvent, useRef } from "react";
import { useAccountSessions } from "./use-account-sessions";

/** A link from outside the client that is meant for another of its accounts. */
export interface AccountLink {
  /** Empty when the link names the account only. */
  readonly route: string;
  readonly userId: string;
}

/** Switches to a link's account, once the person agrees to what that ends here. */
export function AccountLinkFollower({ link }: { readonly link: AccountLink }) {
  const { sessions, switchTo } = useAccountSessions();
  const followed = useRef<AccountLink>(null);
  // The questions name the workspace that the link leads to.
  const isKnown = sessions.some(({ userId }) => userId === link.userId);
  const follow = useEffectEvent(() => {
    if (!isKnown || followed.current === link) return;
    followed.current = link;
    void switchTo(link.userId, link.route ? { route: link.route } : {});
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each link is followed once, when its account is known.
  useEffect(follow, [link, isKnown]);
  return null;
}

import type { ComponentProps } from "react";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { WikiClaimReferencesButton } from "./wiki-claim-references-button";
import type { WikiPageChatInput } from "./wiki-page-chat-input";

const references = lateModule(() => import("./wiki-claim-references-button"));
const popover = lateModule(() => import("./wiki-claim-popover-host"));
const chatInput = lateModule(() => import("./wiki-page-chat-input"));

/** Leads to the claims of the wiki that cite a canvas. */
export function LateWikiClaimReferencesButton(props: ComponentProps<typeof WikiClaimReferencesButton>) {
  const late = useLateModule(references);
  return late && <late.WikiClaimReferencesButton {...props} />;
}

/** Tells more about the claims that a wiki page links to. One for a page. */
export function LateWikiClaimPopoverHost() {
  const late = useLateModule(popover);
  return late && <late.WikiClaimPopoverHost />;
}

/** Begins chats about a wiki page. */
export function LateWikiPageChatInput(props: ComponentProps<typeof WikiPageChatInput>) {
  const late = useLateModule(chatInput);
  return late && <late.WikiPageChatInput {...props} />;
}

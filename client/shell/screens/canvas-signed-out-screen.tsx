import { Notice } from "@/client/shell/session/notice";
import { SignInButton } from "@/client/shell/session/sign-in-button";
import { SIGNED_OUT_EMOJIS } from "./screen-emojis";

/** For a visitor who follows a link to a canvas: whether it exists is told after signing in. */
export function CanvasSignedOutScreen({ entityLabel }: { readonly entityLabel: string }) {
  return (
    <Notice
      icon="IconLock"
      emojis={SIGNED_OUT_EMOJIS}
      title={`Sign in to view this ${entityLabel}`}
      message="You need to be signed in to open this link. We'll bring you back here once you're signed in."
    >
      <SignInButton size="sm" analyticsCategory="canvas-signed-out-screen" />
    </Notice>
  );
}

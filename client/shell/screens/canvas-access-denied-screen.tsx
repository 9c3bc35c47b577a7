/*
 * Shows a locked canvas to a signed-in reader, with a button that asks for viewer access. The
 * state of the request decides between the offer and the confirmation. Beside that, a query for
 * the same canvas runs, and its success makes useEnterOnceAllowed load the route again.
 */
import { useQuery } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Notice } from "@/client/shell/session/notice";
import { OtherAccounts } from "./other-accounts";
import { NO_ACCESS_EMOJIS } from "./screen-emojis";
import { useEnterOnceAllowed } from "./use-enter-once-allowed";

const ANALYTICS_CATEGORY = "canvas-access-request";

/** Lets a signed-in user ask the owner of a canvas for access. */
export function CanvasAccessDeniedScreen({ canvasId }: { readonly canvasId: string }) {
  // Nothing here resets isSuccess when canvasId changes. Whoever renders this screen must key it
  // by canvas, as CanvasAccessScreen does, or a request sent for one canvas would read as sent for
  // the next.
  const { mutate, isPending, isSuccess } = useApiMutation("post", "/canvas/{canvas_id}/request_access", {
    onError: (error) => showErrorToast(error),
  });
  // This runs before the early return below, so the reader is let in from the confirmation as
  // well.
  useEnterOnceAllowed(useQuery(canvasQueryOptions(canvasId)).isSuccess);

  // A failed request leaves isSuccess false, so the button stays for another try.
  if (isSuccess) {
    return (
      <Notice
        icon="IconCircleCheck"
        iconClassName="size-16 bg-success-subtle text-success"
        emojis={NO_ACCESS_EMOJIS}
        title="Request sent"
        message="The canvas owner has been notified of your request. You'll receive access once they approve it."
      />
    );
  }
  return (
    <Notice
      icon="IconLock"
      iconClassName="size-16"
      emojis={NO_ACCESS_EMOJIS}
      title="You don't have access to this canvas"
      message="Request access from the owner to continue."
    >
      <Button
        size="sm"
        className="w-full max-w-80"
        analyticsId="request-canvas-access"
        analyticsCategory={ANALYTICS_CATEGORY}
        disabled={isPending}
        onClick={() =>
          mutate({ params: { path: { canvas_id: canvasId } }, body: { permission_level: "viewer" } })
        }
      >
        {isPending && <Icon name="IconLoader" className="animate-spin" />}
        {isPending ? "Sending request..." : "Request access"}
      </Button>
      <OtherAccounts analyticsCategory={ANALYTICS_CATEGORY} />
    </Notice>
  );
}

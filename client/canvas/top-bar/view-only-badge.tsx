/*
 * Shows that a canvas is read-only, either as a label with a tooltip or as a popover from which
 * edit access can be requested. The popover's open state is an atom holding the id of one canvas,
 * so code elsewhere can share it and at most one canvas matches. What the popover says comes from
 * the canvas's permissions and not from local state. After a request the canvas query is therefore
 * invalidated, and the new record is what swaps the button for the confirmation.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useAtom, useSetAtom } from "jotai";
import { useEffect, useRef } from "react";
import type { Canvas, CurrentUser } from "@/api/types";
import { viewOnlyPopoverCanvas } from "@/client/canvas/document/view-only-popover-canvas";
import { useApiMutation } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/**
 * Shared by the popover's trigger and the request button, so both are counted in one category.
 */
const ANALYTICS_CATEGORY = "canvas-topbar";

/** Tells who can't write in a canvas so, and lets them ask for it. */
export function ViewOnlyBadge({ canvas }: { readonly canvas: Canvas }) {
  const { user } = useSession();
  // Both conditions must hold for the popover, and there must be a user as well, since earlier
  // requests are matched by user id. Everyone else gets the label with the tooltip.
  const canAsk = canvas.type === "detailed" && canvas.canvas_type !== "agent_template";
  if (user && canAsk) return <ViewOnlyPopover canvas={canvas} user={user} />;
  return (
    <Tooltip content="You can read this, but not change it.">
      <Badge variant="secondary" size="sm">
        View only
      </Badge>
    </Tooltip>
  );
}

interface ViewOnlyPopoverProps {
  readonly canvas: Canvas;
  readonly user: CurrentUser;
}

function ViewOnlyPopover({ canvas, user }: ViewOnlyPopoverProps) {
  // Holds a canvas id or null rather than a boolean: with "memo_1" stored, the popover of "memo_2"
  // stays closed.
  const [openFor, setOpenFor] = useAtom(viewOnlyPopoverCanvas);
  const popup = useRef<HTMLDivElement>(null);
  useCloseWithCanvas(canvas.id);
  return (
    <Popover open={openFor === canvas.id} onOpenChange={(isOpen) => setOpenFor(isOpen ? canvas.id : null)}>
      <PopoverTrigger
        variant="ghost"
        size="xs"
        analyticsId="open-view-only-badge"
        analyticsCategory={ANALYTICS_CATEGORY}
        className="shrink-0 gap-1 px-0.5"
      >
        <Badge variant="secondary" size="sm">
          View only
        </Badge>
        <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />
      </PopoverTrigger>
      <PopoverContent
        ref={popup}
        // Who is still typing into the text must not press the button with it.
        initialFocus={popup}
        align="start"
        sideOffset={6}
        aria-label="View only"
        className="w-76"
      >
        {hasAskedToEdit(canvas, user) ? <AskedToEdit /> : <AskToEdit canvasId={canvas.id} />}
      </PopoverContent>
    </Popover>
  );
}

/** Another canvas doesn't open with the popover of the one before it. */
function useCloseWithCanvas(canvasId: string): void {
  // The setter alone is taken, so this hook doesn't subscribe to the value.
  const setOpenFor = useSetAtom(viewOnlyPopoverCanvas);
  // The effect does nothing on setup; its cleanup runs when the id changes and on unmount. Going
  // from "memo_1" to "memo_2", the cleanup still knows "memo_1" and resets the atom if that is
  // what it holds. If the atom already names "memo_2", it is left alone, so a popover just opened
  // for the next canvas survives.
  useEffect(
    () => () => setOpenFor((openFor) => (openFor === canvasId ? null : openFor)),
    [canvasId, setOpenFor],
  );
}

/**
 * A canvas without a permissions list counts as not asked.
 */
function hasAskedToEdit({ permissions = [] }: Canvas, user: CurrentUser): boolean {
  // One entry has to meet all three conditions. Access already granted has another grantee type, a
  // colleague's request has another id, and a request for "viewer" doesn't stop this person from
  // asking to edit.
  return permissions.some(
    ({ grantee_type, grantee_user, permission_level }) =>
      grantee_type === "request_access" && grantee_user?.id === user.id && permission_level !== "viewer",
  );
}

function AskedToEdit() {
  return (
    <div className="flex gap-2">
      <Icon name="IconCircleCheck" className="mt-0.5 shrink-0 text-success" />
      <PopoverText title="Edit access requested">
        The canvas owner has been notified. You'll be able to edit once they approve.
      </PopoverText>
    </div>
  );
}

function AskToEdit({ canvasId }: { readonly canvasId: string }) {
  const queryClient = useQueryClient();
  // Guards against a second press that comes before the disabled state has been rendered;
  // isRunning alone would show up one render too late.
  const { isRunning: isPending, run } = useOneAtATime();
  const { mutateAsync } = useApiMutation("post", "/canvas/{canvas_id}/request_access");
  const ask = () =>
    run(async () => {
      // Awaited before the invalidation, so the refetch can't read the record from before the
      // request. If the request fails, the invalidation is skipped.
      await mutateAsync({ params: { path: { canvas_id: canvasId } }, body: { permission_level: "editor" } });
      // The button waits until the record tells of the request: it must not come back in between.
      await queryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
    });
  return (
    <div className="flex flex-col items-start gap-3">
      <PopoverText title="You have view access">
        Ask the canvas owner for edit access to make changes.
      </PopoverText>
      <Button
        size="sm"
        disabled={isPending}
        analyticsId="request-canvas-edit-access"
        analyticsCategory={ANALYTICS_CATEGORY}
        onClick={() => void ask()}
      >
        {isPending && <Icon name="IconLoader" className="animate-spin motion-reduce:animate-none" />}
        {isPending ? "Sending request..." : "Request edit access"}
      </Button>
    </div>
  );
}

interface PopoverTextProps {
  readonly title: string;
  /**
   * Plain text by type, because it is placed inside a paragraph.
   */
  readonly children: string;
}

function PopoverText({ title, children }: PopoverTextProps) {
  return (
    <div className="flex flex-col gap-1">
      <p className="font-medium">{title}</p>
      <p className="text-secondary-foreground">{children}</p>
    </div>
  );
}

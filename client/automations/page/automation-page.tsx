/*
 * Takes the canvas and chat for the route and picks one of four outcomes. Without a canvas it
 * renders nothing, and a canvas that isn't detailed becomes a not-found carrying the reason. One
 * that fails the automation check is reported first and then ends in the same not-found. Any other
 * gets the layout, with collaboration sync, the watch on lost access and the viewed mark mounted
 * beside it.
 */
import { notFound } from "@tanstack/react-router";
import { useEffect, useState } from "react";
import type { Canvas } from "@/api/types";
import { WatchLostAccess } from "@/client/canvas/page/watch-lost-access";
import { useCanvasRouteChat } from "@/client/chat/route/use-canvas-route-chat";
import { canvasAccessNotAllowed } from "@/client/core/api/access-error";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { MarkCanvasViewed } from "@/client/editor/canvas-editor/mark-canvas-viewed";
import { CanvasCollaborationSync } from "@/client/editor/collaboration/sync/canvas-collaboration-sync";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";
import { AutomationPageLayout } from "./automation-page-layout";

const ROUTE = "/a/$workflowId";

/** The page on which an automation is written and set up. Another automation gets a page of its own. */
export function AutomationPage() {
  const { canvas, chat, chats, navigationData } = useCanvasRouteChat(ROUTE);
  if (!canvas) return null;
  if (canvas.type !== "detailed") throw noAccess(canvas);
  // Reporting needs an effect, and hooks can't follow the early returns above, so it has a
  // component of its own.
  if (!isAutomationCanvas(canvas)) return <MissingDefinition canvas={canvas} />;
  return (
    <>
      <CanvasCollaborationSync canvasId={canvas.id} />
      <WatchLostAccess canvas={canvas} />
      <MarkCanvasViewed canvasId={canvas.id} />
      <AutomationPageLayout
        key={canvas.id}
        canvas={canvas}
        chats={chats}
        currentChat={chat}
        {...navigationData}
      />
    </>
  );
}

/** The record contradicts itself, which only its makers can mend. */
function MissingDefinition({ canvas }: { readonly canvas: Canvas }): null {
  const [isReported, setIsReported] = useState(false);
  const { id, canvas_type } = canvas;
  useEffect(() => {
    const extra = { canvasId: id, canvasType: canvas_type };
    crashReporter.captureMessage("Unexpected agent canvas without prompt blueprint", "error", extra);
    setIsReported(true);
  }, [id, canvas_type]);
  // Thrown only after the report: a throw in the first render would keep the effect from running.
  if (isReported) throw noAccess(canvas);
  return null;
}

function noAccess({ id }: Canvas) {
  return notFound({ routeId: ROUTE, data: canvasAccessNotAllowed(id) });
}

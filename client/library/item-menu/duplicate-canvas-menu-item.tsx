import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasTypeNoun } from "@/client/core/canvas/canvas-type";
import { capitalize } from "@/client/core/format/words";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface DuplicateCanvasMenuItemProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
}

export function DuplicateCanvasMenuItem({ canvas, type }: DuplicateCanvasMenuItemProps) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const { mutateAsync } = useApiMutation("post", "/canvas/{canvas_id}/duplicate");
  const isAutomation = isAutomationCanvas(canvas);
  // What the Marketplace installed is changed by its updates, never by hand.
  const isToEdit = isAutomation && Boolean(canvas.source_template_canvas_id);

  const open = (id: string) =>
    isAutomation
      ? navigate({ to: "/a/$workflowId", params: { workflowId: id } })
      : navigate({ to: "/m/$canvasId", params: { canvasId: id } });

  const duplicate = async () => {
    try {
      const { data } = await mutateAsync({ params: { path: { canvas_id: canvas.id } } });
      await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
      toastSuccess(
        `${capitalize(canvasTypeNoun(canvas))} ${isToEdit ? "duplicated to edit" : "duplicated"}`,
        {
          description: isToEdit ? "This copy is disconnected from template updates." : undefined,
          action: { label: "Open duplicate", onClick: () => void open(data.id) },
        },
      );
    } catch (error) {
      showErrorToast(error);
    }
  };

  return (
    <ItemMenuItem
      type={type}
      analyticsId="duplicate-canvas"
      analyticsCategory={type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu"}
      onClick={() => void duplicate()}
    >
      <Icon name="IconSquareBehindSquare2" />
      {isToEdit ? "Duplicate to edit" : "Duplicate"}
    </ItemMenuItem>
  );
}

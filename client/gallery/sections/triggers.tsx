/*
 * Lists every automation the query returns and shows its triggers twice, once to edit and once to
 * read. `Triggers` asks for the list, and `AutomationTriggers` then loads each canvas by its id,
 * since the list component needs the whole canvas.
 */
import { useQuery } from "@tanstack/react-query";
import { AutomationTriggersList } from "@/client/automations/page/triggers/automation-triggers-list";
import { useApiQuery } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { Specimen } from "@/client/gallery/specimen";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";

/** The triggers of the signed-in person's own automations: what is changed here is saved. */
function Triggers() {
  const { data } = useApiQuery("get", "/canvas/", {
    params: { query: { folder_id: "all", canvas_type: ["agent"] } },
  });
  // While the list is loading `data` is undefined, so this is false and nothing is shown. The hint
  // appears only for a list that did arrive and is empty.
  if (data?.data.length === 0) return "Needs an automation.";
  return data?.data.map(({ id, title }) => <AutomationTriggers key={id} id={id} title={title ?? id} />);
}

function AutomationTriggers({ id, title }: { readonly id: string; readonly title: string }) {
  const canvas = useQuery(canvasQueryOptions(id)).data?.data;
  // Covers loading and failure, and narrows the type to the automation canvas that the list takes.
  if (!canvas || !isAutomationCanvas(canvas)) return null;
  return (
    <>
      <Specimen title={title}>
        <div className="w-160 max-w-full">
          <AutomationTriggersList canvas={canvas} />
        </div>
      </Specimen>
      <Specimen title={`${title}, to read`}>
        <div className="w-160 max-w-full">
          <AutomationTriggersList canvas={canvas} readOnly />
        </div>
      </Specimen>
    </>
  );
}

export default { title: "Triggers", view: Triggers };

import { useQuery } from "@tanstack/react-query";
import { canvasTextQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";

/** What an automation is told to do, as markdown without white space around it. Its page's route has asked for it. */
export function useInstructions(canvasId: string): string | undefined {
  const { data } = useQuery({
    ...canvasTextQueryOptions(canvasId),
    staleTime: JUST_LOADED_MS,
    select: ({ data: canvas }) => (canvas.effective_content ?? canvas.content ?? "").trim(),
  });
  return data;
}

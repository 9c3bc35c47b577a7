import { useQuery } from "@tanstack/react-query";
import { FieldValueChip, type FieldValueChipProps } from "@/client/action-items/diff/fields/field-value-chip";
import { fetchActionItemOptions } from "@/client/editor/canvas-editor/option-lists";
import { toFieldOption } from "@/client/editor/menus/fields/options/fetch-field-options";
import { OptionMark } from "@/client/editor/menus/fields/options/option-content";

/** Where what can stand in a property is listed, with its picture. */
const LISTS = {
  team: "/action_items/linear/teams",
  project: "/action_items/linear/projects",
  project_milestone: "/action_items/linear/project_milestones",
  cycle_id: "/action_items/linear/cycles",
  state: "/action_items/linear/states",
  priority: "/action_items/linear/priorities",
  assigned_to: "/action_items/linear/users",
  labels: "/action_items/linear/issue_labels",
  parent: "/action_items/linear/issues",
} as const;

export type LinearPropertyKind = keyof typeof LISTS;

interface LinearPropertyChipProps extends Omit<FieldValueChipProps, "icon"> {
  readonly kind: LinearPropertyKind;
  /** What the list of this kind depends on, such as the team. */
  readonly parentKey: string | undefined;
}

/** A property of an issue, with the picture that it has in Linear. */
export function LinearPropertyChip({ kind, parentKey, ...chip }: LinearPropertyChipProps) {
  const endpoint = LISTS[kind];
  const { data: options } = useQuery({
    queryKey: ["linear-property-options", endpoint, parentKey],
    // Nobody asked for the list: without it the chip has no picture, and nobody hears of it.
    queryFn: () => fetchActionItemOptions(endpoint, { parentKey, raiseConnectionError: true }),
  });
  const option = options?.find(({ key, label }) => key === chip.text || label === chip.text);
  return (
    <FieldValueChip
      {...chip}
      icon={
        option && <OptionMark option={toFieldOption(option)} optionsEndpoint={endpoint} iconClassName="" />
      }
    />
  );
}

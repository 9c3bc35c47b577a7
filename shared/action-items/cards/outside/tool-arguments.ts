import type { ActionItem } from "@/api/types";
import { getActionValue, pathSegments, valueText } from "@/shared/action-items/record/action-value";

/** One argument of a call to an outside tool, as the card shows it. */
export interface ToolArgument {
  readonly label: string;
  readonly kind: string;
  readonly isRequired: boolean;
  /** The values to choose from, for an argument of the kind "enum". */
  readonly options: readonly string[];
  readonly text: string;
  /** The value's path in the action; nothing for a value that can only be looked at. */
  readonly path: string | undefined;
}

/** The arguments of a tool call, as its server describes them. The names in there are the server's own. */
export function toolArguments({ argument_fields, arguments: values }: ActionItem["action"]): ToolArgument[] {
  const fields: readonly unknown[] = Array.isArray(argument_fields) ? argument_fields : [];
  return fields.filter(isDescribed).map((field) => {
    const { key, kind = "text" } = field;
    const given = Object(values) as Record<string, unknown>;
    // With dots in its name it is one inside others, unless the tool has one of just that name.
    const isNamedSo = Object.hasOwn(given, key);
    const value = isNamedSo ? given[key] : getActionValue(given, key);
    const hasPath = isNamedSo ? pathSegments(key)?.length === 1 : pathSegments(key) !== undefined;
    return {
      label: field.label || key,
      kind,
      isRequired: field.required === true,
      options: Array.isArray(field.options) ? field.options.map(valueText) : [],
      text: kind === "json" && value !== undefined ? JSON.stringify(value, null, 2) : valueText(value),
      path: field.editable === true && hasPath && kind !== "json" ? `arguments.${key}` : undefined,
    };
  });
}

interface DescribedArgument {
  readonly key: string;
  readonly label?: string;
  readonly kind?: string;
  readonly required?: unknown;
  readonly editable?: unknown;
  readonly options?: unknown;
}

function isDescribed(field: unknown): field is DescribedArgument {
  const { key, label = "", kind = "" } = Object(field) as Record<string, unknown>;
  return [key, label, kind].every((each) => typeof each === "string");
}

import type { Node, Schema } from "@tiptap/pm/model";
import { parse, stringify } from "yaml";
import type { FrontmatterShape } from "@/client/editor/schema/frontmatter";

type FrontmatterRecord = Record<string, unknown>;

/** The fields that a skill shows for editing, in their order. */
const FIELDS = ["name", "description"];

/** The values of a frontmatter as one record. Only skills keep fields that are empty. */
export function frontmatterRecord(node: Node, isSkill = node.attrs.shape === "skill"): FrontmatterRecord {
  const fields = node.children
    .map((field) => [field.attrs.key, field.textContent])
    .filter(([, text]) => isSkill || text !== "");
  return { ...Object.fromEntries(fields), ...node.attrs.hiddenFields };
}

export function writeFrontmatter(node: Node): string {
  const record = frontmatterRecord(node);
  if (Object.keys(record).length === 0) return "";
  return `---\n${stringify(record, { lineWidth: 0 }).trimEnd()}\n---`;
}

/** Reads the text between the marks of a frontmatter; nothing when it isn't a record. */
export function frontmatterFromYaml(schema: Schema, yaml: string): Node | undefined {
  const record = readRecord(yaml);
  const { frontmatter, frontmatter_field: field } = schema.nodes;
  if (!record || !frontmatter || !field) return undefined;
  const { name, description, ...hiddenFields } = record;
  const texts = { name, description } as FrontmatterRecord;
  return frontmatter.create(
    { hiddenFields, shape: frontmatterShape(record) },
    FIELDS.map((key) => {
      const text = fieldText(texts[key]);
      return field.create({ key }, text ? schema.text(text) : null);
    }),
  );
}

/** A skill has a name and a description; pages of the wiki may have both too, beside their claims. */
function frontmatterShape(record: FrontmatterRecord): FrontmatterShape {
  return FIELDS.every((key) => key in record) && !("claims" in record) ? "skill" : "generic";
}

function fieldText(value: unknown): string {
  if (value === null || value === undefined) return "";
  return typeof value === "object" ? JSON.stringify(value) : String(value);
}

function readRecord(yaml: string): FrontmatterRecord | undefined {
  try {
    const value: unknown = parse(yaml);
    return typeof value === "object" && value !== null && !Array.isArray(value) ? { ...value } : undefined;
  } catch {
    // Text between two rules that only looks like a frontmatter.
    return undefined;
  }
}

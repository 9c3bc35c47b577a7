import type { Node, Schema } from "@tiptap/pm/model";
import type { FrontmatterShape } from "@/shared/document/schema/frontmatter";
import { readYamlRecord, rewriteYamlRecord } from "./record-yaml";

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

/** Writes only what was changed anew: the rest keeps its quotes, comments and order. */
export function writeFrontmatter(node: Node): string {
  const record = frontmatterRecord(node);
  if (Object.keys(record).length === 0) return "";
  const source = node.attrs.source ?? "";
  return `---\n${rewriteYamlRecord(source, readRecord(source) ?? {}, record)}\n---`;
}

/** Ten times what the longest pages of a wiki say about themselves. More would hold a window up at each change. */
const LONGEST_FRONTMATTER = 200_000;
/** What ends a value, or begins one. Texts of that length have a third as many. */
const VALUE_SIGNS = /[,:\n]/g;
const MOST_VALUE_SIGNS = 10_000;

function isTooLong(yaml: string): boolean {
  return yaml.length > LONGEST_FRONTMATTER || (yaml.match(VALUE_SIGNS)?.length ?? 0) > MOST_VALUE_SIGNS;
}

/** Reads the text between the marks of a frontmatter; nothing when it isn't a record, or one that is too long. */
export function frontmatterFromYaml(schema: Schema, yaml: string): Node | undefined {
  if (isTooLong(yaml)) return undefined;
  const record = readRecord(yaml);
  const { frontmatter, frontmatter_field: field } = schema.nodes;
  if (!record || !frontmatter || !field) return undefined;
  const { name, description, ...hiddenFields } = record;
  const texts = { name, description } as FrontmatterRecord;
  return frontmatter.create(
    { hiddenFields, shape: frontmatterShape(record), source: yaml },
    FIELDS.map((key) => {
      const text = fieldText(texts[key]);
      return field.create({ key }, text ? schema.text(text) : null);
    }),
  );
}

/** The beginning of a line of YAML: a key, an entry of a list, a comment, or the indent of what goes on. */
const RECORD_LINE = /^(?:[\w-]+:(?:\s|$)|- |#|\s)/;
/** A long one may well be sound: its keys may have quotes, spaces and any letters, and blank lines between them. */
const LONG_RECORD_LINE = /^(?:\S.*?:(?:\s|$)|- |#|\s|$)/;

/** Keeps a frontmatter that can't be read as it was written, for people to mend. */
export function brokenFrontmatter(schema: Schema, yaml: string): Node | undefined {
  const recordLine = isTooLong(yaml) ? LONG_RECORD_LINE : RECORD_LINE;
  const isMeant = yaml.split("\n").every((line) => recordLine.test(line));
  return isMeant ? schema.nodes.codeBlock?.create({ language: "yaml" }, schema.text(yaml)) : undefined;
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
    return readYamlRecord(yaml);
  } catch {
    // Text between two rules that only looks like a frontmatter.
    return undefined;
  }
}

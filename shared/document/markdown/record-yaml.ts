import { boolCoreTag, FAILSAFE_SCHEMA, loadAll, nullCoreTag } from "js-yaml";
import {
  Document,
  isMap,
  isScalar,
  type ParseOptions,
  parseDocument,
  type SchemaOptions,
  type Tags,
  type YAMLMap,
} from "yaml";

type YamlRecord = Readonly<Record<string, unknown>>;

/** Numbers are text here: "1.10" would come back as 1.1. */
const READ_TEXTS = FAILSAFE_SCHEMA.withTags(nullCoreTag, boolCoreTag);
const WRITTEN_TEXTS: SchemaOptions & ParseOptions = {
  schema: "core",
  // The reader has refused equal keys, much faster.
  uniqueKeys: false,
  customTags: (tags: Tags) =>
    tags.filter((tag) => typeof tag === "string" || !/:(?:int|float)$/.test(tag.tag)),
};

/**
 * Comments are looked for in texts up to this length: in much longer ones it takes a second, and nobody writes those by
 * hand.
 */
const LONGEST_WITH_COMMENTS = 100_000;

/** The record that a text of any length holds; nothing when it holds something else. A fault in it throws. */
export function readYamlRecord(yaml: string): Record<string, unknown> | undefined {
  // Aliases let a few letters grow into gigabytes.
  const [value, ...others] = loadAll(yaml, { schema: READ_TEXTS, maxAliases: 0 });
  if (others.length > 0) throw new Error("There are several records");
  if (typeof value !== "object" || value === null || Array.isArray(value)) return undefined;
  if (yaml.includes("__proto__")) JSON.stringify(value, refuseUnsafeKeys);
  return { ...value };
}

/** Writes only what was changed anew: the rest of the text keeps its quotes, comments and order. */
export function rewriteYamlRecord(yaml: string, before: YamlRecord, record: YamlRecord): string {
  const document = openDocument(yaml);
  const { contents } = document;
  // The document's own `set` looks through all keys for each one.
  const kept = contents.items.filter(({ key }) => Object.hasOwn(record, String(key)));
  for (const pair of kept) {
    const [old, value] = [before[String(pair.key)], record[String(pair.key)]];
    if (JSON.stringify(old) !== JSON.stringify(value)) pair.value = newValue(document, value);
  }
  const known = new Set(kept.map(({ key }) => String(key)));
  const added = Object.entries(record).filter(([key]) => !known.has(key));
  contents.items = [
    ...kept,
    ...added.map(([key, value]) => document.createPair(key, newValue(document, value))),
  ];
  return document.toString({ lineWidth: 0 }).trimEnd();
}

function openDocument(yaml: string): Document<YAMLMap, false> {
  const text = yaml.length <= LONGEST_WITH_COMMENTS ? yaml : "";
  const document = parseDocument<YAMLMap, false>(text, WRITTEN_TEXTS);
  const isRecord = isMap(document.contents) && document.errors.length === 0;
  return isRecord ? document : new Document<YAMLMap, false>({}, WRITTEN_TEXTS);
}

/** A name such as "2027" is a text to whoever reads it next. */
function newValue(document: Document<YAMLMap, false>, value: unknown): unknown {
  const node = document.createNode(value);
  if (isScalar(node) && /^[-+.]?\d/.test(String(value))) node.type = "QUOTE_DOUBLE";
  return node;
}

/** Such a key would change what every record can do. */
function refuseUnsafeKeys(key: string, value: unknown): unknown {
  if (key === "__proto__") throw new Error("This key isn't one of a record");
  return value;
}

// Joins the area files of this folder into one OpenAPI document.
// Usage: node join.mjs [target]   (target: openapi.json in the current folder)
import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join, resolve } from "node:path";
import { fileURLToPath } from "node:url";

/**
 * The area files are looked for beside this script, wherever it is started, while a target given
 * as an argument is resolved from the current folder.
 */
const here = fileURLToPath(new URL(".", import.meta.url));
const target = resolve(process.argv[2] ?? "openapi.json");

// `yaml` comes from this folder's project, else from the current folder's.
const load = (from) => createRequire(from)("yaml");
let YAML;
try {
  YAML = load(import.meta.url);
} catch {
  YAML = load(join(process.cwd(), "package.json"));
}

/**
 * Lower case, and compared as written, so `GET` is reported as unknown. A key that belongs to the
 * whole path, such as `parameters`, is read as an operation too and reported.
 */
const methods = new Set(["get", "put", "post", "delete", "options", "head", "patch", "trace"]);
const paths = {};
const schemas = {};
/**
 * Problems are gathered rather than thrown, so one run reports those of all areas together.
 */
const errors = [];
const schemaFile = new Map();
const operationFile = new Map();
const idOwner = new Map();

/**
 * Sorted by name, so the messages about duplicates name the files in the same order on each run.
 */
const files = readdirSync(here)
  .filter((name) => name.endsWith(".yaml"))
  .sort();
for (const file of files) {
  const area = YAML.parse(readFileSync(join(here, file), "utf8"));
  for (const [path, item] of Object.entries(area.paths ?? {})) {
    for (const [method, operation] of Object.entries(item)) {
      const key = `${method.toUpperCase()} ${path}`;
      if (!methods.has(method)) errors.push(`${file}: ${key}: unknown method`);
      if (operationFile.has(key)) errors.push(`${key} is defined in ${operationFile.get(key)} and ${file}`);
      // Set even after a duplicate, so a third definition is reported against the second.
      operationFile.set(key, file);
      const id = operation.operationId;
      if (!id) errors.push(`${file}: ${key}: no operationId`);
      else if (idOwner.has(id)) errors.push(`operationId ${id} belongs to ${idOwner.get(id)} and ${key}`);
      idOwner.set(id, key);
      if (operation.tags?.length !== 1) errors.push(`${file}: ${key}: needs exactly one tag`);
      if (!operation.responses?.default) errors.push(`${file}: ${key}: no default response`);
      // Merges by method: `get` of a path may stand in one area and `post` of the same path in
      // another, and both are kept.
      paths[path] = { ...paths[path], [method]: operation };
    }
  }
  for (const [name, schema] of Object.entries(area.components?.schemas ?? {})) {
    if (schemaFile.has(name)) errors.push(`schema ${name} is defined in ${schemaFile.get(name)} and ${file}`);
    schemaFile.set(name, file);
    schemas[name] = schema;
  }
}

const prefix = "#/components/schemas/";
const checkReferences = (value, where) => {
  if (value === null || typeof value !== "object") return;
  if (typeof value.$ref === "string") {
    // `#/components/schemas/Chat` is looked up as `Chat`. A pointer to something inside a schema,
    // or to another file, counts as unresolved. `Object.hasOwn` keeps inherited names such as
    // `toString` from passing as schemas.
    const known = value.$ref.startsWith(prefix) && Object.hasOwn(schemas, value.$ref.slice(prefix.length));
    if (!known) errors.push(`${where}: unresolved reference ${value.$ref}`);
  }
  // Goes on into arrays and objects alike. The target of a reference isn't followed, so schemas
  // that refer to each other don't send this round in circles.
  for (const part of Object.values(value)) checkReferences(part, where);
};
// Waits until the last file is read, because an area may refer to a schema of a later one.
for (const [path, item] of Object.entries(paths)) checkReferences(item, path);
for (const [name, schema] of Object.entries(schemas)) checkReferences(schema, `schema ${name}`);

if (errors.length > 0) {
  console.error(errors.join("\n"));
  // Leaves before anything is written, so an earlier target file stays as it was.
  process.exit(1);
}

const sorted = (record) => Object.fromEntries(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)));
const document = {
  openapi: "3.1.0",
  info: { title: "Korvel service", version: "1.0.0" },
  paths: sorted(paths),
  components: { schemas: sorted(schemas) },
};
writeFileSync(target, `${JSON.stringify(document, null, 2)}\n`);
console.log(
  `${operationFile.size} operations and ${schemaFile.size} schemas of ${files.length} areas in ${target}`,
);

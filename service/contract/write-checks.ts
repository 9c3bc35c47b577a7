import { _ } from "ajv/dist/compile/codegen/index.js";
import standalone from "ajv/dist/standalone/index.js";
import { requestChecks } from "./contract";

/**
 * Writes all checks of requests as a module, so that no start has to compile them. It takes the place of
 * `written-checks.ts`. The checks stand there as texts, which are read only when they are needed.
 */
export function writeChecks(): string {
  const codes = Object.entries(requestChecks({ source: true, formats: _`formats` })).map(
    ([kind, { ajv, schemas }]) => {
      for (const [name, schema] of Object.entries(schemas)) ajv.addSchema(schema, name);
      const names = Object.fromEntries(Object.keys(schemas).map((name) => [name, name]));
      return [kind, standalone(ajv, names)] as const;
    },
  );
  const needed = codes.flatMap(([, code]) =>
    [...code.matchAll(/require\((".+?")\)/g)].map(([, name]) => name),
  );
  return `
    const needed = { ${[...new Set(needed)].map((name) => `${name}: require(${name})`).join(", ")} };
    const checksIn = (code) => (formats) => {
      const checks = {};
      new Function("exports", "require", "formats", code)(checks, (name) => needed[name], formats);
      return checks;
    };
    exports.writtenChecks = {
      ${codes.map(([kind, code]) => `${kind}: checksIn(${JSON.stringify(code)})`).join(",\n")}
    };`;
}

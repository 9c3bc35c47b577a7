/** Where the package keeps what a part refers to. */
export function relationshipsPathOf(path: string): string {
  const nameStart = path.lastIndexOf("/") + 1;
  return `${path.slice(0, nameStart)}_rels/${path.slice(nameStart)}.rels`;
}

/** Where a target lies that a part names relative to its own folder. */
export function resolvePartPath(sourcePath: string, target: string): string {
  const resolved: string[] = target.startsWith("/") ? [] : sourcePath.split("/").slice(0, -1);
  for (const step of target.split("/")) {
    if (step === "..") resolved.pop();
    else if (step !== "" && step !== ".") resolved.push(step);
  }
  return resolved.join("/");
}

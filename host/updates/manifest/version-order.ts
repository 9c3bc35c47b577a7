/** True when the candidate is a newer application version than the base, such as "0.9.0-s20261119.1" over "0.9.0". */
export function compareAppVersions(base: string, candidate: string): boolean {
  const [baseCore = "", basePrerelease = "0.0"] = base.split("-");
  const [candidateCore = "", candidatePrerelease = "0.0"] = candidate.split("-");
  const candidateParts = candidateCore.split(".");
  for (const [index, part] of baseCore.split(".").entries()) {
    const other = candidateParts[index];
    if (other !== part) return Number(other) > Number(part);
  }
  const [baseLabel = "0", baseBuild = "0"] = basePrerelease.split(".");
  const [candidateLabel = "0", candidateBuild = "0"] = candidatePrerelease.split(".");
  const [from, to] = [normalizePrereleaseLabel(baseLabel), normalizePrereleaseLabel(candidateLabel)];
  return from === to ? Number(candidateBuild) > Number(baseBuild) : to > from;
}

/** A dated build's label counts as its date. */
export function normalizePrereleaseLabel(label: string): string {
  return /^s\d+$/.test(label) ? label.slice(1) : label;
}

/** The order of operating-system versions, such as "14.6.1": negative when the first is older. */
export function compareOsVersions(a: string, b: string): -1 | 0 | 1 {
  const [left, right] = [a.split(".").map(Number), b.split(".").map(Number)];
  for (let index = 0; index < Math.max(left.length, right.length); index += 1) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0);
    if (difference !== 0) return difference > 0 ? 1 : -1;
  }
  return 0;
}

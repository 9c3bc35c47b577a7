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

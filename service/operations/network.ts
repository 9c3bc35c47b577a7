import { operations } from "./operations";

/** From which the service calls out; these are set aside for documentation. */
const EGRESS_IPS = ["192.0.2.14", "192.0.2.15", "198.51.100.7"];

/** Allowlist expressions, by what they are for. */
const TRUSTED_SOURCES = {
  versionControl: [
    "github.com",
    "*.github.com",
    "*.githubusercontent.com",
    "gitlab.com",
    "*.gitlab.com",
    "bitbucket.org",
    "*.bitbucket.org",
  ],
  containerRegistries: [
    "*.docker.io",
    "*.docker.com",
    "ghcr.io",
    "quay.io",
    "*.gcr.io",
    "mcr.microsoft.com",
    "registry.k8s.io",
  ],
  packageManagers: [
    "registry.npmjs.org",
    "registry.yarnpkg.com",
    "pypi.org",
    "files.pythonhosted.org",
    "rubygems.org",
    "crates.io",
    "*.crates.io",
    "proxy.golang.org",
    "sum.golang.org",
    "repo.maven.apache.org",
    "deb.debian.org",
    "archive.ubuntu.com",
    "security.ubuntu.com",
  ],
  googleWorkspace: [
    "docs.googleapis.com",
    "drive.googleapis.com",
    "gmail.googleapis.com",
    "sheets.googleapis.com",
    "slides.googleapis.com",
    "www.googleapis.com/calendar",
    "www.googleapis.com/drive",
  ],
};

export const network = operations({
  getEgressIps: () => ({ data: { ips: EGRESS_IPS } }),

  listTrustedSources: () => ({ data: Object.values(TRUSTED_SOURCES).flat() }),
});

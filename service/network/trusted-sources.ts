/** Allowlist expressions, by what they are for. */
const SOURCES = {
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

/** What an organisation reaches that trusts the usual sources. */
export const TRUSTED_SOURCES: readonly string[] = Object.values(SOURCES).flat();

import { refusedCalls } from "./refused-calls";
import { SHELL_USER_ID } from "./shell-user";

const BWRAP = "/usr/bin/bwrap";
const MB = 2 ** 20;

/** Where a shell finds its folder. */
const WORK = "/work";

/** By which programs know the servers that they talk to, and the folders around them. */
const CERTIFICATES = ["/etc/ssl/certs", "/etc/pki/tls/certs", "/etc/pki/ca-trust/extracted"];
const CERTIFICATE_FOLDERS = ["/etc/ssl", "/etc/pki", "/etc/pki/tls", "/etc/pki/ca-trust"];

/** What programs need to run. Some of their names are links in /etc/alternatives. */
const PROGRAMS = [
  ...["--ro-bind", "/usr", "/usr"],
  ...["bin", "sbin", "lib", "lib64"].flatMap((name) => ["--symlink", `usr/${name}`, `/${name}`]),
  ...["/etc", ...CERTIFICATE_FOLDERS].flatMap((path) => ["--perms", "0755", "--dir", path]),
  ...["/etc/alternatives", "/etc/ld.so.cache", ...CERTIFICATES].flatMap((path) => [
    "--ro-bind-try",
    path,
    path,
  ]),
];

/** Where commands find the socket that leads to their gate. */
export const GATE = "/gate";

/**
 * A shell's own, and gone with it. Programs read their settings there: in the folder that others share, a file of
 * theirs would make somebody's programs run commands, with that person's secrets.
 */
const HOME = "/tmp/home";

const VARIABLES: Readonly<Record<string, string>> = {
  PATH: "/usr/local/bin:/usr/bin:/bin",
  HOME,
  LANG: "C.UTF-8",
  TERM: "xterm-256color",
  COLORTERM: "truecolor",
  // Else a colleague's csv.py in the folder would run in place of Python's own.
  PYTHONSAFEPATH: "1",
};

/** Of a process each, except the number of processes. It is the first to go when memory runs out. */
const LIMITS = [
  ...["/usr/bin/nice", "-n", "10"],
  ...["/usr/bin/choom", "-n", "1000", "--"],
  "/usr/bin/prlimit",
  "--nproc=256",
  "--nofile=1024",
  `--fsize=${512 * MB}`,
  `--data=${1024 * MB}`,
  "--core=0",
];

/** The file by which bubblewrap reads which system calls to refuse. */
const CALLS_FILE = 3;

/**
 * Files that the service was started with stay open in what it starts, and a folder among them would lead outside. The
 * first argument is the filter of system calls, the others are the command.
 */
const PREPARE = `
for path in /proc/$$/fd/*; do
  file=\${path##*/}
  if ((file > 2)); then exec {file}>&-; fi
done
exec ${CALLS_FILE}< <(printf %b "$1")
shift
exec "$@"`;

/**
 * The command that runs another one where it sees programs and one folder, and nothing else of this machine. It has no
 * network but the socket of a gate, if it is given one.
 */
export function closedCommand(
  folder: string,
  command: readonly string[],
  gate?: string,
): [string, ...string[]] {
  const close = SHELL_USER_ID === undefined ? closedOff : asShellUser;
  const calls = refusedCalls()?.toString("hex").replaceAll(/../g, "\\x$&") ?? "";
  return ["/usr/bin/bash", "-c", PREPARE, "bash", calls, ...close(folder, command, gate)];
}

function closedOff(folder: string, command: readonly string[], gate?: string): string[] {
  return [
    BWRAP,
    ...["--unshare-all", "--unshare-user", "--disable-userns", "--die-with-parent"],
    ...["--cap-drop", "ALL", "--uid", "1000", "--gid", "1000", "--hostname", "korvel"],
    // What the caller gives is for the command. Bash adds these on the way.
    ...["OLDPWD", "PWD", "SHLVL", "_"].flatMap((name) => ["--unsetenv", name]),
    ...["--seccomp", `${CALLS_FILE}`],
    ...Object.entries(VARIABLES).flatMap(([name, value]) => ["--setenv", name, value]),
    ...PROGRAMS,
    ...["--proc", "/proc", "--dev", "/dev"],
    ...["--size", `${64 * MB}`, "--tmpfs", "/dev/shm", "--size", `${256 * MB}`, "--tmpfs", "/tmp"],
    ...["--perms", "0700", "--dir", HOME],
    ...["--bind", folder, WORK, "--chdir", WORK],
    ...bindGate(gate),
    // Both lie in memory, which writing there would fill.
    ...["--remount-ro", "/dev", "--remount-ro", "/"],
    "--",
    ...LIMITS,
    ...command,
  ];
}

/**
 * Another user couldn't reach a folder inside those of root. So root first brings it to a place that everybody reaches,
 * and from there it is closed off.
 */
function asShellUser(folder: string, command: readonly string[], gate?: string): string[] {
  return [
    BWRAP,
    "--die-with-parent",
    ...PROGRAMS,
    ...["--dev-bind", "/dev", "/dev", "--bind", "/proc", "/proc", "--perms", "0755", "--dir", "/tmp"],
    ...["--bind", folder, WORK, ...bindGate(gate), "--"],
    ...["/usr/bin/setpriv", "--reuid", `${SHELL_USER_ID}`, "--regid", `${SHELL_USER_ID}`, "--clear-groups"],
    ...closedOff(WORK, command, gate && GATE),
  ];
}

function bindGate(gate: string | undefined): string[] {
  return gate ? ["--ro-bind", gate, GATE] : [];
}

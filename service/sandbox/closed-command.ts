import { refusedCalls } from "./refused-calls";
import { SHELL_USER_ID } from "./shell-user";

const BWRAP = "/usr/bin/bwrap";
const MB = 2 ** 20;

/** Where a shell finds its folder. */
const WORK = "/work";

/** What programs need to run. Some of their names are links in /etc/alternatives. */
const PROGRAMS = [
  ...["--ro-bind", "/usr", "/usr"],
  ...["bin", "sbin", "lib", "lib64"].flatMap((name) => ["--symlink", `usr/${name}`, `/${name}`]),
  ...["--perms", "0755", "--dir", "/etc"],
  ...["/etc/alternatives", "/etc/ld.so.cache"].flatMap((path) => ["--ro-bind-try", path, path]),
];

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

/** The command that runs another one where it sees programs and one folder, and nothing else of this machine. */
export function closedCommand(folder: string, command: readonly string[]): [string, ...string[]] {
  const closed = SHELL_USER_ID === undefined ? closedOff(folder, command) : asShellUser(folder, command);
  const calls = refusedCalls()?.toString("hex").replaceAll(/../g, "\\x$&") ?? "";
  return ["/usr/bin/bash", "-c", PREPARE, "bash", calls, ...closed];
}

function closedOff(folder: string, command: readonly string[]): string[] {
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
function asShellUser(folder: string, command: readonly string[]): string[] {
  return [
    BWRAP,
    "--die-with-parent",
    ...PROGRAMS,
    ...["--dev-bind", "/dev", "/dev", "--bind", "/proc", "/proc", "--perms", "0755", "--dir", "/tmp"],
    ...["--bind", folder, WORK, "--"],
    ...["/usr/bin/setpriv", "--reuid", `${SHELL_USER_ID}`, "--regid", `${SHELL_USER_ID}`, "--clear-groups"],
    ...closedOff(WORK, command),
  ];
}

import { existsSync } from "node:fs";
import { GATE } from "./closed-command";

const PERL = "/usr/bin/perl";
const PORT = 3128;

/**
 * Programs know proxies by a port, not by a socket. So this listens on one that exists inside only, passes on what
 * comes, and becomes the command that it is given. Each direction is a process: neither ever waits for the other. The
 * keys of a terminal, such as Ctrl+C, don't concern it.
 */
const DOOR = `
use strict; use IO::Socket::INET; use IO::Socket::UNIX;
my $door = IO::Socket::INET->new(LocalAddr => "127.0.0.1", LocalPort => ${PORT}, Listen => 64);
if ($door && !fork) {
  setpgrp; $SIG{CHLD} = "IGNORE";
  open STDIN, "<", "/dev/null"; open STDOUT, ">", "/dev/null"; open STDERR, ">", "/dev/null";
  while (1) {
    my $client = $door->accept or next;
    next if fork;
    my $gate = IO::Socket::UNIX->new(Peer => "${GATE}") or exit;
    my ($from, $to) = fork ? ($client, $gate) : ($gate, $client);
    while (sysread $from, my $bytes, 65536) {
      while (length $bytes) { substr $bytes, 0, (syswrite($to, $bytes) || exit), ""; }
    }
    shutdown $to, 1;
    exit;
  }
}
exec @ARGV;`;

/** A command whose programs find the gate, if there is one, as they would a company's proxy. */
export function withWayOut(command: readonly string[], gate: string | undefined): readonly string[] {
  if (!gate || !existsSync(PERL)) return command;
  const proxy = `http://127.0.0.1:${PORT}`;
  const variables = ["http_proxy", "https_proxy", "HTTP_PROXY", "HTTPS_PROXY", "ALL_PROXY"];
  const local = ["no_proxy=localhost,127.0.0.1", "NO_PROXY=localhost,127.0.0.1"];
  return [
    ...["/usr/bin/env", ...variables.map((name) => `${name}=${proxy}`), ...local],
    ...[PERL, "-e", DOOR, ...command],
  ];
}

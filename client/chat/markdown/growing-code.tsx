import { useEffect, useState } from "react";
import { throttle } from "@/client/core/ui/throttle";
import { codeHighlighter } from "@/client/kit/code/code-highlighter";
import { useLateModule } from "@/client/kit/late-module";

/** Colours are found for the whole code at once, which is too much for every word that the assistant writes. */
const PACE_MS = 200;

interface CodeProps {
  readonly code: string;
  readonly language: string;
}

/** Code in the colours of its language. What was just written stays plain for a moment. */
export function GrowingCode({ code, language }: CodeProps) {
  const [known, setKnown] = useState(code);
  const [follow] = useState(() => throttle(setKnown, PACE_MS));
  useEffect(() => {
    if (code !== known) follow(code);
  }, [code, known, follow]);
  useEffect(() => follow.cancel, [follow]);

  const coloured = code.startsWith(known) ? known : code;
  return (
    <>
      <ColouredCode code={coloured} language={language} />
      {code.slice(coloured.length)}
    </>
  );
}

function ColouredCode({ code, language }: CodeProps) {
  const highlighter = useLateModule(codeHighlighter);
  if (!highlighter) return code;
  let end = 0;
  const pieces = highlighter.highlightCode(code, language).flatMap(({ from, to, className }) => {
    const plain = code.slice(end, from);
    end = to;
    return [
      plain,
      <span key={from} className={className}>
        {code.slice(from, to)}
      </span>,
    ];
  });
  return [...pieces, code.slice(end)];
}

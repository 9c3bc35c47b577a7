import { ThinkingDisclosure, type ThinkingDisclosureProps } from "./thinking-disclosure";
import { ThinkingRailStep } from "./thinking-rail-step";

interface ThinkingBlockProps extends ThinkingDisclosureProps {
  readonly railMode?: boolean;
}

/** A thought of the assistant, by itself or as a step of a rail. */
export function ThinkingBlock({ railMode = false, ...props }: ThinkingBlockProps) {
  if (!railMode) return <ThinkingDisclosure {...props} />;
  const { content, done, messageId } = props;
  return <ThinkingRailStep content={content} done={done} messageId={messageId} />;
}

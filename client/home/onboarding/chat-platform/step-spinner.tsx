import { Spinner } from "@/client/kit/feedback/spinner";

/** Stands in place of a step while somebody is led to another one. */
export function StepSpinner() {
  return (
    <div className="flex flex-1 items-center justify-center">
      <Spinner size="md" />
    </div>
  );
}

/*
 * Shows the pickers for chat models, model settings and transcription languages, and the card with
 * a model's details. Models lists the variants, while ChatModel and SettingModel each give a
 * picker its own state, so choosing in one leaves its neighbours as they were. Languages does the
 * opposite and ties two controls to one value. Nothing chosen here is stored beyond the
 * component's state.
 */
import { useState } from "react";
import type { LlmModelOption } from "@/api/types";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { Specimen } from "@/client/gallery/specimen";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import {
  TranscriptionLanguageField,
  TranscriptionLanguageMenuGroup,
} from "@/client/things/model/languages/transcription-language-menus";
import { TranscriptionLanguageSelect } from "@/client/things/model/languages/transcription-language-select";
import { ModelDetailsCard } from "@/client/things/model/model-details-card";
import { LlmModelSelect, type LlmModelSelectProps } from "@/client/things/model/picker/llm-model-select";
import {
  UserFacingModelSelect,
  type UserFacingModelSelectProps,
} from "@/client/things/model/user-facing-model-select";

/**
 * DETAILED is declared further down, which works because this body runs when the section is
 * rendered, after the whole module has been evaluated. Reading it at the top level above its
 * declaration would throw.
 */
function Models() {
  return (
    <>
      <Specimen
        title="The model of a chat"
        note="Sign in to Northwind to see an organisation's models. Beside the menu stands what the model under the pointer can do."
      >
        <ChatModel showManageModelsLink />
        <ChatModel selectedModelAlias="fjord-scholar" />
        <ChatModel selectedModelAlias="korvel-gone" />
        <ChatModel className="max-w-24" selectedModelAlias="korvel-deep-next" />
        <ChatModel disabled />
      </Specimen>
      <Specimen title="The model of a setting">
        <ChatModel
          modelOnly
          allowNoPreference
          inheritedDefaultModel="korvel-swift"
          inheritedDefaultLabel="Organization default"
        />
        <SettingModel inheritsFrom={[{ tierLabel: "User", value: "korvel-deep" }]} explicitDefaultOption />
        <SettingModel />
        <SettingModel initial="fjord-first" allowNoPreference={false} />
        <SettingModel disabled disabledTooltip="Only admins can change this setting" />
      </Specimen>
      <Specimen title="What there is to know about a model" className="items-start gap-8">
        {DETAILED.map((option) => (
          <div key={option.value} className="w-75 rounded-lg p-3 shadow-popover">
            <ModelDetailsCard option={option} />
          </div>
        ))}
      </Specimen>
      <Specimen title="Transcription languages">
        <Languages />
      </Specimen>
    </>
  );
}

/**
 * Starts with neither model nor mode. The props are spread last, so a caller can override anything
 * set here; passing llmConfig or its handler would cut the picker off from this state.
 */
function ChatModel(props: Partial<LlmModelSelectProps>) {
  const [llmConfig, setLlmConfig] = useState<LlmConfig>({ model: null, mode: null });
  return <LlmModelSelect llmConfig={llmConfig} onLLMConfigChange={setLlmConfig} {...props} />;
}

/**
 * initial is taken out of the props because it only seeds the state and isn't meant for the
 * picker. Later changes to it have no effect, as useState reads it on the first render only. With
 * "fjord-first" the picker starts on that value, and without it on null.
 */
function SettingModel({
  initial = null,
  ...props
}: Partial<UserFacingModelSelectProps> & { readonly initial?: string | null }) {
  const [value, setValue] = useState(initial);
  return (
    <UserFacingModelSelect analyticsPrefix="gallery-model" value={value} onChange={setValue} {...props} />
  );
}

/**
 * The two ends of what the card must cope with: one option with every detail filled in, and one
 * with just a value and a label. The speed of 0 is a real rating although it is falsy, so a plain
 * truthiness test would treat it as absent.
 */
const DETAILED: LlmModelOption[] = [
  {
    value: "all",
    label: "A model with everything",
    description: "Knows a great deal, answers in its own time, and has much to say about itself.",
    custom: true,
    beta: true,
    staff_only: true,
    enabled: false,
    ratings: { intelligence: 5, speed: 0, cost: 3 },
    context_window: 1_048_576,
  },
  { value: "bare", label: "A bare one" },
];

/**
 * The select and the field in the first menu share language, so a choice in either shows in both,
 * and null stands for no choice.
 */
function Languages() {
  const [language, setLanguage] = useState<string | null>(null);
  // Separate from language, since the second menu only reports what was picked. The empty start
  // adds nothing to the trigger's text until then.
  const [started, setStarted] = useState("");
  return (
    <>
      <TranscriptionLanguageSelect value={language} onChange={setLanguage} />
      <DropdownMenu>
        <DropdownMenuTrigger variant="outline">Record in…</DropdownMenuTrigger>
        <DropdownMenuContent>
          <TranscriptionLanguageField value={language} onChange={setLanguage} />
        </DropdownMenuContent>
      </DropdownMenu>
      <DropdownMenu>
        <DropdownMenuTrigger variant="outline">Take notes in… {started}</DropdownMenuTrigger>
        <DropdownMenuContent>
          <TranscriptionLanguageMenuGroup onChange={setStarted} />
        </DropdownMenuContent>
      </DropdownMenu>
    </>
  );
}

export default { title: "Models and languages", view: Models };

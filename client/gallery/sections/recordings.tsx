/*
 * Lays out the parts that accompany a recording: the language menu, the level bars and the sound
 * wave bars. The menus keep their choice in local state, one per example, while the visualizers
 * get nothing but display props. The boxes around two of the level bars set the room they have.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { ButtonGroup } from "@/client/kit/basics/button-group";
import { Button } from "@/client/kit/buttons/button";
import { TranscriptionLanguageValueMenu } from "@/client/meetings/language/transcription-language-menu";
import { AudioLevelVisualizer } from "@/client/meetings/levels/audio-level-visualizer";
import { SoundWaveBars } from "@/client/meetings/levels/sound-wave-bars";

function Recordings() {
  return (
    <>
      <Specimen title="The language of a recording">
        <LanguageMenu initial={null} />
        <LanguageMenu initial="en" />
        <LanguageMenu initial="da" />
        <LanguageMenu initial="multi" />
      </Specimen>
      <Specimen
        title="How loud it is"
        note="In the desktop client the second and the third follow the microphone of a recording."
        className="gap-8"
      >
        <AudioLevelVisualizer disabled />
        <div className="h-6 w-24">
          <AudioLevelVisualizer />
        </div>
        <div className="h-6 w-8">
          <AudioLevelVisualizer barsCount={5} shape="bloom" />
        </div>
      </Specimen>
      <Specimen title="That something is heard" className="gap-8">
        <SoundWaveBars className="h-5" />
        <SoundWaveBars barsCount={5} className="h-4" />
        <SoundWaveBars barsCount={3} className="h-4" disabled />
      </Specimen>
    </>
  );
}

/**
 * One state feeds both the chosen language and the language of the current recording, so a choice
 * in the menu changes the two together. With null neither is set and the menu has just its
 * default, "en", to go by. The initial value is read once, so a later change of the prop would not
 * reset the choice.
 */
function LanguageMenu({ initial }: { readonly initial: string | null }) {
  const [language, setLanguage] = useState(initial);
  return (
    <ButtonGroup>
      <Button variant="ghost" size="xs" analyticsId={null}>
        Take notes
      </Button>
      <TranscriptionLanguageValueMenu
        menuTitle="Start recording in"
        transcriptionLanguage={language}
        onTranscriptionLanguageChange={setLanguage}
        currentRecordingLanguage={language}
        defaultTranscriptionLanguage="en"
      />
    </ButtonGroup>
  );
}

export default { title: "Recordings", view: Recordings };

#pragma once

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/editors/charter/Charter.h"

namespace jivo::editors::charter {

// Calls "action" for the instrumental, the shared vocals and the vocals of each strum line.
template <class Do>
void eachTrack(const Charter& editor, Do action) {
  if (const Ref<flixel::sound::FlxSound> music = flixel::FlxG::sound->music) action(music);
  if (editor.vocals) action(editor.vocals);
  for (const Ref<CharterStrumline>& head : editor.strumLines->members.as<Ref<CharterStrumline>>())
    if (head && head->vocals) action(head->vocals);
}

// Pauses the song in the chart editor, if one is open. Called when a dialog opens.
inline void pausePlayback() {
  if (const Ref<Charter> editor = Charter::instance)
    eachTrack(*editor, [](const Ref<flixel::sound::FlxSound>& track) { track->pause(); });
}

}  // namespace jivo::editors::charter

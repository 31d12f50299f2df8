#include "jivo/backend/scripting/ModState.h"

#include "jivo/backend/scripting/ModSubState.h"

namespace jivo::backend::scripting {
namespace {

template <class Screen>
void remember(Screen& screen, const String& name, const Value& data) {
  if (name && name != Screen::lastName) {
    Screen::lastName = name;
    Screen::lastData = {};
  }
  if (!data.isNull()) Screen::lastData = data;
  screen.data = Screen::lastData;
}

}  // namespace

void ModState::construct(const String& name, const Value& data) {
  remember(*this, name, data);
  MusicBeatState::construct(true, lastName);
}

void ModSubState::construct(const String& name, const Value& data) {
  remember(*this, name, data);
  MusicBeatSubstate::construct(true, lastName);
}

}  // namespace jivo::backend::scripting

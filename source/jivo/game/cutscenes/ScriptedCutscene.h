// Cutscene that is controlled by a script: it draws, plays videos and dialogues, and calls close() at the end.
//
// The script shares the public variables of the song's scripts, and can use the members of this class like variables of
// its own.
#pragma once

#include "jivo/game/cutscenes/Cutscene.h"

namespace jivo::game::cutscenes {

class ScriptedCutscene : public Cutscene {
 public:
  using Self = ScriptedCutscene;
  void construct(const String& scriptPath, const Function& callback);

  Ref<backend::scripting::Script> script;
  String scriptPath;
  PROPERTY_READER(bool, isVideoPlaying);
  PROPERTY_READER(bool, isDialoguePlaying);

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  void stepHit(int curStep) override;
  void beatHit(int curBeat) override;
  void loadScript() override;
  // Open a video or a dialogue over this cutscene. The cutscene pauses meanwhile, and a video also hides it.
  virtual void startVideo(const String& path, const Function& callback = {});
  virtual void startDialogue(const String& path, const Function& callback = {});

  bool get_isVideoPlaying();
  bool get_isDialoguePlaying();
};

}  // namespace jivo::game::cutscenes

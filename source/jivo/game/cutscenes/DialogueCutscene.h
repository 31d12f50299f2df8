// A conversation: portraits and a box in which the lines of a dialogue file are typed, one after the other.
//
// The script beside the file, of the same name, hears of every step, may replace what the file says, hold the
// player back (canProceed) and refuse the end.
#pragma once

#include "jivo/game/cutscenes/Cutscene.h"
#include "runtime/RecordView.h"
#include "runtime/Xml.h"

namespace flixel {
class FlxCamera;
}
namespace flixel::sound {
class FlxSound;
}
namespace jivo::backend::utils {
class JivoParentDisabler;
}

namespace jivo::game::cutscenes {

namespace dialogue {
class DialogueBox;
class DialogueCharacter;
}  // namespace dialogue

class DialogueLine : public RecordView {
 public:
  using RecordView::RecordView;
  String text() const { return get<String>("text"_s); }
  Array<Record> format() const { return get<Array<Record>>("format"_s); }  // of its pieces, in order
  String speaker() const { return get<String>("char"_s); }
  String bubble() const { return get<String>("bubble"_s); }
  String callback() const { return get<String>("callback"_s); }  // a function of the script
  String changeDefAnim() const { return get<String>("changeDefAnim"_s); }
  double speed() const { return get<double>("speed"_s); }  // seconds for each character
  Null<double> musicVolume() const { return get<Null<double>>("musicVolume"_s); }
  // changeMusic, playSound, nextSound (when the bubble opens) or textSound (typing); null for none.
  Ref<flixel::sound::FlxSound> sound(const String& name) const;
};

class DialogueCutscene : public Cutscene {
 public:
  using Self = DialogueCutscene;
  using Characters = Map<String, Ref<dialogue::DialogueCharacter>>;
  using Lines = Array<DialogueLine>;
  void construct(const String& dialoguePath, const Function& callback);

  static inline Ref<DialogueCutscene> cutscene;  // the newest one

  String dialoguePath;
  Ref<Xml> dialogueData;  // the root element of the file
  // Null empties them.
  PROPERTY(Characters, charMap) = Characters::make();
  PROPERTY(Lines, dialogueLines) = Lines::make();  // those to come
  PROPERTY(DialogueLine, curLine);
  DialogueLine lastLine;
  Ref<dialogue::DialogueBox> dialogueBox;
  Ref<flixel::FlxCamera> dialogueCamera;
  Ref<flixel::sound::FlxSound> curMusic;
  Ref<backend::scripting::Script> dialogueScript;
  Ref<backend::utils::JivoParentDisabler> parentDisabler;
  bool canProceed = true;

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  void close() override;
  void beatHit(int curBeat) override;
  void loadScript() override;
  Characters set_charMap(const Characters& value) { return charMap.value = value ? value : Characters::make(); }
  Lines set_dialogueLines(const Lines& value) { return dialogueLines.value = value ? value : Lines::make(); }
  virtual DialogueLine set_curLine(const DialogueLine& value);
  // The next line, or the end after the last.
  virtual void next(bool playFirst = false);

 private:
  bool load();  // false: a script has the screen to itself
  void addCharacters();
  DialogueLine readLine(const Ref<Xml>& node, bool forceBoxSound);
  void show(const DialogueLine& line, bool playFirst);
  void changeMusic(const DialogueLine& line);
  void end();
  // Those of the portraits, of the box and of the dialogue itself.
  template <class Do>
  void eachScript(Do action);
  bool ending_ = false;  // the box closes
};

}  // namespace jivo::game::cutscenes

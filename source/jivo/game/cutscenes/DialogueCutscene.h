// Dialogue: portraits, and a box that shows the lines of a dialogue file one after the other, with a typewriter effect.
//
// The script of the same name beside the file is called when the dialogue opens, for each line, and when it closes. It
// can replace the content of the file, keep the player from continuing (canProceed), and cancel the end.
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
  Array<Record> format() const { return get<Array<Record>>("format"_s); }  // parts of the text with their formats
  String speaker() const { return get<String>("char"_s); }
  String bubble() const { return get<String>("bubble"_s); }
  String callback() const { return get<String>("callback"_s); }  // name of a function of the script
  String changeDefAnim() const { return get<String>("changeDefAnim"_s); }
  double speed() const { return get<double>("speed"_s); }  // seconds per letter of the typewriter effect
  Null<double> musicVolume() const { return get<Null<double>>("musicVolume"_s); }
  // Returns the sound "changeMusic", "playSound", "nextSound" (when the bubble opens) or "textSound" (for each
  // letter); null: none.
  Ref<flixel::sound::FlxSound> sound(const String& name) const;
};

class DialogueCutscene : public Cutscene {
 public:
  using Self = DialogueCutscene;
  using Characters = Map<String, Ref<dialogue::DialogueCharacter>>;
  using Lines = Array<DialogueLine>;
  void construct(const String& dialoguePath, const Function& callback);

  static inline Ref<DialogueCutscene> cutscene;  // the dialogue that was created last, or null

  String dialoguePath;
  Ref<Xml> dialogueData;  // the root element of the file
  // Setting charMap or dialogueLines to null empties it.
  PROPERTY(Characters, charMap) = Characters::make();
  PROPERTY(Lines, dialogueLines) = Lines::make();  // lines that haven't been shown yet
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
  // Shows the next line, or ends the dialogue after the last one.
  virtual void next(bool playFirst = false);

 private:
  bool load();  // false: a script cancelled the dialogue, and shows something else
  void addCharacters();
  DialogueLine readLine(const Ref<Xml>& node, bool forceBoxSound);
  void show(const DialogueLine& line, bool playFirst);
  void changeMusic(const DialogueLine& line);
  void end();
  // Calls "action" with the scripts of the portraits, of the box and of the dialogue.
  template <class Do>
  void eachScript(Do action);
  bool ending_ = false;  // the closing animation of the box is playing
};

}  // namespace jivo::game::cutscenes

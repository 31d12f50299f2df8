// Box at the bottom of the screen that shows the lines of a dialogue with a typewriter effect:
// data/dialogue/boxes/NAME.xml and the script beside it.
//
// A bubble X opens with the animation "X-firstOpen" or "X-open", shows "X" while the line appears, and closes with
// "X-close". The file also has the positions of the portraits.
#pragma once

#include "flixel/addons/text/FlxTypeText.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/scripting/Script.h"
#include "runtime/Xml.h"

namespace jivo::game::cutscenes {
class DialogueCutscene;
}
namespace jivo::backend::scripting::events::dialogue {
class DialogueBoxSetTextEvent;
}

namespace jivo::game::cutscenes::dialogue {

class DialogueCharacter;

class DialogueBox : public backend::JivoSprite {
 public:
  using Self = DialogueBox;
  void construct(const String& name);

  Ref<Xml> dialogueBoxData;                                     // the root element of its file
  Map<String, Record> positions = Map<String, Record>::make();  // positions of the portraits: x, y, flipBubble
  bool dialogueEnded = false;                                   // the whole line is shown
  String nextSFX;                                               // played when a bubble opens
  Array<Ref<flixel::sound::FlxSound>> defaultTextTypeSFX;       // typewriter sounds for lines that have none
  Ref<flixel::addons::text::FlxTypeText> text;                  // null if the file couldn't be read
  String defPath = "dialogue/boxes/";
  Ref<backend::scripting::Script> dialogueBoxScript;
  Ref<DialogueCutscene> cutscene;

  void destroy() override;
  void update(double elapsed) override;
  void beatHit(int curBeat) override;
  void playAnim(const String& animName, Null<bool> force = {}, const String& context = nullptr, bool reversed = false,
                int frame = 0) override;
  virtual void popupChar(OPTIONAL const Ref<DialogueCharacter>& char_, bool force = false);
  // Opens a bubble in which "text" appears letter by letter. With setTextAfter, the text starts only when the
  // opening animation has ended.
  virtual void playBubbleAnim(const String& bubble, const String& suffix = "", const String& text = "",
                              const Array<Record>& format = nullptr, double speed = 0.05,
                              const Ref<flixel::sound::FlxSound>& customSFX = nullptr,
                              const Array<Ref<flixel::sound::FlxSound>>& customTypeSFX = nullptr,
                              bool setTextAfter = false, bool allowDefault = true);
  virtual void resetText(const String& text = "", const Array<Record>& format = nullptr,
                         const Ref<backend::scripting::events::dialogue::DialogueBoxSetTextEvent>& event = nullptr);
  virtual void startText(const String& text = "", const Array<Record>& format = nullptr, Null<double> speed = 0.05,
                         const Array<Ref<flixel::sound::FlxSound>>& customTypeSFX = nullptr);
  // Shows the whole line at once, for players who don't want to wait.
  HIDDEN void hurry();

 private:
  bool load(String name);  // false: a script cancelled the creation
  void makeText();
  void endOpening();
  Function afterOpening_;  // called when the opening animation has ended
};

}  // namespace jivo::game::cutscenes::dialogue

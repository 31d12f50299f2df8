// Portrait of a speaker in a dialogue: data/dialogue/characters/NAME.xml and the script beside it.
//
// With the animation "X", the portrait appears by playing "X-show" and disappears by playing "X-hide". If these
// animations are missing, it plays "show" and "hide"; if those are missing, too, it slides in from below, and out
// again.
#pragma once

#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/scripting/Script.h"
#include "jivo/game/cutscenes/dialogue/DialogueCharAnimContext.h"
#include "runtime/Xml.h"

namespace flixel::tweens {
class FlxTween;
}
namespace jivo::game::cutscenes {
class DialogueCutscene;
}

namespace jivo::game::cutscenes::dialogue {

class DialogueCharacter : public backend::JivoSprite {
 public:
  using Self = DialogueCharacter;
  void construct(const String& name, const String& position);

  Ref<Xml> charData;  // the root element of its file
  Ref<flixel::tweens::FlxTween> curTween;
  int curAnimContext = DialogueCharAnimContext::NONE;
  String positionName;          // key of its position in DialogueBox::positions
  Function finishAnimCallback;  // called with the name of an animation that has ended
  String defaultAnim = "normal";
  String defPath = "dialogue/characters/";
  Ref<backend::scripting::Script> dialogueCharScript;
  Ref<DialogueCutscene> cutscene;

  void destroy() override;
  void update(double elapsed) override;
  void beatHit(int curBeat) override;
  void playAnim(const String& animName, Null<bool> force = {}, const String& context = nullptr, bool reversed = false,
                int frame = 0) override;
  // Shows the portrait with its lower left corner at this point. Does nothing if it is already shown, unless forced.
  virtual void show(double x, double y, const String& animation = nullptr, bool force = false);
  virtual void hide(const String& animation = nullptr, bool force = false);

 private:
  bool load(String name, const String& position);  // false: a script cancelled the creation
  void animationEnded(const String& name);
  void endSlide();
  // Returns the animation with which the portrait appears or disappears. For "X" and "show", returns "X-show" if it
  // exists, else "show"; null if neither exists.
  String transition(const String& animation, const String& kind);
};

}  // namespace jivo::game::cutscenes::dialogue

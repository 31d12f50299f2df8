// The title screen. When the game starts it plays an intro to the beat of the menu's music; Enter ends it, Enter
// again leads to the main menu.
//
// "data/titlescreen/titlescreen.xml" describes its sprites and the intro, "introText.txt" beside it holds the lines
// of which each intro shows one.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/backend/MusicBeatGroup.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/menus/IntroText.h"
#include "runtime/Xml.h"

namespace jivo::menus {

class TitleState : public backend::MusicBeatState {
 public:
  using Self = TitleState;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  static inline bool initialized = false;  // the intro was there; a start of the game's first state brings it back

  Array<String> curWacky = Array<String>::make();  // the parts of the intro's random line
  Ref<flixel::FlxSprite> blackScreen;              // behind the intro
  Ref<flixel::FlxTypedGroup> textGroup;            // the intro
  // Free for scripts.
  Ref<flixel::FlxSprite> siteSpr, wackyImage, logoBl, gfDance;
  bool danceLeft = false;
  Ref<flixel::FlxSprite> titleText;  // "press Enter"
  Ref<backend::MusicBeatGroup> titleScreenSprites;
  bool transitioning = false;  // Enter was pressed on the title
  Ref<Xml> xml;                // the root of the description
  int titleLength = 16;        // of the intro, in beats
  Map<int, Ref<IntroText>> titleLines = Map<int, Ref<IntroText>>::make();
  bool skippedIntro = false;  // it is over

  // White at once, or as slowly as it goes.
  HIDDEN static void flash(const Function& then = {});

  void create() override;
  void update(double elapsed) override;
  HIDDEN void onSwitchVetoed() override;
  void beatHit(int curBeat) override;
  virtual void startIntro();
  virtual Array<Array<String>> getIntroTextShit();  // all lines of introText.txt, each in its parts
  virtual void pressEnter();
  virtual void goToMainMenu();
  virtual void createCoolText(const Array<String>& textArray);
  virtual void addMoreText(const String& text);
  virtual void deleteCoolText();
  HIDDEN void keepInSight();  // all lines of the intro that stand there now
  virtual void loadXML();
  virtual void skipIntro();

 private:
  void showPrompt(const String& animation);
  void loadSprites(const Ref<Xml>& group);
  void addLine(const String& text, int place);
};

}  // namespace jivo::menus

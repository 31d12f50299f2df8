// The title screen. When the game starts it plays an intro to the beat of the menu's music. Enter ends the intro;
// pressing Enter again opens the main menu.
//
// "data/titlescreen/titlescreen.xml" describes the sprites of this screen and the intro. Each intro shows a random line
// of "introText.txt" in the same folder.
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

  static inline bool initialized = false;  // the intro has started once; MainState resets this

  Array<String> curWacky = Array<String>::make();  // the parts of the intro's random line
  Ref<flixel::FlxSprite> blackScreen;              // black background of the intro
  Ref<flixel::FlxTypedGroup> textGroup;            // lines that the intro shows now
  // These four sprites and danceLeft aren't used by the engine.
  Ref<flixel::FlxSprite> siteSpr, wackyImage, logoBl, gfDance;
  bool danceLeft = false;
  Ref<flixel::FlxSprite> titleText;  // the request to press Enter
  Ref<backend::MusicBeatGroup> titleScreenSprites;
  bool transitioning = false;  // Enter was pressed on the title
  Ref<Xml> xml;                // root node of titlescreen.xml
  int titleLength = 16;        // length of the intro, in beats
  Map<int, Ref<IntroText>> titleLines = Map<int, Ref<IntroText>>::make();
  bool skippedIntro = false;  // the intro is over

  // Flashes white, or fades to white and back if the player has switched off flashing.
  HIDDEN static void flash(const Function& then = {});

  void create() override;
  void update(double elapsed) override;
  HIDDEN void onSwitchVetoed() override;
  void beatHit(int curBeat) override;
  virtual void startIntro();
  virtual Array<Array<String>> getIntroTextShit();  // all lines of introText.txt, each split into its parts
  virtual void pressEnter();
  virtual void goToMainMenu();
  virtual void createCoolText(const Array<String>& textArray);
  virtual void addMoreText(const String& text);
  virtual void deleteCoolText();
  HIDDEN void fitOnScreen();  // moves the intro's lines so that all of them fit on the screen
  virtual void loadXML();
  virtual void skipIntro();

 private:
  void showPrompt(const String& animation);
  void loadSprites(const Ref<Xml>& group);
  void addLine(const String& text, int place);
};

}  // namespace jivo::menus

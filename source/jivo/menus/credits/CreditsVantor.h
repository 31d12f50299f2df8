// Everybody who contributed to the engine, as GitHub tells it. The settings keep the list, which is brought up to date
// beside the menu, once in two minutes at most.
#pragma once

#include "flixel/text/FlxTextFormatMarkerPair.h"
#include "jivo/options/OptionsScreen.h"

namespace jivo::menus::credits {

class CreditsVantor : public options::OptionsScreen {
 public:
  using Self = CreditsVantor;
  void construct();

  bool error = false;  // the last list didn't come
  String author = "Quillmere";
  int totalContributions = 0;
  int mainDevCol = 0xff9c35d5;
  int minContrCol = 0xffb4a7da;
  Array<Ref<flixel::text::FlxTextFormatMarkerPair>> contribFormats =
      Array<Ref<flixel::text::FlxTextFormatMarkerPair>>::make();  // of the description
  bool _canReset = true;                                          // nothing is being downloaded
  int _downloadingSteps = 0;                                      // 1: it ended without a new list, 2: with one

  void update(double elapsed) override;
  void close() override;
  void updateMenuDesc(const String& text = nullptr) override;
  virtual void tryUpdating(bool forceDisplaying = false);
  virtual void updateMarkup();
  virtual bool checkUpdate();  // asks GitHub, on another thread; whether there is a new list
  virtual void displayList();

 private:
  void complain(const String& what, const String& reason);
};

}  // namespace jivo::menus::credits

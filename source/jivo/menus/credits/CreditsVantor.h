// List of the engine's contributors on GitHub. It is cached in the settings, and updated in the background, at most
// every two minutes.
#pragma once

#include "flixel/text/FlxTextFormatMarkerPair.h"
#include "jivo/options/OptionsScreen.h"

namespace jivo::menus::credits {

class CreditsVantor : public options::OptionsScreen {
 public:
  using Self = CreditsVantor;
  void construct();

  bool error = false;  // the last download has failed
  String author = "Quillmere";
  int totalContributions = 0;
  int mainDevCol = 0xff9c35d5;
  int minContrCol = 0xffb4a7da;
  Array<Ref<flixel::text::FlxTextFormatMarkerPair>> contribFormats =
      Array<Ref<flixel::text::FlxTextFormatMarkerPair>>::make();  // text formats of the description
  bool _canReset = true;                                          // nothing is being downloaded
  int _downloadingSteps = 0;  // result of the last download: 0 none, 1 no new list, 2 rebuild the rows

  void update(double elapsed) override;
  void close() override;
  void updateMenuDesc(const String& text = nullptr) override;
  virtual void tryUpdating(bool forceDisplaying = false);
  virtual void updateMarkup();
  // Downloads the list. Returns false if that fails, or if the last download was less than two minutes ago. The
  // download blocks, so this must be called on a worker thread.
  virtual bool checkUpdate();
  virtual void displayList();

 private:
  void complain(const String& what, const String& reason);
};

}  // namespace jivo::menus::credits

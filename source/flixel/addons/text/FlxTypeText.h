// Typewriter effect: text that appears letter by letter.
#pragma once

#include "flixel/sound/FlxSound.h"
#include "flixel/text/FlxText.h"

namespace flixel::addons::text {

class FlxTypeText : public flixel::text::FlxText {
 public:
  using Self = FlxTypeText;
  void construct(double x = 0, double y = 0, int width = 0, const String& text = "", int size = 8,
                 bool embeddedFont = true);

  double delay = 0.05;  // between two letters, in seconds
  double eraseDelay = 0.02;
  bool showCursor = false;
  String cursorCharacter = "|";
  double cursorBlinkSpeed = 0.5;
  String prefix = "";      // shown at once, not letter by letter
  bool autoErase = false;  // the text is erased after waitTime
  double waitTime = 1;
  bool paused = false;
  Array<Ref<sound::FlxSound>> sounds;  // a random sound of this list plays when letters appear or disappear
  bool finishSounds = false;           // starts no sound while another sound is playing
  Array<int> skipKeys = Array<int>::make();
  Function completeCallback;  // called by update() when all text is shown, never by start()
  Function eraseCallback;
  bool useDefaultSound = false;

  // Arguments that are null keep the previous setting.
  virtual void start(Null<double> delay = {}, bool forceRestart = false, bool autoErase = false,
                     const Array<int>& skipKeys = {}, const Function& callback = {});
  virtual void erase(Null<double> delay = {}, bool forceRestart = false, const Array<int>& skipKeys = {},
                     const Function& callback = {});
  virtual void resetText(const String& text);  // hides the old text; start() shows the new text
  virtual void skip();
  virtual void setTypingVariation(double amount = 0.5, bool on = true);
  void update(double elapsed) override;
  void destroy() override;

  // Called when typing or erasing has ended, so that subclasses can react. Public, because scripts can only override
  // public methods.
  virtual void onComplete();
  virtual void onErased();

 private:
  void show();
  void playSound();
  bool skipPressed();
  String finalText_ = "";
  int length_ = 0;
  bool typing_ = false, erasing_ = false, waiting_ = false;
  double timer_ = 0, waitTimer_ = 0, cursorTimer_ = 0;
  double variation_ = 0;
};

}  // namespace flixel::addons::text

// Row of receptors, with its notes, the characters that sing them, the controls that play them, and their vocals. The
// members of this group are the receptors, one for each lane.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/util/FlxTypedSignal.h"
#include "jivo/game/NoteGroup.h"
#include "jivo/game/Strum.h"

namespace flixel::sound {
class FlxSound;
}
namespace jivo::backend::scripting::events {
class NoteUpdateEvent;
}
namespace jivo::backend::system {
class Controls;
}

namespace jivo::game {

class Character;
using backend::system::Controls;
using flixel::util::FlxTypedSignal;

class StrumLine : public flixel::group::FlxTypedGroup {
 public:
  using Self = StrumLine;
  void construct(const Array<Ref<Character>>& characters, const Ref<FlxBasePoint>& startingPos, double strumScale,
                 bool cpu = false, bool opponentSide = true, const Ref<Controls>& controls = nullptr,
                 const String& vocalPrefix = "");

  // The listeners get a NoteHitEvent, NoteMissEvent, NoteUpdateEvent or SimpleNoteEvent, respectively.
  Ref<FlxTypedSignal> onHit = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> onMiss = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> onNoteUpdate = make<FlxTypedSignal>();  // for every nearby note, in every frame
  Ref<FlxTypedSignal> onNoteDelete = make<FlxTypedSignal>();

  Array<Ref<Character>> characters;
  PROPERTY(bool, cpu) = false;
  bool opponentSide = false;  // its hits reduce the player's health
  Ref<Controls> controls;
  Record data;                              // the strum line's entry in the chart
  PROPERTY_FULL(Null<bool>, ghostTapping);  // until it is set, returns the play state's ghostTapping
  Ref<NoteGroup> notes;
  PROPERTY_ACCESSORS(bool, altAnim);  // whether animSuffix is "-alt"
  PROPERTY(String, animSuffix) = String("");
  Array<String> strumAnimPrefix{"left", "down", "up", "right"};
  Ref<flixel::sound::FlxSound> vocals;
  Map<String, Value> extra = Map<String, Value>::make();  // not used by the engine
  Ref<FlxBasePoint> startingPos;                          // position of the first receptor
  double strumScale = 1;

  Ref<Strum> __updateNote_strum;
  double __updateNote_songPos = 0;
  Ref<backend::scripting::events::NoteUpdateEvent> __updateNote_event;
  Array<Function> __funcsToExec = Array<Function>::make();
  Array<bool> __pressed = Array<bool>::make();
  Array<bool> __justPressed = Array<bool>::make();
  Array<bool> __justReleased = Array<bool>::make();
  Array<Ref<Note>> __notePerStrum = Array<Ref<Note>>::make();

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;

  virtual Null<bool> get_ghostTapping();
  // Creates the notes of a strum line of the chart, except the notes before startTime.
  virtual void generate(const Record& strumLine, Null<double> startTime = {});
  void updateNotes();
  virtual void updateNote(const Ref<Note>& note);
  virtual void __inputProcessPressed(const Ref<Note>& note);
  virtual void __inputProcessJustPressed(const Ref<Note>& note);
  virtual void updateInput(int id = 0);
  void addHealth(double health);
  void generateStrums(int amount = 4);
  virtual Ref<Strum> createStrum(int i, const String& animPrefix = nullptr);
  virtual void deleteNote(const Ref<Note>& note);

  bool set_cpu(bool value);
  bool get_altAnim() { return animSuffix == "-alt"; }
  bool set_altAnim(bool value);
  String set_animSuffix(const String& value);
  Null<bool> set_ghostTapping(Null<bool> value) { return ghostTapping.value = value.value_or(false); }

 private:
  friend class Note;
  // Returns the sprite whose frames and animations all notes of a kind share.
  Ref<FlxSprite> noteModel(const Ref<flixel::FlxFramesCollection>& frames, int colour, double scale, int part);
  std::vector<Ref<FlxSprite>> noteModels_;
  void runQueued(const Ref<Note>& note);
  // updateNote, runQueued, __inputProcessPressed and __inputProcessJustPressed as Functions: created once, because each
  // frame uses them.
  Function updateNote_, runQueued_, processPressed_, processJustPressed_;
};

}  // namespace jivo::game

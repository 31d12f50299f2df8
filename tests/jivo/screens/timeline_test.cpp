// The chart editor's timeline: what stands on the grid, and what draws it.
#include <cmath>

#include "flixel/system/frontEnds/BitmapFrontEnd.h"
#include "jivo/Screen.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterWaveformHandler.h"
#include "jivo/editors/charter/TempoMap.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"
#include "lime/media/AudioBuffer.h"
#include "openfl/display/BitmapData.h"
#include "openfl/media/Sound.h"

namespace jivo {
namespace {

using backend::chart::ChartData;
using editors::UndoList;
using editors::charter::Charter;
using editors::charter::CharterEvent;
using editors::charter::CharterNote;
using editors::charter::CharterNoteGroup;
using editors::charter::CharterStrumline;
using editors::charter::CharterWaveformHandler;
using editors::charter::Selected;
using editors::charter::TempoMap;
using openfl::display::BitmapData;

// Six steps a beat; from 2 seconds on half the tempo, from 4 seconds on another one.
ChartData oddSong() {
  const auto tempo = [](double time, double bpm) {
    return Record{{"name", "BPM Change"}, {"time", time}, {"params", Array<Value>{bpm}}};
  };
  // The later change is listed first, so whoever counts from these events has to order them by
  // time. At 120 beats a minute and six steps a beat, a step lasts 500 / 6 = 83.3 ms.
  return Record{{"meta", Record{{"name", "odd"}, {"bpm", 120}, {"stepsPerBeat", 6}}},
                {"events", Array<Record>{tempo(4000, 200), tempo(2000, 60)}}};
}

TEST(UndoListTest, KnowsWhatWasSavedAndNotOnlyHowMuch) {
  const int usual = std::exchange(options::Options::maxUndos, 3);
  auto list = make<UndoList>();
  EXPECT_FALSE(list->unsaved);
  list->addToUndo("a");
  list->addToUndo("b");
  EXPECT_TRUE(list->unsaved);
  list->save();
  EXPECT_EQ(list->undo(), "b"_s);
  EXPECT_TRUE(list->unsaved);
  EXPECT_EQ(list->redo(), "b"_s);
  EXPECT_FALSE(list->unsaved);
  list->undoList.set(0, "b, seen from another screen");  // still the same change
  EXPECT_FALSE(list->unsaved);

  // Undoing "b" and adding "c" makes two changes again, as many as at the save; a list that
  // compared counts would call this saved. The new change also empties what could be redone.
  list->undo();
  list->addToUndo("c");
  EXPECT_TRUE(list->unsaved) << "as many changes, but others";
  EXPECT_TRUE(list->redo().isNull());

  // With a limit of three, "a", "c" and "d" are saved, then "e" pushes "a" out. The length is 3
  // before and after, so it can't tell the two states apart.
  list->addToUndo("d");
  list->save();
  list->addToUndo("e");  // "a" is forgotten
  EXPECT_EQ(list->undoList.length(), 3);
  EXPECT_TRUE(list->unsaved);

  options::Options::maxUndos = -1;
  list->addToUndo("f");
  EXPECT_TRUE(list->undo().isNull());
  EXPECT_TRUE(list->unsaved) << "what can't be undone is a change, too";
  options::Options::maxUndos = usual;
}

TEST(TempoMapTest, CountsTheChartsOwnStepsFromFirstToLast) {
  const TempoMap tempo = TempoMap::of(oddSong());
  // Pairs of step and milliseconds: 24 steps of 83.3 ms reach 2000, 12 of 166.7 ms reach 4000, 20
  // of 50 ms reach 5000. Before the start the first tempo goes on backwards: -6 * 83.3 = -500.
  const double moments[][2] = {{-6, -500}, {0, 0}, {12, 1000}, {24, 2000}, {30, 3000}, {36, 4000}, {56, 5000}};
  for (const auto& [step, time] : moments) {
    EXPECT_NEAR(tempo.timeAt(step), time, 1e-6) << "step " << step;
    EXPECT_NEAR(tempo.stepAt(time), step, 1e-9) << "at " << time << " ms";
  }
}

class TimelineTest : public ScreenTest {
 protected:
  static Ref<CharterNote> note(double step, double hold = 0) {
    auto made = make<CharterNote>();
    made->updatePos(step, 0, hold);
    return made;
  }
  static std::string seen(const Ref<CharterNoteGroup>& notes) {
    std::string steps;
    notes->forEach(Function([&](Ref<CharterNote> note) { steps += Value(note->step).toString().str() + " "; }));
    return steps;
  }
};

TEST_F(TimelineTest, NotesInViewAreFoundWhateverHappensToTheOthers) {
  auto notes = make<CharterNoteGroup>();
  Charter::selection = Selected::make();
  Conductor::curStepFloat = 100;  // one sees from 90 to 110
  // 95 and 103 lie between 90 and 110, 88 and 115 just outside. The hold below starts at 30 but
  // ends at 30 + 65 = 95; it is added twice and must still show once.
  for (double step : {300, 103, 2, 115, 95, 40, 88}) notes->add(note(step));
  const Ref<CharterNote> hold = note(30, 65);
  notes->add(hold);
  notes->add(hold);
  EXPECT_EQ(seen(notes), "30 95 103 ") << "a hold reaches into the view";

  notes->sortNotes();
  // A copy, since remove() below changes members. Sorted, it holds 2, 30, 40, 88, 95, 103, 115,
  // 300, so the selection is 300, then 95.
  const Array<Ref<CharterNote>> all = notes->members.as<Ref<CharterNote>>().copy();
  Charter::selection = {all[7], all[4]};
  EXPECT_EQ(seen(notes), "30 103 300 95 ") << "selected ones are on top, wherever they are";
  // Each that goes shifts the places of those behind it.
  for (int i = 0; i < 5; ++i) notes->remove(all[i]);
  // 95 has left the group but is still selected, and selected notes are shown from the selection.
  // So it is seen while the group counts three: 103, 115 and 300.
  EXPECT_EQ(seen(notes), "103 300 95 ");
  EXPECT_EQ(notes->length, 3);
  EXPECT_EQ(all[4]->ID, -1);
  Charter::selection = nullptr;
}

TEST_F(TimelineTest, ScriptsSeeWhichPictureANoteShows) {
  const Ref<CharterNote> moved = note(5);
  for (int lane = 0; lane < 4; ++lane) {
    auto fresh = make<CharterNote>();
    for (const auto& one : {fresh, moved}) {
      one->updatePos(5, lane, 0);
      EXPECT_EQ(one->animation->curAnim->curFrame, lane);
      EXPECT_EQ(one->frame.get(), one->frames->frames[lane]);
    }
  }
}

TEST_F(TimelineTest, WhatWasDeletedComesBackWhenItsPicturesAreGone) {
  const Ref<CharterNote> deleted = note(5);
  auto event = make<CharterEvent>(5);
  const auto shown = [](const Ref<flixel::FlxSprite>& sprite) { return !sprite->graphic->isDestroyed; };
  deleted->kill();
  event->kill();
  // The reset destroys the cached graphics while both are dead, so revive() has to leave them with
  // a live one.
  FlxG::bitmap->reset();
  deleted->revive();
  event->revive();
  EXPECT_TRUE(shown(deleted));
  EXPECT_TRUE(shown(event));
}

// Clicks in the sound stand where the grid has them.
TEST_F(TimelineTest, WaveformsShowTheSoundAtItsSteps) {
  const ChartData song = game::PlayState::SONG = oddSong();
  const TempoMap tempo = TempoMap::of(song);
  constexpr int kRate = 44100;
  const double clicks[] = {1, 23.5, 31, 50};
  std::vector<uint8_t> samples(kRate * 2 * 6);
  // Byte 2n + 1 is the upper half of the little-endian 16-bit sample n, so 0x7F there gives
  // 0x7F00, close to the loudest value. 64 samples last about 1.5 ms.
  for (double step : clicks)
    for (int i = 0; i < 64; ++i) samples[(static_cast<size_t>(tempo.timeAt(step) / 1000 * kRate) + i) * 2 + 1] = 0x7F;
  auto buffer = make<lime::media::AudioBuffer>();
  buffer->channels = 1;
  buffer->sampleRate = kRate;
  buffer->data = Bytes::of(std::move(samples));
  auto sound = make<flixel::sound::FlxSound>();
  sound->loadEmbedded(openfl::media::Sound::fromAudioBuffer(buffer));

  auto waveforms = make<CharterWaveformHandler>();
  // 60 steps at 40 amplitudes a step. Three go into a pixel, which makes 800 pixels, and the
  // smallest square that holds them is 29 wide, as 28 * 28 is 784.
  waveforms->ampsNeeded = 60 * 40;
  const Ref<BitmapData> data = waveforms->generateData("clicks", sound);
  EXPECT_EQ(data->width, 29);
  // The three amplitudes of a pixel are its red, green and blue. Row 40 is in pixel 13, and 40 % 3
  // = 1 selects the middle byte, green.
  const auto loud = [&](double row) {
    const int pixel = static_cast<int>(row) / 3;
    const int three = data->getPixel(pixel % data->width, pixel / data->width);
    return (three >> (16 - static_cast<int>(row) % 3 * 8) & 255) > 250;
  };
  ASSERT_TRUE(wait([&] { return loud(40); }));
  for (double step : clicks) {
    EXPECT_TRUE(loud(std::floor(step * 40 + 0.1))) << step;
    EXPECT_FALSE(loud(step * 40 - 2)) << step;
  }

  // What comes late for a waveform that is gone does nothing.
  waveforms->clearWaveform("clicks");
  waveforms->ampsNeeded = 2;
  EXPECT_EQ(waveforms->generateData("clicks", sound)->height, 1);
  waveforms->ampsNeeded = 1e12;  // a tempo with too many zeros
  EXPECT_LE(waveforms->generateData("clicks", sound)->height, 2048);
  waveforms->destroy();
  frames(5);
}

TEST_F(TimelineTest, DraggedStrumLinesTakeTheirEventsAlong) {
  const Ref<Charter> editor = open(make<Charter>("dusty wings", "hard"));
  ASSERT_TRUE(until([&] { return !editor->subState; }));
  const Ref<CharterStrumline> first = editor->strumLines->at(0), second = editor->strumLines->at(1);
  const auto target = [&] {
    // The first parameter of a camera event is the index of a strum line; -2 means that there is
    // no such event.
    for (const auto& marker : editor->eventsGroup->members.as<Ref<CharterEvent>>())
      for (const auto& event : marker->events)
        if (event.name() == "Camera Movement"_s) return event.params()[0].toInt();
    return -2;
  };
  const int before = target();
  const Ref<CharterStrumline> singer = editor->strumLines->at(before);
  const auto drag = [&] {
    // The lines stand centred, 160 pixels wide each. The mouse goes from the middle of the first,
    // at 80, past the middle of the second, at 240.
    const double left = (FlxG::width - 160 * editor->strumLines->length) / 2;
    stage->mouseMove(left + 80, 40);
    frames(2);
    stage->mouseButton(0, true);
    frame();
    for (int x = 80; x <= 260; x += 30) {
      stage->mouseMove(left + x, 40);
      frame();
    }
    stage->mouseButton(0, false);
    frames(30);
  };
  drag();
  EXPECT_EQ(editor->strumLines->at(0), first) << "they are locked";
  editor->strumLines->draggable = true;
  frames(30);
  drag();
  EXPECT_EQ(editor->strumLines->at(0), second);
  EXPECT_EQ(editor->strumLines->at(1), first);
  EXPECT_NEAR(first->x, 160, 1);
  // The event holds an index, so it has to be rewritten when lines change places, or it would lead
  // to another line than before.
  EXPECT_EQ(editor->strumLines->at(target()), singer);
  // The locked drag leaves no entry, and the real one is a single change although it took many
  // mouse moves.
  EXPECT_EQ(Charter::undos->undoList.length(), 1);
}

}  // namespace
}  // namespace jivo

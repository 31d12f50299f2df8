// Creation, update and layout of the chart editor's screen.
//
// It has two cameras: charterCamera scrolls and zooms over the grid, uiCamera shows the bars and buttons.
#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/frontEnds/CameraFrontEnd.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/FlxInterpolateColor.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/Rescue.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterAutoSaveUI.h"
#include "jivo/editors/charter/CharterBackdropDummy.h"
#include "jivo/editors/charter/CharterBackdropGroup.h"
#include "jivo/editors/charter/CharterDeleteAnim.h"
#include "jivo/editors/charter/CharterEventAdd.h"
#include "jivo/editors/charter/CharterNoteHoverer.h"
#include "jivo/editors/charter/CharterQuantButton.h"
#include "jivo/editors/charter/CharterSelection.h"
#include "jivo/editors/charter/CharterStrumlineButton.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/charter/EventBackdrop.h"
#include "jivo/editors/ui/MenuOption.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UIScrollBar.h"
#include "jivo/editors/ui/UISlider.h"
#include "jivo/editors/ui/UITopMenu.h"
#include "jivo/editors/ui/UIUtil.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"

namespace jivo::editors::charter {

using backend::assets::Paths;
using backend::system::Conductor;
using backend::system::framerate::Framerate;
using backend::utils::CoolUtil;
using backend::utils::WindowUtils;
using flixel::FlxCamera;
using flixel::FlxG;
using flixel::input::keyboard::FlxKey;
using flixel::math::FlxPoint;
using flixel::sound::FlxSound;
using flixel::util::whileAlive;
using game::PlayState;
using options::Options;
using ui::SliderSegment;
using ui::UIText;

// Without a song the method stops early, but the two points are already taken, so destroy() can
// give them back in either case. A null difficulty becomes "normal".
void Charter::construct(const String& song, const String& diff, bool reload) {
  UIState::construct();
  dragStartPos = FlxPoint::get();
  mousePos = FlxPoint::get();
  if (!song) return;
  __song = song;
  __diff = diff ? diff : "normal"_s;
  __reload = reload;
}

// Gives null while another state is current, so callers must check the result, as currentChart()
// does.
Ref<Charter> Charter::get_instance() { return FlxG::state.get().as<Charter>(); }
// Returns the chart that the editor has opened, not PlayState::SONG, which a script may have replaced.
ChartData Charter::get_chart() { return ChartFiles::chart(); }

// Falls back to PlayState::SONG when the editor isn't the current state, for example during a
// playtest, when that is the copy made by detachPlayedChart().
ChartData Charter::currentChart() {
  const Ref<Charter> editor = instance;
  return editor ? editor->chart : PlayState::SONG;
}

// The order matters: buildBar() reads the menu made by buildMenu(), the cameras and the z-order
// need every part to exist, and loadSong() fills the groups last. Only then is the chart marked as
// loaded and the save callback installed.
void Charter::create() {
  ChartFiles::isFullyLoaded = false;  // stays false if create() fails, so that a partly loaded chart isn't saved
  UIState::create();
  WindowUtils::suffix = " (Chart Editor)"_s;
  SaveWarning::selectionClass = classOf<CharterSelection>();
  // destroy() removes this listener with a Function made from the same object and method, so both
  // places must name the same method.
  Conductor::onBPMChange->add(Function(this, &Charter::restoreTimeSignature));
  buildMenu();

  hitsound = FlxG::sound->load(Paths::sound("editors/charter/hitsound"));
  metronome = FlxG::sound->load(Paths::sound("editors/charter/metronome"));
  charterCamera = FlxG::camera;
  uiCamera = make<FlxCamera>();
  // A transparent background lets the grid show through, because this camera is drawn over
  // charterCamera.
  uiCamera->bgColor = 0;
  FlxG::cameras->add(uiCamera);
  // Runs after uiCamera has joined the list, so that it covers both cameras.
  for (const Ref<FlxCamera>& view : FlxG::cameras->list) view->antialiasing = false;

  charterBG = make<backend::JivoSprite>(0, 0, Paths::image("menus/menuDesat"));
  charterBG->color = 0xFF181818;
  charterBG->screenCenter();
  // Sets the scroll factor to zero: the background stays in place while the grid scrolls.
  // updateDisplaySprites() cancels the zoom for it, too.
  charterBG->scrollFactor->set();
  add(charterBG);

  gridBackdrops = make<CharterBackdropGroup>(strumLines);
  gridBackdrops->notesGroup = notesGroup;
  eventsBackdrop = make<EventBackdrop>();
  // The lanes of the grid start at x = 0, so the events get the strip of negative x on its left.
  eventsBackdrop->x = -eventsBackdrop->width;
  eventsGroup->eventsBackdrop = eventsBackdrop;
  selectionBox = make<ui::UISliceSprite>(0, 0, 2, 2, "editors/ui/selection");
  selectionBox->visible = false;
  selectionBox->incorporeal = true;
  noteHoverer = make<CharterNoteHoverer>();
  noteDeleteAnims = make<CharterDeleteAnim>();
  buildBar();
  buildLines();

  const Array<Ref<FlxCamera>> grid{charterCamera}, screen{uiCamera};
  for (const Ref<flixel::FlxBasic>& part : std::initializer_list<Ref<flixel::FlxBasic>>{
           charterBG, gridBackdrops, eventsBackdrop, addEventSpr, eventsGroup, noteHoverer, noteDeleteAnims, notesGroup,
           selectionBox, strumlineInfoBG, strumlineLockButton, strumlineAddButton, strumLines})
    part->cameras = grid;
  for (const Ref<flixel::FlxBasic>& part :
       std::initializer_list<Ref<flixel::FlxBasic>>{topMenuSpr, noteTypeText, uiGroup})
    part->cameras = screen;
  gridBackdropDummy = make<CharterBackdropDummy>(gridBackdrops);  // added first: at the bottom of the z-order
  // Parts added later are drawn over the earlier ones: notes over the backdrops, the heads of the
  // strum lines over the notes, and the menu bar and uiGroup over the whole grid. A new part needs
  // an entry here and in one of the two camera lists above.
  for (const Ref<flixel::FlxBasic>& part : std::initializer_list<Ref<flixel::FlxBasic>>{
           gridBackdropDummy, gridBackdrops, eventsBackdrop, addEventSpr, eventsGroup, noteHoverer, noteDeleteAnims,
           notesGroup, selectionBox, strumlineInfoBG, strumlineLockButton, strumlineAddButton, strumLines, topMenuSpr,
           noteTypeText, uiGroup})
    add(part);

  // Needs the widgets and groups built above. If it throws, isFullyLoaded stays false, and
  // update() and destroy() then leave the chart alone.
  loadSong();
  ChartFiles::isFullyLoaded = true;
  // This static callback can outlive the screen, so the captured pointer is wrapped in
  // whileAlive().
  SaveWarning::saveFunc = whileAlive(this, [this] { saveAll(); });
  Rescue::save = Function(&Charter::rescue);
  // Sets the first value; update() then changes it whenever the unsaved state changes.
  SaveWarning::showWarning = isUnsaved();
  Framerate::setCountersAlpha(0.4);
  // Needs the number of strum lines, so it comes after loadSong().
  updateDisplaySprites();
  backend::utils::DiscordUtil::call("onEditorLoaded"_s, {"Chart Editor", __song + " ("_s + __diff + ")"_s});
}

void Charter::createPost() {
  UIState::createPost();
  if (!ChartFiles::isDamaged()) return;
  // The dialog only offers to leave: in the editor, one wrong click could save an empty chart over the damaged file.
  openSubState(make<ui::UIWarningSubstate>(
      "This chart can't be opened", "Not all of it could be read. The console tells why.\n\nIts file stays as it is.",
      Array<ui::WarningButtonDef>{{{"label", "Back"}, {"onClick", Function([] { SaveWarning::leave(false); })}}}));
}

// If the editor is discarded, its static state is cleared. Otherwise, if there is an undo history,
// the chart, the settings and the markers are kept for the next editor screen. In both cases this
// must happen before UIState::destroy(), which takes down the widgets that are read here.
void Charter::destroy() {
  Conductor::onBPMChange->remove(Function(this, &Charter::restoreTimeSignature));
  Framerate::setCountersAlpha(1);
  if (Rescue::isDiscarded()) {
    PlayState::resetSongInfos();
    __clearStatics();
  } else if (undos) {
    // Writes the grid to the chart, so it must run while the groups still hold their notes and
    // events. A chart that was only partly loaded is skipped: the incomplete grid would overwrite
    // it.
    if (ChartFiles::isFullyLoaded) detachPlayedChart();
    __updatePlaytestInfo();
    // concat() makes a new array, which keeps references to the markers after the groups have let
    // go of them.
    playtestMarkers_ = notesGroup->members.concat(eventsGroup->members);
    for (const Ref<flixel::FlxBasic>& marker : playtestMarkers_)
      if (marker) marker->kill();
    // A group destroys its members along with itself. With new, empty arrays in the groups, the
    // markers in playtestMarkers_ survive UIState::destroy().
    notesGroup->members = Array<Ref<flixel::FlxBasic>>::make();
    eventsGroup->members = Array<Ref<flixel::FlxBasic>>::make();
  }
  UIState::destroy();
  // Returns the points to their pool. Each member is set to null first, so a second call can't
  // return the same point twice.
  for (Ref<flixel::FlxBasePoint>* point : {&dragStartPos, &mousePos})
    if (*point) std::exchange(*point, nullptr)->put();
}

void Charter::buildMenu() {
  using namespace ui::dialog;
  using C = Charter;
  using Options_ = Array<UIContextMenuOption>;
  constexpr int kCtrl = FlxKey::CONTROL, kShift = FlxKey::SHIFT, kAlt = FlxKey::ALT, kTab = FlxKey::TAB, S = FlxKey::S;
  const UIContextMenuOption line;  // menu separator

  // The shortcuts follow a scheme: Ctrl+S saves, Tab selects the events, Alt the metadata, and Alt
  // with Tab the chart without events. Adding Shift gives the "As..." form of each. Keep to it
  // when adding a command, or two entries could share the same keys.
  const Options_ file{
      Record{{"label", "New"}},
      line,
      command("Save", this, &C::_file_save, {kCtrl, S}),
      command("Save As...", this, &C::_file_saveas, {kCtrl, kShift, S}),
      line,
      command("Save Without Events", this, &C::_file_save_no_events, {kCtrl, kAlt, kTab, S}),
      command("Save Without Events As...", this, &C::_file_saveas_no_events, {kCtrl, kShift, kAlt, kTab, S}),
      command("Save Events Separately", this, &C::_file_events_save, {kCtrl, kTab, S}),
      command("Save Events Separately As...", this, &C::_file_events_saveas, {kCtrl, kShift, kTab, S}),
      line,
      command("Save Meta", this, &C::_file_meta_save, {kCtrl, kAlt, S}),
      command("Save Meta As...", this, &C::_file_meta_saveas, {kCtrl, kAlt, kShift, S}),
      line,
      command("Export For JVO Legacy...", this, &C::_file_saveas_jvolegacy),
      command("Export For Halvern Engine...", this, &C::_file_saveas_halvern),
      line,
      command("Exit", this, &C::_file_exit)};
  const Options_ edit{command("Undo", this, &C::_edit_undo, {kCtrl, FlxKey::Z}),
                      command("Redo", this, &C::_edit_redo, {kCtrl, FlxKey::Y}, {kCtrl, kShift, FlxKey::Z}),
                      line,
                      command("Copy", this, &C::_edit_copy, {kCtrl, FlxKey::C}),
                      command("Paste", this, &C::_edit_paste, {kCtrl, FlxKey::V}),
                      line,
                      command("Cut", this, &C::_edit_cut, {kCtrl, FlxKey::X}),
                      command("Delete", this, &C::_edit_delete, {FlxKey::DELETE})};
  // A toggle is given the same option that its handler passes to toggleSetting(). If the two
  // differed, the entry would show the state of another setting.
  const Options_ chart{
      command("Playtest", this, &C::_chart_playtest, {FlxKey::ENTER}),
      command("Playtest here", this, &C::_chart_playtest_here, {kShift, FlxKey::ENTER}),
      line,
      command("Playtest as opponent", this, &C::_chart_playtest_opponent, {kCtrl, FlxKey::ENTER}),
      command("Playtest as opponent here", this, &C::_chart_playtest_opponent_here, {kCtrl, kShift, FlxKey::ENTER}),
      line,
      toggle("Enable scripts during playtesting", this, &C::_chart_enablescripts,
             Options::charterEnablePlaytestScripts),
      line,
      dialogCommand("Edit chart data", this, &C::chart_edit_data),
      dialogCommand("Edit metadata information", this, &C::chart_edit_metadata)};
  const Options_ view{
      command("Zoom in", this, &C::_view_zoomin, {kCtrl, FlxKey::NUMPADPLUS}),
      command("Zoom out", this, &C::_view_zoomout, {kCtrl, FlxKey::NUMPADMINUS}),
      command("Reset zoom", this, &C::_view_zoomreset, {kCtrl, FlxKey::NUMPADZERO}),
      line,
      toggle("Show Sections Separator", this, &C::_view_showeventSecSeparator, Options::charterShowSections),
      toggle("Show Beats Separator", this, &C::_view_showeventBeatSeparator, Options::charterShowBeats),
      line,
      toggle("Low Detail Waveforms", this, &C::_view_switchWaveformDetail, Options::charterLowDetailWaveforms)};
  // The option for the voices is also kept in muteVoices_, because __applyPlaytestInfo() mutes the
  // voices without a click and passes this option on, so that its icon is updated.
  const Options_ song{command("Go back to the start", this, &C::_song_start, {FlxKey::HOME}),
                      command("Go to the end", this, &C::_song_end, {FlxKey::END}), line,
                      command("Mute instrumental", this, &C::_song_muteinst),
                      muteVoices_ = command("Mute voices", this, &C::_song_mutevoices)};
  const Options_ playback{command("Play/Pause", this, &C::_playback_play, {FlxKey::SPACE}),
                          line,
                          command("↑ Speed 25%", this, &C::_playback_speed_raise),
                          command("Reset Speed", this, &C::_playback_speed_reset),
                          command("↓ Speed 25%", this, &C::_playback_speed_lower),
                          line,
                          command("Go back a section", this, &C::_playback_back, {FlxKey::A}),
                          command("Go forward a section", this, &C::_playback_forward, {FlxKey::D}),
                          line,
                          toggle("Metronome", this, &C::_playback_metronome, Options::charterMetronomeEnabled),
                          Record{{"label", "Visual metronome"}}};
  // The order is relied on elsewhere: deleteUnderMouse() opens the entry at index 1, Edit, as the
  // context menu of the grid, and layOutMenuBar() finds the Note, Snap and Playback menus by
  // index. Moving a menu means adapting these indices.
  topMenu = {menu("File", file),
             menu("Edit", edit),
             menu("Chart", chart),
             menu("View", view),
             menu("Song", song),
             menu("Note >", buildNoteTypesUI()),
             menu("Snap >", buildSnapsUI()),
             menu("Playback >", playback)};
}

void Charter::buildBar() {
  topMenuSpr = make<ui::UITopMenu>(topMenu);
  noteTypeText = make<UIText>(0, 0, 0, "(0) Default Note");

  // The scroll bar counts in steps, not in milliseconds, so its callback converts through the
  // tempo map. The start and size given here are replaced by update() in each frame.
  scrollBar = make<ui::UIScrollBar>(FlxG::width - 20, topMenuSpr->bHeight, 1000, 0, 100);
  scrollBar->onChange = whileAlive(this, [this](double step) {
    // During playback the tracks determine the position, so dragging the bar has no effect then.
    if (!isPlaying()) seek(tempo.timeAt(step));
  });
  uiGroup->add(scrollBar);
  songPosInfo = make<UIText>(FlxG::width - 430, scrollBar->y + 3, 400,
                             "00:00\nBeat: 0\nStep: 0\nMeasure: 0\nBPM: 0\nTime Signature: 4/4", 14);
  songPosInfo->alignment = "right";
  uiGroup->add(songPosInfo);

  // Each segment takes half of the slider, which puts normal speed in the middle although the
  // range is 0.25 to 2. A quarter of the way along is 0.25 + 0.75 / 2 = 0.625, three quarters is
  // 1.5.
  playBackSlider = make<ui::UISlider>(
      FlxG::width - 206, 5.5, 160, 1,
      Array<SliderSegment>{{{"start", 0.25}, {"end", 1}, {"size", 0.5}}, {{"start", 1}, {"end", 2}, {"size", 0.5}}},
      true);
  // The speed reaches the tracks here, as their pitch. The commands of the Playback menu write
  // only to the slider's value.
  playBackSlider->onChange = whileAlive(
      this, [this](double speed) { eachTrack(*this, [&](const Ref<FlxSound>& track) { track->pitch = speed; }); });
  uiGroup->add(playBackSlider);

  // Goes backwards because layOutMenuBar() places quantButtons from right to left: the last snap
  // is placed first, at the right, so on the screen the snaps read in the order of quants.
  for (int i = quants.length() - 1; i >= 0; --i) {
    auto button = make<CharterQuantButton>(0, 0, quants[i]);
    // The snap is copied into the callback, since the loop variable is gone by the time of a
    // click.
    button->onClick = whileAlive(this, [this, snap = quants[i]] { setquant(snap); });
    uiGroup->add(button);
    quantButtons.push(button);
  }
}

void Charter::buildLines() {
  strumlineInfoBG = make<ui::UISprite>(0, 23, Paths::image("editors/charter/strumline-info-bg"));
  strumlineInfoBG->scrollFactor->set();
  // A first position below the strip of the strum line heads; updateDisplaySprites() moves the
  // notice when the zoom or the number of lines changes.
  autoSaveNotif = make<CharterAutoSaveUI>(20, strumlineInfoBG->y + strumlineInfoBG->height + 20);
  uiGroup->add(autoSaveNotif);

  strumlineAddButton = make<CharterStrumlineButton>("editors/new", "Create New");
  strumlineAddButton->onClick = Function(this, &Charter::createStrumWithUI);
  strumlineAddButton->animationOnClick = false;
  strumlineAddButton->textColorLerp = 0.5;
  strumlineLockButton = make<CharterStrumlineButton>("editors/charter/lock-strumline", "Lock/Unlock");
  // Switches only the flag and the text color. The icon follows the flag in update().
  strumlineLockButton->onClick = whileAlive(this, [this] {
    strumLines->draggable = !strumLines->draggable;
    strumlineLockButton->textTweenColor->color = static_cast<int>(strumLines->draggable ? 0xFF5C95CA : 0xFFE16565);
  });
  // The button is shifted left by its own width, into the strip from -bWidth to 0 where
  // updateAddEventButton() offers it.
  addEventSpr = make<CharterEventAdd>();
  addEventSpr->x -= addEventSpr->bWidth;
  addEventSpr->alpha = 0;
}

// Mouse gestures come first, then the camera and the menu bar, then the widgets, then shortcuts
// and the wheel. The playhead line is placed before the shortcuts and the wheel are handled, so a
// seek made by them moves the line only in the next frame.
void Charter::update(double elapsed) {
  if (!ChartFiles::isFullyLoaded) return;  // create() has failed, so members may be null; createPost() shows a message
  updateNoteLogic(elapsed);
  updateAutoSaving(elapsed);

  // A reference: assigning to lineY moves the line of the backdrop group itself.
  double& lineY = gridBackdrops->conductorSprY;
  const double position = Conductor::curStepFloat * kSquare;
  // While paused, the line glides to its new position. During playback it must match the sound
  // exactly, and in the first frame there is no earlier position to glide from.
  lineY = isPlaying() || __firstFrame ? position : lerp(lineY, position, 1 / 3.0);
  // Puts the middle of the grid and the playhead at the center of the screen. A grid 800 wide on a
  // screen 1280 wide gives a scroll of (800 - 1280) / 2 = -240, which leaves 240 free on each side
  // at zoom 1.
  charterCamera->scroll->set((gridBackdrops->strumlinesAmount * kLineWidth - FlxG::width) * 0.5,
                             lineY - FlxG::height * 0.5);
  // Comes before UIState::update(), so that the buttons are updated at their new positions.
  layOutMenuBar();
  UIState::update(elapsed);

  // The number of steps that fit on the screen. With a height of 720 and squares of 40 it is 18 at
  // zoom 1 and 9 at zoom 2.
  const double seen = FlxG::height / kSquare / charterCamera->zoom;
  scrollBar->size = seen;
  // The playhead is in the middle of the screen, so the visible range starts half a screen before
  // it. Near the start of the song this is negative.
  scrollBar->start = Conductor::curStepFloat - seen / 2;
  // The backdrop group still holds the old count after a strum line was added or removed; the call
  // copies the new count and moves the sprites that depend on it.
  if (strumLines->length != gridBackdrops->strumlinesAmount) updateDisplaySprites();
  // Milliseconds per beat: 400 at 150 BPM. chartTempo() is never zero, so the division is valid
  // even without a usable tempo.
  __crochet = 60000 / chartTempo();
  // The key press that ends text input must not trigger a shortcut, too.
  const bool typing = std::exchange(typing_, currentFocus != nullptr) || currentFocus;
  // A strum line being dragged blocks the shortcuts as well, so that no command runs in the middle
  // of that drag.
  if (!strumLines->draggingObj && !typing && FlxG::keys->justPressed->ANY) ui::UIUtil::processShortcuts(topMenu);
  followWheel();

  const double length = songLength();
  // Compares the time of the tracks, not of the playhead, with the length. With a songOffset of 50
  // and a length of 60000, playback stops at a songPosition of 59900.
  if (isPlaying() && Conductor::songPosition + 2 * Conductor::songOffset >= length) pausePlayback();
  // Brings a paused playhead back into the song. skip() doesn't check the bounds itself: it relies
  // on this line, which follows the shortcuts and the wheel.
  if (!isPlaying()) seek(std::clamp<double>(Conductor::songPosition, 0, length));
  showPosition();

  // Approaches the target __camZoom gradually, but takes it over at once in the first frame.
  const double zoomed = lerp(charterCamera->zoom, __camZoom, __firstFrame ? 1 : 0.125, __firstFrame);
  if (zoomed != charterCamera->zoom) {
    charterCamera->zoom = zoomed;
    updateDisplaySprites();
  }
  // Animation "1" is the unlocked state, "0" the locked one. Setting it here also covers
  // __applyPlaytestInfo(), which changes only the flag.
  strumlineLockButton->button->animation->play(strumLines->draggable ? "1" : "0", true);
  const bool unsaved = isUnsaved();
  // The prefix is written only when the mark changes, not in each frame.
  if (const String mark = unsaved ? "* " : ""; WindowUtils::prefix != mark) WindowUtils::prefix = mark;
  if (SaveWarning::showWarning != unsaved) SaveWarning::showWarning = unsaved;
  __firstFrame = false;
  // Waits until no substate is open or requested. The member is emptied before the call, so the
  // callback runs once and may set a new one.
  if (afterTransition_ && !subState && !_requestedSubState) std::exchange(afterTransition_, nullptr)();
}

// A tempo of zero or less counts as 100, because callers divide by the result.
double Charter::chartTempo() const { return Conductor::bpm > 0 ? Conductor::bpm : 100; }

// Scrolling up goes back in the song: a wheel value of 1 becomes skip(-1), one beat earlier.
// During playback only the zoom reacts, as skip() then returns at once.
void Charter::followWheel() {
  const int wheel = FlxG::mouse->wheel;
  const Ref<ui::UISprite> menu = curContextMenu ? curContextMenu->bg : nullptr;
  if (!wheel || (menu && menu->hoveredByChild)) return;  // the wheel scrolls the menu, not the grid
  if (FlxG::keys->pressed->CONTROL)
    zoomTo(zoom + 0.25 * wheel);
  else
    skip(-wheel);
}

// Positions the right part of the menu bar, from right to left: speed slider, Playback menu, buttons for the grid snap,
// Snap menu.
void Charter::layOutMenuBar() {
  ui::UITopMenuButton* const playback = menuButton(playbackIndex);
  ui::UITopMenuButton* const snaps = menuButton(snapIndex);
  if (playback) {
    // Leaves room for the start text and the number stepper between the menu and the slider, with
    // gaps of 10.
    playback->x = playBackSlider->x - playBackSlider->startText->width - 10 - playBackSlider->valueStepper->bWidth -
                  playback->bWidth - 10;
    playback->label->offset->x = -1;
  }
  if (playback && snaps) {
    double x = playback->x - 10;
    // The neighbors wrap around at both ends. With 5 snaps and the first one chosen, beside(-1) is
    // index (0 - 1 + 5) % 5 = 4, the last. Adding count keeps the index from becoming negative,
    // since % keeps the sign in C++.
    const int count = std::max(quants.length(), 1), current = quants.indexOf(quant);
    const auto beside = [&](int way) { return quants[(current + way + count) % count]; };
    for (const Ref<CharterQuantButton>& button : quantButtons) {
      const bool chosen = button->quant == quant;
      // Only the chosen snap and its two neighbors are shown. The others also can't be selected,
      // and they take no room.
      button->visible = button->selectable = chosen || button->quant == beside(-1) || button->quant == beside(1);
      if (!button->visible) continue;
      // x moves left by the width of each visible button, so after the loop it is the left edge of
      // the group, where the Snap menu is attached.
      button->x = x -= button->bWidth;
      button->framesOffset = chosen ? 9 : 0;
      // The neighbors have no visible background until the mouse is over them.
      button->alpha = chosen ? 1 : button->hovered ? 0.4 : 0;
    }
    snaps->x = x - snaps->bWidth - 10;
  }
  if (ui::UITopMenuButton* const notes = menuButton(noteIndex)) {
    noteTypeText->x = notes->x + notes->bWidth + 6;
    noteTypeText->y = static_cast<int>((notes->bHeight - noteTypeText->height) / 2);
  }
  // Type 0 is the default note and has no entry in the list, so type 3 is noteTypes[2]. If the
  // name is null, the default name is shown after the number.
  const String name = noteType > 0 ? noteTypes[noteType - 1] : String();
  noteTypeText->text = "("_s + Value(noteType).toString() + ") "_s + (name ? name : "Default Note"_s);
}

void Charter::showPosition() {
  const auto number = [](const Value& value) { return value.toString(); };
  // Beats and measures are fractional and are rounded down: beat 7.9 is shown as 7.
  const auto whole = [&](double value) { return number(std::floor(value)); };
  songPosInfo->text = CoolUtil::timeToStr(Conductor::songPosition) + " / "_s + CoolUtil::timeToStr(songLength()) +
                      "\nStep: "_s + number(Conductor::curStep) + "\nBeat: "_s + whole(Conductor::curBeatFloat) +
                      "\nMeasure: "_s + whole(Conductor::curMeasureFloat) + "\nBPM: "_s + number(Conductor::bpm) +
                      "\nTime Signature: "_s + number(Conductor::beatsPerMeasure) + "/"_s +
                      number(Conductor::stepsPerBeat);
}

// Adjusts the sprites that must keep their size or position on the screen when the grid is zoomed.
void Charter::updateDisplaySprites() {
  const double zoomed = charterCamera->zoom;
  gridBackdrops->strumlinesAmount = strumLines->length;
  // The inverse scale cancels the camera's zoom: at zoom 2 the background is drawn at half its
  // size and still fills the same area.
  charterBG->scale->set(1 / zoomed, 1 / zoomed);
  strumlineInfoBG->scale->set(FlxG::width / zoomed, 1);
  // Updates the width from the new scale. The next line centers the strip by this width, so the
  // order matters.
  strumlineInfoBG->updateHitbox();
  strumlineInfoBG->x = (FlxG::width - strumlineInfoBG->width) / 2;
  // The camera zooms around the center of the screen, and this y ends up directly below the menu
  // bar. With a height of 720, a bar of 25 and zoom 2, y is (720 - 670 / 2) / 2 = 192.5, which
  // appears at (192.5 - 360) * 2 + 360 = 25.
  strumlineInfoBG->y = (FlxG::height - (FlxG::height - 2 * topMenuSpr->bHeight) / zoomed) / 2;
  for (const Ref<CharterStrumline>& head : strumLines->members.as<Ref<CharterStrumline>>())
    head->y = strumlineInfoBG->y;
  strumlineAddButton->y = strumlineLockButton->y = strumlineInfoBG->y;

  // The heads of the strum lines grow with the zoom: move the autosave notice and the text songPosInfo away from them.
  const double end = topMenuSpr->bHeight + strumlineInfoBG->height * zoomed;
  // When zoomed out, the strip is smaller, but the notice doesn't move up above its place at zoom
  // 1.
  autoSaveNotif->y = std::max(end, topMenuSpr->bHeight + strumlineInfoBG->height) + 20;
  const double playhead = FlxG::height / 2.0 - kSquare * zoomed;  // y position, minus room for an event marker
  // If the notice would reach the playhead, it goes to the bottom edge of the screen instead.
  if (autoSaveNotif->y + autoSaveNotif->bHeight > playhead)
    autoSaveNotif->y = FlxG::height - autoSaveNotif->bHeight - 20;
  // Center of the column to the right of the last strum line, in screen pixels. With 2 lines it is
  // 1.5 zoomed line widths right of the screen's center.
  const double middle = FlxG::width / 2.0 + (strumLines->length + 1) * kLineWidth / 2 * zoomed, half = 50 * zoomed;
  // The text is aligned right in a wider box, so only its last 170 pixels count as occupied.
  const double left = songPosInfo->x + songPosInfo->width - 170;
  // Two ranges overlap if each one starts before the other ends. In that case the text moves below
  // the strip, otherwise it stays at the top of the scroll bar.
  const bool meet = middle + half > left && middle - half < FlxG::width;
  songPosInfo->y = (meet ? end : scrollBar->y.get()) + 3;
}

// An id without a strum line counts as hit sounds switched off.
bool Charter::hitsoundsEnabled(int id) {
  const Ref<CharterStrumline> head = strumLines->at(id);
  return head && head->hitsounds;
}

}  // namespace jivo::editors::charter

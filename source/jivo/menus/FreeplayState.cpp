/*
 * Runs the song menu: the player picks a song, a difficulty and a play mode, hears a preview, and
 * starts the game. The choices are three indexes, which song(), difficulty() and updateCoopModes()
 * turn into values. A new song passes through changeSelection() to changeDiff() and updateScore(),
 * because the difficulties and the best score depend on it. In each frame update() reads the keys,
 * moves the displayed score, panel and colour towards their targets, and then handles the preview,
 * leaving and starting. Scripts are asked through events before a choice takes effect.
 */
#include "jivo/menus/FreeplayState.h"

#include <filesystem>

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/text/FlxText.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/FreeplayAlphaUpdateEvent.h"
#include "jivo/backend/scripting/events/FreeplaySongSelectEvent.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/FlxInterpolateColor.h"
#include "jivo/game/HealthIcon.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/FreeplaySonglist.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ui/Choice.h"
#include "jivo/options/Options.h"
#include "jivo/savedata/JivoSave.h"
#include "lime/media/AudioBuffer.h"
#include "lime/media/vorbis/VorbisFile.h"
#include "openfl/media/Sound.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"
#include "runtime/Std.h"
#include "runtime/Sys.h"
#include "runtime/Trace.h"

namespace jivo::menus {
namespace {

using backend::MusicBeatTransition;
using backend::assets::Paths;
using backend::chart::Chart;
using backend::chart::ChartData;
using backend::chart::ChartMetaData;
using backend::scripting::EventManager;
using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::input::keyboard::FlxKey;
using flixel::text::FlxText;
using flixel::tweens::FlxTween;
using game::HealthIcon;
using game::PlayState;
using openfl::utils::Assets;
using options::Options;
using savedata::HighscoreChange;
using ui::Alphabet;
namespace events = backend::scripting::events;

// Animates a text that has changed: it jumps aside and slides back. "way" is 1 for right, -1 for left.
void nudge(const Ref<FlxText>& text, int way) {
  // Ends an earlier slide, so that two quick changes don't both move the offset. Flixel subtracts
  // the offset, so way = 1 gives -8 and draws the text 8 pixels further right.
  FlxTween::cancelTweensOf(text->offset);
  text->offset->x = -8 * way;
  FlxTween::tween(text->offset, {{"x", 0}}, 0.12);
}

bool pressed(int key) { return FlxG::keys->justPressed->check(key); }

}  // namespace

// Gives empty metadata if the index fits no song, as in an empty list. Callers test the result
// instead of checking the index.
ChartMetaData FreeplayState::song() const {
  return curSelected >= 0 && curSelected < songs.length() ? songs[curSelected] : ChartMetaData();
}

// Null if there is no song, or if the song has no charts. Methods that need a chart to work with
// stop on null.
String FreeplayState::difficulty() const {
  const Array<String> names = song() ? song().difficulties() : nullptr;
  return names && curDifficulty >= 0 && curDifficulty < names.length() ? names[curDifficulty] : String();
}

void FreeplayState::create() {
  CoolUtil::playMenuSong();
  songList = FreeplaySonglist::get();
  songs = songList->songs;
  // Returns to the song that select() saved last. If several songs have that name, the last one
  // wins; if none has, curSelected stays as it was.
  for (int i = 0; i < songs.length(); ++i)
    if (songs[i].name() == Options::freeplayLastSong) curSelected = i;
  const auto difficulties = song() ? song().difficulties() : Array<String>::make();
  for (int i = 0; i < difficulties.length(); ++i)
    if (difficulties[i] == Options::freeplayLastDifficulty) curDifficulty = i;
  backend::utils::DiscordUtil::call("onMenuLoaded", {"Freeplay"});
  MusicBeatState::create();

  bg = make<FlxSprite>();
  CoolUtil::loadAnimatedGraphic(bg, Paths::image("menus/menuDesat"));
  if (!songs.isEmpty()) {
    const Value color = songs[0]["color"_s];
    // The colour may be a text or a number. A text that can't be parsed gives 0.
    bg->color = color.isString() ? Std::parseInt(color.toString()).value_or(0) : color.toInt();
  }
  bg->antialiasing = true;
  add(bg);

  add(grpSongs = make<flixel::FlxTypedGroup>());
  for (int i = 0; i < songs.length(); ++i) {
    Ref<Alphabet> name = make<Alphabet>(0, 70 * i + 30, songs[i].displayName(), true);
    name->isMenuItem = true;
    name->targetY = i;
    name->fitInto(ui::rowWidth() - 160);  // leaves room for the icon
    grpSongs->add(name);
    Ref<HealthIcon> icon = make<HealthIcon>(songs[i].icon());
    icon->sprTracker = name;
    // Icons and names are added in the order of songs, so one index means the same song in all
    // three lists. updateOptionsAlpha() depends on this.
    iconArray.push(icon);
    add(icon);
  }

  const String font = Paths::font("vcr.ttf");
  scoreText = make<FlxText>(FlxG::width * 0.7, 5, 0, "", 32);
  scoreText->setFormat(font, 32, -1, "right");
  scoreBG = make<FlxSprite>(scoreText->x - 6, 0);
  // One black pixel, which placePanel() stretches to the size of the panel.
  scoreBG->makeGraphic(1, 1, 0xff000000);
  scoreBG->alpha = 0.6;
  diffText = make<FlxText>(scoreText->x, scoreText->y + 36, 0, "", 24);
  diffText->font = font;
  coopText = make<FlxText>(diffText->x, diffText->y + diffText->height + 2, 0, coopLabels[0], 24);
  coopText->font = font;
  coopText->visible = false;  // until a song with several play modes is selected
  // The background comes first, so that the texts are drawn over it.
  for (const Ref<FlxSprite>& part :
       {scoreBG, Ref<FlxSprite>(diffText), Ref<FlxSprite>(coopText), Ref<FlxSprite>(scoreText)})
    add(part);

  // With a change of 0, these calls move nothing, but being forced they still fill in the texts
  // and the score. The song comes first, since the other two choices depend on it.
  changeSelection(0, true);
  changeDiff(0, true);
  changeCoopMode(0, true);
  interpColor = make<backend::utils::FlxInterpolateColor>(bg->color);
}

void FreeplayState::update(double elapsed) {
  MusicBeatState::update(elapsed);
  // Previews start at volume 0. This raises it by 0.5 per second, so 0.7 is reached after about
  // 1.4 seconds.
  if (auto& music = FlxG::sound->music; music && music->volume < 0.7) music->volume += 0.5 * elapsed;

  // Snaps to the target when it is close, or when rounding would stall the lerp.
  const int next = CoolUtil::floorInt(lerp(lerpScore, intendedScore, 0.4));
  lerpScore = next == lerpScore || std::abs(next - intendedScore) <= 10 ? intendedScore : next;

  if (canSelect) {
    chooseByKeys();
    updateOptionsAlpha();
  }
  scoreText->text = "PERSONAL BEST:"_s + Value(lerpScore).toString();
  placePanel();
  if (song()) interpColor->fpsLerpTo(song().parsedColor(), 0.0625);
  bg->color = interpColor->color;

  // Counts the time since the song last changed, as changeSelection() resets it. Scrolling quickly
  // therefore doesn't start a preview for every song passed; the space key skips the wait.
  autoplayElapsed += elapsed;
  const bool isStarting =
      !disableAutoPlay && !songInstPlaying && song() && (autoplayElapsed > timeUntilAutoplay || pressed(FlxKey::SPACE));
  if (isStarting) playSelectedSong();

  if (controls->BACK) {
    CoolUtil::playMenuSFX(CoolSfx::CANCEL, 0.7);
    FlxG::switchState(make<MainMenuState>());
  }
  if (pressed(FlxKey::EIGHT) && Sys::args().contains("-livereload")) convertChart();
  // Without asynchronous loading, the accept key is ignored in the frame that starts a preview.
  if (controls->ACCEPT && !(isStarting && disableAsyncLoading)) select();
}

void FreeplayState::chooseByKeys() {
  Ref<backend::system::Controls> keys = controls;
  changeSelection(ui::steps(keys));
  // Remembered after changeSelection(), so a difficulty that changes along with the song doesn't
  // make the text jump. Right and left pressed together give a turn of 0.
  const int oldDifficulty = curDifficulty, mode = curCoopMode, turn = keys->RIGHT_P - keys->LEFT_P;
  changeDiff(turn);
  changeCoopMode(pressed(FlxKey::TAB));
  // Compares values instead of keys: a key press may leave the choice as it was, for instance if
  // the song has a single difficulty.
  if (curDifficulty != oldDifficulty) nudge(diffText, turn);
  if (curCoopMode != mode) nudge(coopText, 1);
}

void FreeplayState::placePanel() {
  // The graphic is one pixel in size, so the scale is the size in pixels. With a widest text of
  // 292 the panel is 300 wide; on a screen of 1280 it starts at 980, with the score at 984. A
  // difficulty text 100 wide is centred at 1080. The height reaches down to the last visible text.
  scoreBG->scale->set(std::max({diffText->width.get(), scoreText->width.get(), coopText->width.get()}) + 8,
                      coopText->visible ? coopText->y + coopText->height : diffText->y + diffText->height);
  // Updates the width from the new scale, which the next lines need to align the panel to the
  // right edge.
  scoreBG->updateHitbox();
  scoreBG->x = FlxG::width - scoreBG->width;
  coopText->x = scoreText->x = scoreBG->x + 4;
  diffText->x = static_cast<int>(scoreBG->x + (scoreBG->width - diffText->width) / 2);
}

void FreeplayState::playSelectedSong() {
  // Set before the checks below, so that a song without a music file isn't tried again in the next
  // frame. If the path is already playing, for example after scrolling away and back, the music
  // simply goes on.
  songInstPlaying = true;
  const String path = Paths::inst(song().name(), difficulty() ? difficulty() : "normal"_s);
  if (path == curPlayingInst || !Assets::exists(path)) return;
  // Also marks the latest request: the callback below compares its own path with this one to drop
  // outdated results.
  curPlayingInst = path;
  const String file = Assets::getPath(path);
  // A song in a zipped mod has no file of its own that a worker thread could read.
  if (disableAsyncLoading || !file || file.view().starts_with("[ZIP]")) return FlxG::sound->playMusic(path, 0);
  // The first function just reads the bytes, with its own copy of the file name. Decoding and
  // playing are left to the second. If reading or decoding yields nothing, the previous music
  // continues.
  flixel::util::load(
      this, [file = file.str()] { return files::read(file); },
      [this, path](std::optional<std::vector<uint8_t>> content) {
        // Meanwhile the player may have selected another song, or left this screen.
        if (!content || path != curPlayingInst || MusicBeatTransition::isLeaving()) return;
        using lime::media::AudioBuffer, lime::media::vorbis::VorbisFile;
        if (auto music = VorbisFile::fromBytes(Bytes::of(std::move(*content))))
          FlxG::sound->playMusic(openfl::media::Sound::fromAudioBuffer(AudioBuffer::fromVorbisFile(music)), 0);
      });
}

void FreeplayState::changeSelection(int change, bool force) {
  if (change == 0 && !force) return;
  // If this returns false, the difficulty, the preview timer and the mode text are left alone.
  if (!ui::moveSelection(curSelected, songs.length(), change,
                         [this](auto& choice) { event("onChangeSelection"_s, choice); }))
    return;
  // The difficulty index comes from the previous song and may not fit this one. The forced call
  // settles it and refreshes the text and score.
  changeDiff(0, true);
  autoplayElapsed = 0;
  songInstPlaying = false;
  coopText->visible = song() && (song().coopAllowed() || song().opponentModeAllowed());
  if (coopText->visible) showCoopMode();
}

void FreeplayState::changeDiff(int change, bool force) {
  if ((change == 0 && !force) || !song()) return;
  const int count = song().difficulties().length();
  auto ask = [this](auto& choice) { event("onChangeDiff"_s, choice); };
  // A song without charts counts as having one entry, so the code below still runs: the score
  // becomes 0 and the text "-". The arrows appear from two difficulties on.
  if (!ui::moveSelection(curDifficulty, std::max(count, 1), change, ask, 0)) return;
  updateScore();
  const String name = Value(difficulty()).toString();
  diffText->text = count == 0 ? "-"_s : count == 1 ? name : "< "_s + name + " >"_s;
}

void FreeplayState::changeCoopMode(int change, bool force) {
  if ((change == 0 && !force) || !song()) return;
  const bool coop = song().coopAllowed(), opponent = song().opponentModeAllowed();
  if (!coop && !opponent) return;
  auto ask = [this](auto& choice) { event("onChangeCoopMode"_s, choice); };
  // There are four modes if the song allows both co-op and playing as the opponent, and two if it
  // allows one of them.
  if (!ui::moveSelection(curCoopMode, coop && opponent ? 4 : 2, change, ask, 0)) return;
  updateScore();
  showCoopMode();
}

// Shows the mode that Enter starts. curCoopMode isn't enough, because its meaning depends on the modes of the song.
void FreeplayState::showCoopMode() {
  updateCoopModes();
  // The opponent flag adds 1 and the co-op flag 2, so labels 0 to 3 stand for neither, opponent,
  // co-op and both.
  coopText->text = coopLabels[__opponentMode + 2 * __coopMode];
}

// Turns curCoopMode into two flags. If the song allows both, the number works like two bits: 3 is
// odd and at least 2, so both flags are set, while 2 sets just co-op. If it allows one, 1 means
// that one. A 3 kept from another song then matches neither test, and both flags stay false.
void FreeplayState::updateCoopModes() {
  __opponentMode = __coopMode = false;
  if (!song()) return;
  const bool coop = song().coopAllowed(), opponent = song().opponentModeAllowed();
  __opponentMode = opponent && (coop ? curCoopMode % 2 == 1 : curCoopMode == 1);
  __coopMode = coop && (opponent ? curCoopMode >= 2 : curCoopMode == 1);
}

void FreeplayState::updateScore() {
  // Stays 0 if there is no difficulty. update() moves the displayed score towards this value.
  intendedScore = 0;
  if (!difficulty()) return;
  // The best score is looked up by play mode too, so the flags must be current before the list of
  // changes is built.
  updateCoopModes();
  auto changes = Array<HighscoreChange>::make();
  if (__opponentMode) changes.push(HighscoreChange::COpponentMode);
  if (__coopMode) changes.push(HighscoreChange::CCoopMode);
  intendedScore = savedata::JivoSave::getSongHighscore(song().name(), difficulty(), changes).score();
}

void FreeplayState::select() {
  updateCoopModes();
  if (!difficulty()) return;
  auto event = EventManager::get<events::FreeplaySongSelectEvent>()->recycle(song().name(), difficulty(),
                                                                             __opponentMode, __coopMode);
  if (this->event("onSelect"_s, event)->cancelled) return;
  // Remembers the player's choice, while the game loads the song and modes from the event, which a
  // script may have changed.
  Options::freeplayLastSong = song().name();
  Options::freeplayLastDifficulty = difficulty();
  CoolUtil::playMenuSFX(CoolSfx::CONFIRM, 0.7);
  PlayState::loadSong(event->song, event->difficulty, event->opponentMode, event->coopMode);
  FlxG::switchState(make<PlayState>());
}

void FreeplayState::convertChart() {
  if (!difficulty()) return;
  const String name = song().name();
  trace("Converting "_s + name + " ("_s + difficulty() + ") to Vantor format..."_s);
  const ChartData chart = Chart::parse(name, difficulty());
  // A chart that can't be read is parsed as an empty chart, which must not overwrite the file.
  if (chart.strumLines().isEmpty() || files::safeName(name.view()) != name.view())
    return backend::system::Logs::trace("There is nothing to convert in "_s + name, backend::system::Level::ERROR);
  // The song's folder as spelled on disk. A song in a zipped mod has none.
  const String file = Assets::getPath(Paths::chart(name, difficulty()));
  // Goes up two levels from the chart: "songs/My Song/charts/hard.json" gives "My Song". Without a
  // file on disk the result is empty, and the song's name is used below.
  const String folder =
      file ? std::filesystem::path(files::find(file.view())).parent_path().parent_path().filename().string() : ""_s;
  Chart::save(backend::system::Main::pathBack + "assets/songs/"_s + (folder.isEmpty() ? name : folder), chart,
              difficulty().toLowerCase());
}

void FreeplayState::updateOptionsAlpha() {
  auto event = EventManager::get<events::FreeplayAlphaUpdateEvent>()->recycle(0.6, 0.45, 1, 1, 0.25);
  if (this->event("onUpdateOptionsAlpha"_s, event)->cancelled) return;
  const double idle = songInstPlaying ? event->idlePlayingAlpha : event->idleAlpha,
               selected = songInstPlaying ? event->selectedPlayingAlpha : event->selectedAlpha;
  // Rows far outside the screen get their final alpha at once, and their icons aren't updated, because updating a
  // thousand rows in each frame would be slow.
  const auto fade = [&](int i, FlxSprite& part, bool isFar) {
    // The selected row changes at once, while the others approach the idle value gradually. During
    // a preview, a second pair of values applies.
    part.alpha = i == curSelected ? selected : isFar ? idle : lerp(part.alpha, idle, event->lerp);
  };
  for (int i = 0; i < grpSongs->members.length(); ++i) {
    Ref<Alphabet> name = grpSongs->members[i].as<Alphabet>();
    if (!name) continue;
    // The distance to the selected song, which itself gets 0: with song 3 selected, song 5 gets 2.
    // This must be set before isFar() is asked.
    name->targetY = i - curSelected;
    fade(i, *name, name->isFar());
  }
  for (int i = 0; i < iconArray.length(); ++i) {
    Ref<HealthIcon> icon = iconArray[i];
    if (!icon) continue;
    const Ref<Alphabet> name = icon->sprTracker.as<Alphabet>();
    // An icon that follows no name stays active, since its distance isn't known.
    icon->active = !name || !name->isFar();
    fade(i, *icon, !icon->active);
  }
}

}  // namespace jivo::menus

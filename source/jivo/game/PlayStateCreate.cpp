// Creates the scene in a fixed order. First come the stage, the characters and the strum lines, so that the scripts can
// use them in their function "create". The notes are created after "create" has run, so that its changes affect them.
#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/text/FlxTextFormat.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/ui/FlxBar.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptPack.h"
#include "jivo/backend/scripting/events/AmountEvent.h"
#include "jivo/backend/scripting/events/NoteUpdateEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/GraphicCacheSprite.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/RotatingSpriteGroup.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/GameOverSubstate.h"
#include "jivo/game/HealthIcon.h"
#include "jivo/game/HudCamera.h"
#include "jivo/game/Note.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/SplashHandler.h"
#include "jivo/game/Stage.h"
#include "jivo/game/StrumLine.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/options/Options.h"
#include "openfl/media/Sound.h"
#include "openfl/utils/Assets.h"

namespace jivo::game {

using backend::JivoText;
using backend::assets::AssetSource;
using backend::assets::Paths;
using backend::chart::EventsData;
using backend::scripting::DummyScript;
using backend::scripting::EventManager;
using backend::scripting::Script;
using backend::scripting::ScriptPack;
using backend::scripting::events::AmountEvent;
using backend::scripting::events::NoteUpdateEvent;
using backend::system::Conductor;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::ConsoleColor;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxObject;
using openfl::utils::Assets;
using options::Options;

namespace {

// Tells the player why there are no notes: a difficulty may be listed without having a chart, or its file is damaged.
void sayWhyEmpty(PlayState* game) {
  // lastRead describes the chart that was read last, so the message is only right while no other
  // chart has been read since this song's. If the chart was found and readable, it is simply empty
  // and nothing is said.
  const backend::chart::ChartRead& read = backend::chart::Chart::lastRead;
  if (!read.missing && !read.damaged) return;
  // A missing chart takes precedence over a damaged one.
  const char* why =
      read.missing ? "There is no chart for this difficulty yet." : "This chart can't be read. The console tells why.";
  auto words = make<JivoText>(0, FlxG::height * 0.3, FlxG::width, why, 32);
  words->alignment = "center";
  words->scrollFactor->set(0, 0);
  words->camera = game->camHUD;
  game->add(words);
}

// Path of the script for a key; null if it doesn't exist.
String scriptFor(const String& key) {
  String path = Paths::script(key);
  return Assets::exists(path) ? path : String();
}

// The character's own colour counts only if there is a character, it has a colour and the player
// has switched the option on. The cast keeps the bits of a colour such as 0xffff0000, which
// becomes a negative int.
int iconColor(const Ref<Character>& character, uint32_t otherwise) {
  if (character && character->iconColor && Options::colorHealthBar) return *character->iconColor;
  return static_cast<int>(otherwise);
}

// Falls back to the icon "face", because buildHUD() needs both icons even if the song has no dad
// or boyfriend.
Ref<HealthIcon> iconOf(const Ref<Character>& character, bool isPlayer) {
  return make<HealthIcon>(character ? character->getIcon() : "face"_s, isPlayer);
}

}  // namespace

void PlayState::create() {
  // The map is static, so it would otherwise keep the entries of the previous song.
  Note::__customNoteTypeExists = Map<String, bool>::make();
  instance = this;
  // These fields belong to global objects that outlive this state. They are listed before the
  // script pack exists, so no script of this song has run yet.
  settingsBefore_ = {{classOf<FlxG>(), {"timeScale"}},
                     {flixel::tweens::FlxTween::globalManager, {"active"}},
                     {flixel::util::FlxTimer::globalManager, {"active"}},
                     {FlxG::keys, {"enabled"}}};
  if (FlxG::sound->music) FlxG::sound->music->stop();
  // Both paths are static. Without the reset, a script chosen during the previous song would still
  // apply to this one.
  menus::PauseSubState::script = "";
  GameOverSubstate::script = "";
  scripts = make<ScriptPack>("PlayState");
  scripts->setParent(Value(this));

  camGame = camera;
  camHUD = make<HudCamera>();
  // With false, the camera isn't a default draw target: an object appears on it only if its own
  // camera is set to camHUD.
  FlxG::cameras->add(camHUD, false);
  // Clears the alpha and keeps the colour, so 0xff000000 becomes 0. An opaque background would
  // hide the game camera below.
  camHUD->bgColor &= 0xffffff;
  downscroll = Options::downscroll;
  persistentUpdate = persistentDraw = true;

  // SONG may be unset if no menu has loaded a song. This must come before the first use of SONG
  // below.
  if (!SONG) SONG = backend::chart::Chart::parse("tutorial", "normal");
  scrollSpeed = SONG.scrollSpeed();
  Conductor::setupSong(SONG);
  detailsText = isStoryMode && storyWeek ? "Story Mode: "_s + storyWeek.get<String>("name") : "Freeplay"_s;
  detailsPausedText = "Paused - "_s + detailsText;
  const String name = SONG.meta().name(), folder = "songs/"_s + (name ? name.toLowerCase() : ""_s);
  // Either path is null if the file doesn't exist. startCutscene() then looks for its default
  // script, a dialogue and a video, in this order. For the end of the song the default name is
  // "end-cutscene", not "cutscene-end".
  cutscene = scriptFor(folder + "/cutscene");
  endCutscene = scriptFor(folder + "/cutscene-end");

  // Created before the stage but added after it, because members are drawn in the order in which
  // they were added and the group must appear in front of the stage.
  comboGroup = make<backend::system::RotatingSpriteGroup>(FlxG::width * 0.55, FlxG::height * 0.5 - 60);
  comboGroup->maxSize = 25;
  camFollow = make<FlxObject>(0, 0, 2, 2);
  add(camFollow);

  // A name that is empty or only spaces counts as missing. The default is written into SONG
  // itself, so later readers of SONG see the stage that is really used.
  if (StringTools::trim(SONG.stage()).isEmpty()) SONG.set("stage", "stage");
  stage = make<Stage>(SONG.stage());
  add(stage);

  // A playtest from the editor can leave out the song's scripts. The scripts of note types are
  // still added further down.
  if (!chartingMode || Options::charterEnablePlaytestScripts) addSongScripts(folder);
  add(comboGroup);
  // Loads the images and the miss sounds now, so that the first hit or miss doesn't have to wait
  // for a file during the song.
  for (const String& file : Paths::getFolderContent("images/game/score/", true, AssetSource::SOURCE))
    graphicCache->cache("assets/"_s + file);
  for (const char* number : {"1", "2", "3"}) FlxG::sound->load(Paths::sound("missnote"_s + number));

  strumLine = make<FlxObject>(0, 50, FlxG::width, 10);
  strumLine->scrollFactor->set(0, 0);
  generateSong(SONG);
  // These scripts are loaded at once, before the strum lines are built, while the song's scripts
  // wait for scripts->load() below.
  addNoteTypeScripts();
  buildStrumLines();
  eachTrack([](const Ref<flixel::sound::FlxSound>& track) {
    if (track->_sound) track->_sound->prepare();
  });
  add(strumLines);
  splashHandler = make<SplashHandler>();
  add(splashHandler);

  // Set before the scripts are loaded, so that code outside their functions can already use SONG.
  scripts->set("SONG", SONG);
  scripts->load();
  scripts->call("create");

  // Scripts may change the amount of 4 or cancel the event. The same event object then goes to
  // "onPostGenerateStrums", so a cancellation remains visible there.
  const auto event = EventManager::get<AmountEvent>()->recycle(4);
  scripts->event("onPreGenerateStrums", event);
  if (!event->cancelled) generateStrums(event->amount);
  event->__continueCalls = true;  // otherwise only the first script would get an event that is already cancelled
  scripts->event("onPostGenerateStrums", event);
  // Runs even if a script has cancelled the event, which only prevents generateStrums(). In a
  // playtest the lines also get the start time.
  for (const Ref<StrumLine>& line : strumLines->members.as<Ref<StrumLine>>())
    if (line) line->generate(line->data, playtestStart());

  // Camera and HUD follow "create", so that a zoom, camera target or character changed by a script
  // there is taken into account.
  placeCamera();
  FlxG::worldBounds->set(0, 0, FlxG::width, FlxG::height);
  buildHUD();
  startingSong = true;
  MusicBeatState::create();

  // Loads the countdown's files ahead of time and finds them as countdown() does: a full path
  // first, otherwise a name within the images or sounds. A null entry stands for a count without a
  // sprite or sound. Scripts can have replaced the lists in "create".
  if (introSprites)
    for (const String& sprite : introSprites)
      if (sprite) graphicCache->cache(Assets::exists(sprite) ? sprite : Paths::image(sprite));
  if (introSounds)
    for (const String& sound : introSounds)
      if (sound) FlxG::sound->load(Assets::exists(sound) ? sound : Paths::sound(sound));
  if (chartingMode) guardPlaytest();
}

void PlayState::createPost() {
  // The empty callback makes startCutscene() continue with the countdown. If the cutscene was
  // already seen, this happens within the call, so scripts get "onStartCountdown" before
  // "postCreate".
  startCutscene("", cutscene, {}, true);
  MusicBeatState::createPost();
  updatePresence();
  flixel::system::contain(this, "healthBar", [&] { healthBar->update(0); });
  updateIconPositions();
  __updateNote_event = EventManager::get<NoteUpdateEvent>();
  scripts->call("postCreate");
}

void PlayState::addScript(const String& file) {
  // The extension is compared in lower case. Files with other extensions, which may lie in the
  // same folders, are ignored.
  const String extension = String(backend::assets::AssetPathParts(file.view()).extension).toLowerCase();
  if (Script::scriptExtensions.contains(extension)) scripts->add(Script::create(file));
}

void PlayState::addSongScripts(const String& folder) {
  // A song from a mod gets scripts only from mods. Null sets no such limit.
  const Null<bool> source = fromMods ? Null<bool>(AssetSource::MODS) : Null<bool>();
  // A file that several mods contain is listed several times, always with the same path. It is added only once, or the
  // same script would run several times.
  auto known = Array<String>::make();
  const auto addOnce = [&](const String& file) {
    // Paths that differ only in upper and lower case count as the same file.
    const String name = file.toLowerCase();
    if (known.contains(name)) return;
    known.push(name);
    addScript(file);
  };
  for (const String& place : {folder + "/scripts", "data/charts/"_s, "songs/"_s}) {
    for (const String& file : Paths::getFolderContent(place, true, source)) {
      if (place == "data/charts/"_s)
        Logs::trace(
            "data/charts/ is deprecated and will be removed in the future. Please move script "_s + file + " to songs/",
            Level::WARNING, ConsoleColor::DARKYELLOW);
      addOnce(file);
    }
  }

  // Collects each event name once, however often the chart repeats it.
  auto used = Array<String>::make();
  for (const ChartEvent& event : SONG.events())
    if (event && !used.contains(event.name())) used.push(event.name());
  for (const String& file : Paths::getFolderContent("data/events/", true, source)) {
    // The file name must equal the event's name. The script is added only if the event is a known
    // one and this chart uses it, so other events' scripts don't run.
    const String name = CoolUtil::getFilename(file);
    if (EventsData::eventsList.contains(name) && used.contains(name)) addOnce(file);
  }
}

void PlayState::addNoteTypeScripts() {
  for (const String& type : SONG.noteTypes()) {
    const String path = scriptFor("data/notes/"_s + type);
    // A note type needs no script, and its script may already be in the pack.
    if (!path || scripts->contains(path)) continue;
    Ref<Script> script = Script::create(path);
    // A DummyScript does nothing, so it is dropped instead of being called for the whole song.
    if (objectAs<DummyScript>(script.get())) continue;
    scripts->add(script);
    script->load();
  }
}

void PlayState::placeCamera() {
  FlxG::camera->follow(camFollow.get(), flixel::FlxCameraFollowStyle::LOCKON, 0.04);
  FlxG::camera->zoom = defaultCamZoom;
  // The old position makes sense only on the same stage. There the camera continues where the last
  // song left it, and the transition is skipped to hide the change of state.
  if (smoothTransitionData && smoothTransitionData.get<String>("stage") == curStage) {
    auto number = [](const char* key) { return smoothTransitionData.get<double>(key); };
    FlxG::camera->scroll->set(number("camX"), number("camY"));
    FlxG::camera->zoom = number("camZoom");
    skipTransIn = true;
    camFollow->setPosition(number("camFollowX"), number("camFollowY"));
  } else {
    // Jumps to the target at once. Otherwise the camera would start elsewhere and glide there
    // slowly, because it follows with a factor of only 0.04.
    FlxG::camera->focusOn(camFollow->getPosition(flixel::math::FlxPoint::weak()));
  }
  // Cleared even if the stage was a different one, so that the data can't affect a later song.
  smoothTransitionData = nullptr;
}

void PlayState::registerSmoothTransition() {
  // nextSong() calls this before it switches the state. The data is static, because the next
  // PlayState reads it in placeCamera() when this one is gone.
  smoothTransitionData = {{"stage", curStage.get()},          {"camX", FlxG::camera->scroll->x},
                          {"camY", FlxG::camera->scroll->y},  {"camFollowX", camFollow->x.get()},
                          {"camFollowY", camFollow->y.get()}, {"camZoom", FlxG::camera->zoom.get()}};
  skipTransIn = skipTransOut = true;
}

void PlayState::buildHUD() {
  healthBarBG =
      CoolUtil::loadAnimatedGraphic(make<flixel::FlxSprite>(0, FlxG::height * 0.9), Paths::image("game/healthBar"));
  healthBarBG->x = (FlxG::width - healthBarBG->width) * 0.5;
  // The bar lies inside a border of 4 pixels, hence the 8 that are subtracted: a background 600
  // wide gives a bar 592 wide. It reads "health" from this object and fills from the right, the
  // boyfriend's side.
  healthBar =
      make<flixel::ui::FlxBar>(healthBarBG->x + 4, healthBarBG->y + 4, flixel::ui::FlxBarFillDirection::RIGHT_TO_LEFT,
                               static_cast<int>(healthBarBG->width - 8), static_cast<int>(healthBarBG->height - 8),
                               Value(this), "health", 0, maxHealth);
  constexpr uint32_t kRed = 0xffff0000, kGreen = 0xff66ff33;
  // The first colour is for the empty part, the second for the filled part. In opponent mode the
  // player is dad, so the default green changes sides.
  healthBar->createFilledBar(iconColor(dad, opponentMode ? kGreen : kRed),
                             iconColor(boyfriend, opponentMode ? kRed : kGreen));
  health = maxHealth * 0.5;
  // The background is added first, or it would cover the bar.
  add(healthBarBG);
  add(healthBar);

  iconP1 = iconOf(boyfriend, true);
  iconP2 = iconOf(dad, false);
  for (const auto& icon : {iconP1, iconP2}) {
    // Centres the icon on the bar's upper edge: an icon 150 high starts 75 above it.
    icon->y = healthBar->y - icon->height * 0.5;
    add(icon);
  }

  // The three texts share one row, so they need a narrow font, or they would overlap. The row covers the lower end of
  // the icons, which is empty. With downscroll the camera mirrors positions, but not images, and the row would cover
  // the icons' upper end. So the row's position is first mirrored around the icons' centre.
  auto text = [&](const char* words, const char* alignment) {
    auto made =
        make<JivoText>(healthBarBG->x + 50, healthBarBG->y + 30, static_cast<int>(healthBarBG->width - 100), words, 16);
    made->font = Paths::font("narrow.ttf");
    // For example, with the bar at 652, a text at 678 with a height of 20 moves to 1304 - 678 - 20
    // = 606. It now ends 26 above the centre instead of starting 26 below it.
    if (downscroll) made->y = 2 * healthBar->y - made->y - made->height;
    made->alignment = alignment;
    add(made);
    return made;
  };
  scoreTxt = text("Score:0", "right");
  missesTxt = text("Misses:0", "center");
  accuracyTxt = text("Accuracy:-% (N/A)", "left");
  accuracyTxt->addFormat(accFormat, 0, 1);
  updateRatingStuff();

  for (const Ref<flixel::FlxSprite>& part : std::initializer_list<Ref<flixel::FlxSprite>>{
           healthBar, healthBarBG, iconP1, iconP2, scoreTxt, missesTxt, accuracyTxt}) {
    // Each part needs camHUD set explicitly, or it would be drawn by the game camera and zoom and
    // move with the stage.
    part->scrollFactor->set(0, 0);
    part->camera = camHUD;
  }
  // An empty chart is normal while it is being edited, so a playtest shows no message.
  if (!chartingMode && SONG.strumLines().isEmpty()) sayWhyEmpty(this);
}

}  // namespace jivo::game

/*
 * Takes the program from the command line to the running main loop. main() prepares the process
 * and calls create(), which builds the window and the preloader and then stays in the main loop.
 * start() is called from there when preloading is complete and puts the root object on the display
 * list. The working directory has to be settled before create(), since assets are read relative to
 * it.
 */
#include "jivo/ApplicationMain.h"

#include <filesystem>

#include "jivo/ManifestResources.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/system/CommandLineHandler.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "lime/app/Application.h"
#include "lime/system/System.h"
#include "lime/ui/Window.h"
#include "lime/utils/Preloader.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"
#include "openfl/events/FullScreenEvent.h"
#include "openfl/events/UncaughtErrorEvents.h"
#include "runtime/Files.h"

namespace jivo {
namespace {

using backend::assets::ModsFolder;
using lime::app::Application;
namespace fs = std::filesystem;

// Sets the working directory to the game's folder if the program was started elsewhere, because assets are read
// relative to it. Mods and add-ons are still read from the original working directory, unless only the game's folder
// contains them.
void enterGameFolder() {
  // With an error code the file system functions report failures here instead of throwing. If the
  // assets folder can't be resolved, the working directory stays as it is.
  std::error_code failed;
  if (fs::is_directory("assets", failed)) return;
  const fs::path start = fs::current_path(failed);
  fs::path assets = fs::canonical(lime::system::System::get_applicationDirectory().str() + "assets", failed);
  if (!failed) fs::current_path(assets.parent_path(), failed);
  for (String* path : {&ModsFolder::modsPath, &ModsFolder::addonsPath}) {
    // Started in /work, a path "mods" is first looked up as /work/mods. If it is missing there but
    // exists in the game's folder, the relative path is kept and now leads to the latter. If it is
    // in neither, the path in the starting directory is used.
    const std::string there = (start / path->str()).lexically_normal().string(), found = files::find(there);
    if (!found.empty() || files::find(path->view()).empty()) *path = found.empty() ? there : found;
  }
}

}  // namespace

int ApplicationMain::main(const Array<String>& arguments) {
  // Comes before any window is created, because Windows expects the DPI awareness of a process to
  // be settled by then.
  backend::utils::NativeAPI::registerAsDPICompatible();
  // Parsed while the working directory is still the one in which the program was started.
  backend::system::CommandLineHandler::parseCommandLine(arguments);
  enterGameFolder();
  backend::system::Logs::redirectPlatformLogs();
  lime::system::System::__registerEntryPoint("VantorEngine", create);
  return create(nullptr);
}

int ApplicationMain::create(const Record& config) {
  Ref<Application> app = make<Application>();
  // Fills the two preload lists that are passed to the preloader below.
  ManifestResources::init(config);
  app->meta.set("build", "5");
  app->meta.set("company", "Vantor");
  app->meta.set("file", "VantorEngine");
  app->meta.set("name", "Jivo - Vantor Engine");
  app->meta.set("packageName", "org.vantor.engine");
  // Copies the name, so it has to follow the line that sets it.
  app->meta.set("title", app->meta.get("name"));
  app->meta.set("version", "0.1.0");

  Record context{{"antialiasing", 0}, {"background", 0}, {"colorDepth", 32}, {"depth", true},
                 {"hardware", true},  {"stencil", true}, {"type", {}},       {"vsync", false}};
  Record attributes{{"allowHighDPI", false},
                    {"alwaysOnTop", false},
                    {"borderless", false},
                    {"element", {}},
                    {"frameRate", {}},
                    {"fullscreen", false},
                    {"height", 720},
                    {"hidden", false},
                    {"maximized", false},
                    {"minimized", false},
                    {"parameters", Record::make()},
                    {"resizable", true},
                    {"title", "Jivo - Vantor Engine"},
                    {"width", 1280},
                    {"x", {}},
                    {"y", {}}};
  // Values from the configuration replace the defaults, and unknown names are ignored. For
  // example, "width" is found in the window attributes and "vsync" in the context. The context is
  // attached after this loop, so it can't be replaced as a whole.
  if (config)
    for (const String& name : config.fields()) {
      if (attributes.has(name))
        attributes.set(name, config[name]);
      else if (context.has(name))
        context.set(name, config[name]);
    }
  attributes.set("context", context);
  // Has to be added before createWindow(), because the stage made here is read from the new window
  // in the next statement.
  app->onCreateWindow->add([](const Ref<lime::ui::Window>& window) { make<openfl::display::Stage>(window, 0); });
  auto stage = app->createWindow(attributes)->stage.as<openfl::display::Stage>();
  // Registered before load(), so that the completion can't be missed.
  app->preloader->onComplete->add([stage] { start(stage); });
  for (const auto& library : ManifestResources::preloadLibraries) app->preloader->addLibrary(library);
  for (const String& name : ManifestResources::preloadLibraryNames) app->preloader->addLibraryName(name);
  app->preloader->load();
  return app->exec();
}

void ApplicationMain::start(const Ref<openfl::display::Stage>& stage) {
  using openfl::events::Event;
  using openfl::events::FullScreenEvent;
  openfl::events::UncaughtErrorEvents::guard([&] {
    Ref<backend::system::Main> root = make<backend::system::Main>();
    openfl::Lib::current->addChild(root);
    // The window got its size and mode before the root object existed. These events tell the
    // listeners that were added since then about the current state.
    stage->dispatchEvent(make<Event>(Event::RESIZE));
    if (stage->window->fullscreen)
      stage->dispatchEvent(make<FullScreenEvent>(FullScreenEvent::FULL_SCREEN, false, false, true, true));
  });
}

}  // namespace jivo

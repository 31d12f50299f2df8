// Frame time of a stage with many effects: a shader on the camera, a wave shader on the background, a rotating 3D model
// and an atlas animation.
#include <cmath>
#include <cstdio>

#include "away3d/lights/DirectionalLight.h"
#include "flixel/FlxSprite.h"
#include "flx3d/Flx3DView.h"
#include "jivo/backend/FlxAnimate.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/shaders/WiggleEffect.h"
#include "runtime/Files.h"

#include "../Game.h"

namespace {

using flixel::FlxG;
using jivo::backend::assets::Paths;

// OBJ file of a sphere with 4,000 triangles.
std::string ball() {
  // Gives 33 rows of 65 points, and 32 * 64 * 2 = 4,096 triangles. The last point of a row repeats
  // the place of the first, because it needs the other end of the texture, 1 instead of 0.
  constexpr int kRings = 32, kSides = 64;
  std::string text = "mtllib ball.mtl\nusemtl paper\n", faces;
  for (int ring = 0; ring <= kRings; ++ring)
    for (int side = 0; side <= kSides; ++side) {
      const double up = ring * 3.14159265 / kRings, round = side * 6.2831853 / kSides;
      const auto number = [](double value) { return " " + std::to_string(value); };
      text += "v" + number(200 * std::sin(up) * std::cos(round)) + number(200 * std::cos(up)) +
              number(200 * std::sin(up) * std::sin(round)) + "\nvt" + number(1.0 * side / kSides) +
              number(1.0 * ring / kRings) + "\n";
      // The last row and the last column only close the squares before them; no square begins
      // there.
      if (ring == kRings || side == kSides) continue;
      const auto corner = [&](int i) { return " " + std::to_string(i) + "/" + std::to_string(i); };
      // OBJ files count points from 1, and the next row begins 65 points later. The first square
      // has at = 1 and below = 66, so its triangles are 1 66 2 and 2 66 67.
      const int at = ring * (kSides + 1) + side + 1, below = at + kSides + 1;
      faces += "f" + corner(at) + corner(below) + corner(at + 1) + "\nf" + corner(at + 1) + corner(below) +
               corner(below + 1) + "\n";
    }
  return text + faces;
}

// Writes the files of a mod that the scene needs: the model with its material, the camera's shader
// and the atlas animation. The pictures are copied from the game's assets by a relative path, so
// the working folder must contain assets.
void fill(const std::filesystem::path& mod) {
  const auto write = [&](const char* name, const std::string& text) {
    std::filesystem::create_directories((mod / name).parent_path());
    files::write((mod / name).string(), text);
  };
  write("models/ball.obj", ball());
  write("models/ball.mtl", "newmtl paper\nmap_Kd town.png\n");
  // copy() doesn't create folders. This one exists because write() has just put the model there.
  std::filesystem::copy("assets/images/menus/titlescreen/town.png", mod / "models/town.png");
  write("shaders/dusk.frag",
        "#pragma header\nvoid main() {\n  gl_FragColor = flixel_texture2D(bitmap, openfl_TextureCoordv) * 0.8;\n}\n");
  std::string pictures, limbs;
  // Cuts the picture into 20 strips, each 60 wide, and shifts each strip by its own x, so that
  // they stand side by side: strip 3 is cut at 180 and placed at 180. The comma goes before each
  // entry but the first, as JSON allows none at the end.
  for (int i = 0; i < 20; ++i) {
    const std::string name = std::to_string(i), comma = i ? "," : "", place = std::to_string(i * 60);
    pictures += comma + R"({"SPRITE": {"name": ")" + name + R"(", "x": )" + place +
                R"(, "y": 0, "w": 60, "h": 200, "rotated": false}})";
    limbs += comma + R"({"ASI": {"N": ")" + name + R"(", "M3D": [1,0,0,0, 0,1,0,0, 0,0,1,0, )" + place + ",0,0,1]}}";
  }
  std::filesystem::create_directories(mod / "images/dancer");
  std::filesystem::copy("assets/images/menus/titlescreen/town.png", mod / "images/dancer/spritemap1.png");
  write("images/dancer/spritemap1.json", R"({"ATLAS": {"SPRITES": [)" + pictures + "]}}");
  write("images/dancer/Animation.json", R"({"AN": {"SN": "all", "TL": {"L": [{"FR": [{"I": 0, "DU": 1, "E": [)" +
                                            limbs + R"(]}]}]}}, "MD": {"FRT": 24}})");
}

class Scene : public flixel::FlxState {
 public:
  void create() override {
    const auto town = make<flixel::FlxSprite>(0, 0, Paths::image("menus/titlescreen/town"));
    wind->effectType = jivo::backend::shaders::WiggleEffectType::WAVY();
    wind->waveSpeed = wind->waveFrequency = 3;
    wind->waveAmplitude = 0.02;
    town->shader = wind->shader;
    add(town);
    view = make<flx3d::Flx3DView>(0, 0, 640, 360);
    view->addModel(Paths::obj("ball"), {});
    view->addChild(make<away3d::lights::DirectionalLight>());
    add(view);
    add(make<jivo::backend::FlxAnimate>(100, 200, "assets/images/dancer"_s));
    FlxG::camera->addShader(make<jivo::backend::shaders::CustomShader>("dusk"_s));
  }
  void update(double elapsed) override {
    FlxState::update(elapsed);
    wind->update(elapsed);
    // The mesh may not be there yet in the first frames, so an empty list is normal here.
    if (view->meshes.length() > 0) view->meshes[0]->rotationY += 90 * elapsed;
  }
  Ref<jivo::backend::shaders::WiggleEffect> wind = make<jivo::backend::shaders::WiggleEffect>();
  Ref<flx3d::Flx3DView> view;
};

}  // namespace

int main() {
  constexpr int kFrames = 2000;
  // The 0 keeps a value that is already set, so the caller can still turn rendering on. It must be
  // set before the game starts OpenGL.
  setenv("GALLIUM_NOOP", "1", 0);  // Mesa then renders nothing, so that only the game's own work is measured
  bench::Game game(fill);
  double empty = 0, full = 0;
  // Measured before the scene opens, as the base to compare with.
  for (int i = 0; i < kFrames; ++i) empty += game.frame(8);
  const auto scene = make<Scene>();
  game.open(scene);
  game.frame(8);
  // Waits for the model, but for 1,000 rounds at most, so a model that fails to load can't hang
  // the program. The unlock lasts until the end of a round: it covers the sleep, but not the
  // frame.
  for (int i = 0; i < 1000 && scene->view->meshes.length() == 0; ++i) {
    game.frame(8);
    World::Unlock unlock;
    usleep(1000);
  }
  // These frames aren't counted, so that work done once after loading stays out of the average.
  for (int i = 0; i < 100; ++i) game.frame(8);
  for (int i = 0; i < kFrames; ++i) full += game.frame(8);
  std::printf("a frame: %.2f ms of the main thread, an empty screen: %.2f ms\n", full / kFrames, empty / kFrames);
}

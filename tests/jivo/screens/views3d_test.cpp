// 3D models in the 2D scene: what is seen, what scripts can do with it, and what broken files cost.
#include "away3d/core/managers/Stage3DManager.h"
#include "away3d/events/Asset3DEvent.h"
#include "away3d/lights/DirectionalLight.h"
#include "away3d/loaders/parsers/AWDParser.h"
#include "away3d/loaders/parsers/DAEParser.h"
#include "away3d/loaders/parsers/MD2Parser.h"
#include "away3d/loaders/parsers/MD5MeshParser.h"
#include "away3d/loaders/parsers/OBJParser.h"
#include "flixel/system/frontEnds/CameraFrontEnd.h"
#include "flx3d/Flx3DCamera.h"
#include "flx3d/Flx3DUtil.h"
#include "flx3d/Flx3DView.h"
#include "jivo/ModScreen.h"
#include "jivo/Models.h"
#include "jivo/backend/FlxAnimate.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/shaders/WiggleEffect.h"
#include "lime/utils/Log.h"
#include "openfl/display/BitmapData.h"
#include "openfl/utils/Assets.h"
#include "runtime/Xml.h"

namespace flx3d {
namespace {

using away3d::entities::Mesh;
using away3d::events::Asset3DEvent;
using away3d::lights::DirectionalLight;
using flixel::FlxSprite;
using jivo::backend::assets::Paths;
using openfl::utils::Assets;

struct Views3DTest : jivo::ModScreenTest {
  Views3DTest() {
    write("models/paper.png", paper());
    lime::utils::Log::output = Function([this](int, const String& text) { errors.push_back(text.str()); });
  }
  // The logger's function holds a pointer to this fixture, so it has to go before the fixture
  // does.
  ~Views3DTest() override { lime::utils::Log::output = nullptr; }
  // Red top left, green top right, blue below with a see-through corner: whatever is turned over shows.
  static std::string paper(bool clear = false) {
    auto image = make<lime::graphics::Image>(nullptr, 64, 64, -1);
    for (int i = 0; i < 64 * 64; ++i) {
      const int x = i % 64, y = i / 64;
      const bool border = x < 4 || y < 4 || x > 59 || y > 59;
      // Pixels are 0xAARRGGBB. i = 650 is x 10, y 10, inside the frame of 4 pixels and in the
      // upper left quarter: red. With clear, the lower right quarter is 0, fully transparent.
      image->pixels()[i] = border            ? 0xfff4ead5
                           : y < 32          ? x < 32 ? 0xffc4303f : 0xff3f9e5a
                           : clear && x > 31 ? 0
                                             : 0xff2f5fa8;
    }
    // The view belongs to the encoded bytes, which may be gone after this statement, so they are
    // copied into a string.
    return std::string(image->encode()->view());
  }
  // One of the game's figures, drawn as an animation tool would export it.
  void writeDancer() const {
    const Ref<Xml> sheet = Xml::parse(Assets::getText("assets/images/characters/bf.xml"_s));
    std::string pictures, frames;
    int count = 0;
    for (auto cells = sheet->firstElement()->elements(); cells->hasNext();) {
      const Ref<Xml> cell = cells->next().to<Ref<Xml>>();
      const auto number = [&](const char* name) { return cell->get(name).str(); };
      // Other cells are skipped before count rises, so the pictures are numbered 0, 1, 2 without
      // gaps, and the first one gets no comma.
      if (!number("name").starts_with("idle")) continue;
      const std::string index = std::to_string(count++), comma = index == "0" ? "" : ",";
      pictures += comma + "{\"SPRITE\": {\"name\": \"" + index + "\", \"x\": " + number("x") +
                  ", \"y\": " + number("y") + ", \"w\": " + number("width") + ", \"h\": " + number("height") +
                  ", \"rotated\": false}}";
      // Each picture stands for one frame. The last row of the matrix moves it: the sheet's frameX
      // is an offset of the opposite sign, so "-5" becomes 5 to the right.
      frames += comma + "{\"I\": " + index + ", \"DU\": 1, \"E\": [{\"ASI\": {\"N\": \"" + index +
                "\", \"M3D\": [1,0,0,0, 0,1,0,0, 0,0,1,0, " + std::to_string(-std::stoi(number("frameX"))) + "," +
                std::to_string(-std::stoi(number("frameY"))) + ",0,1]}}]}";
    }
    write("images/dancer/spritemap1.png", Assets::getBytes("assets/images/characters/bf.png"_s)->view());
    write("images/dancer/spritemap1.json", "{\"ATLAS\": {\"SPRITES\": [" + pictures + "]}}");
    write("images/dancer/Animation.json",
          "{\"AN\": {\"SN\": \"all\", \"TL\": {\"L\": [{\"FR\": [" + frames + "]}]}}, \"MD\": {\"FRT\": 12}}");
  }
  static Ref<Flx3DView> show(int x = 0, int y = 0, int width = -1, int height = -1) {
    auto view = make<Flx3DView>(x, y, width, height);
    FlxG::state->add(view);
    return view;
  }
  // What came of it, once it is all there.
  std::string load(const Ref<Flx3DView>& view, const std::string& path, const String& texture = nullptr) {
    std::string all;
    bool done = false;
    // Each asset adds a line with its type and name, so the result also shows the order in which
    // they arrive. The listener can be added after the call because nothing is reported before the
    // wait below.
    view->addModel(String("assets/models/" + path), Function([&](const Ref<Asset3DEvent>& event) {
                     all += event->asset->assetType.get().str() + " " + event->asset->name.str() + "\n";
                   }),
                   texture)
        ->addEventListener("resourceComplete"_s, Function([&](const Value&) { done = true; }));
    EXPECT_EQ(all, "") << "events come later";
    // A file that can't be read is told in the log, so that message ends the wait as well as
    // resourceComplete does. Without it, broken files would have to wait for an event that may not
    // come.
    EXPECT_TRUE(
        wait([&] { return done || (!errors.empty() && errors.back().find("can't be read") != std::string::npos); }, 0));
    return all;
  }

  std::vector<std::string> errors;
};

// One of each format, with its movement half done.
TEST_F(Views3DTest, ShowsEveryFormat) {
  const models::Box box(200, 200, 200);
  write("models/lamp.obj", models::obj(box, "lamp.mtl"));
  // The path is that of another machine. The picture is found by its last part, beside the model,
  // while the texture keeps the full name.
  write("models/lamp.mtl", "newmtl paper\nKd 1 1 1\nmap_Kd C:\\drawings\\paper.png\n");
  write("models/door.DAE", models::dae(models::Box(200, 300, 20)));
  write("models/pole.md5", models::md5mesh());
  // The movement is in a file of the same name beside the mesh; that the load reports an animator
  // shows that it was found.
  write("models/pole.md5anim", models::md5anim());
  write("models/flag.md2", models::md2());
  write("models/cube.awd", models::awd(box, paper(true)));
  FlxG::camera->bgColor = 0xff203040;
  const Ref<Flx3DView> view = show();
  view->addChild(make<DirectionalLight>(0.5, -1, 1));
  // first stays in the lambda from call to call, so each call places just the meshes that came
  // since the last one. y is added to and not set, which keeps the height that a model brings
  // along.
  auto place = [&, first = 0](double x, double y, double turn) mutable {
    for (; first < view->meshes.length(); ++first) {
      view->meshes[first]->x = x;
      view->meshes[first]->y += y;
      view->meshes[first]->rotationY = turn;
      view->meshes[first]->rotationX = -20;
    }
  };
  EXPECT_EQ(load(view, "lamp.obj"),
            "texture C:\\drawings\\paper.png\nmaterial paper\n"
            "geometry lamp\nmesh lamp\n");
  place(-600, 250, 30);
  EXPECT_EQ(load(view, "door.DAE"), "material wood\ngeometry door\nanimator \nmesh door\n");
  place(-150, 250, 0);
  EXPECT_EQ(load(view, "pole.md5", "assets/models/paper.png"_s),
            "texture paper.png\nmaterial paper.png\ngeometry \nanimator \nmesh \n");
  place(250, 100, 0);
  EXPECT_EQ(load(view, "flag.md2", "assets/models/paper.png"_s), "material \ngeometry \nanimator \nmesh \n");
  view->meshes[3]->scaleX = view->meshes[3]->scaleY = 2;
  view->meshes[3]->animator->play("shut"_s);
  place(500, 100, 0);
  EXPECT_EQ(load(view, "cube.awd"), "texture skin\nmaterial shiny\ngeometry cube\ncontainer shelf\nmesh cube\n");
  place(-500, -350, 30);
  frames(7, 100);
  expectPicture("models");
}

// All that a mod may put on one stage.
TEST_F(Views3DTest, StandsOnAStageWithShadersAndADancer) {
  // Brightness falls from 1.2 in the middle to 1.2 - 0.71 = 0.49 in the corners; alpha stays as it
  // is.
  write("shaders/dusk.frag",
        "#pragma header\nvoid main() {\n  vec4 color = flixel_texture2D(bitmap, openfl_TextureCoordv);\n"
        "  gl_FragColor = vec4(color.rgb * (1.2 - distance(openfl_TextureCoordv, vec2(0.5))), color.a);\n}\n");
  write("models/lamp.obj", models::obj(models::Box(220, 300, 220), "lamp.mtl"));
  write("models/lamp.mtl", "newmtl paper\nmap_Kd paper.png\n");
  writeDancer();

  const Ref<FlxSprite> town = make<FlxSprite>(0, 0, Paths::image("menus/titlescreen/town"));
  town->setGraphicSize(1280, 720);
  // setGraphicSize() just scales about the middle; this call makes the enlarged town start at 0,
  // 0.
  town->updateHitbox();
  const auto wind = make<jivo::backend::shaders::WiggleEffect>();
  wind->effectType = jivo::backend::shaders::WiggleEffectType::WAVY();
  wind->waveFrequency = 12;
  wind->waveAmplitude = 0.02;
  wind->waveSpeed = 3;
  // One fixed step of time instead of a running clock, so the waves stand the same in each run.
  wind->update(0.5);
  town->shader = wind->shader;
  FlxG::state->add(town);
  const Ref<Flx3DView> view = show();
  load(view, "lamp.obj");
  view->addChild(make<DirectionalLight>(-0.5, -1, 1));
  const auto dancer = make<jivo::backend::FlxAnimate>(760, 230, "assets/images/dancer"_s);
  FlxG::state->add(dancer);
  FlxG::camera->addShader(make<jivo::backend::shaders::CustomShader>("dusk"_s));
  for (int i = 0; i < 20; ++i) {
    view->meshes[0]->rotationY += 2;
    frame();
  }
  view->meshes[0]->x = -250;
  frame();
  expectPicture("stage3d");
  FlxG::camera->filters = nullptr;
}

// Pixels come back only when somebody asks for them.
TEST_F(Views3DTest, ASpriteLikeAnyOther) {
  // The box is far larger than the view, so its front fills it: (100, 50) is in the red quarter of
  // 400 * 200 and (300, 50) in the green one.
  write("models/cube.awd", models::awd(models::Box(2000, 2000, 10), paper(), true));
  const int used = Flx3DUtil::getUsed3D();
  const Ref<Flx3DView> view = show(100, 50, 400, 200), small = show(0, 0, -1, 300);
  EXPECT_EQ(small->bmp->width, 1280);
  EXPECT_EQ(small->height, 300);
  EXPECT_EQ(Flx3DUtil::getUsed3D(), used + 2);
  EXPECT_EQ(small->__cur3DStageID, view->__cur3DStageID + 1);
  small->destroy();
  FlxG::state->remove(small);
  EXPECT_EQ(Flx3DUtil::getUsed3D(), used + 1);

  load(view, "cube.awd");
  frame();
  // Drawing leaves the picture with the graphics card. The first getPixel32() fetches it, and
  // readable tells that this has happened.
  EXPECT_FALSE(view->bmp->readable);
  EXPECT_EQ(view->bmp->getPixel32(100, 50), static_cast<int>(0xffc4303f));
  EXPECT_EQ(view->bmp->getPixel32(300, 50), static_cast<int>(0xff3f9e5a));
  EXPECT_TRUE(view->bmp->readable);
  view->meshes[0]->visible = false;
  frame();
  EXPECT_EQ(view->bmp->getPixel32(100, 50), 0);
  // With dirty3D off the scene isn't drawn again, so the old empty picture stays although the mesh
  // is visible.
  view->dirty3D = false;
  view->meshes[0]->visible = true;
  frame();
  EXPECT_EQ(view->bmp->getPixel32(100, 50), 0) << "it stands still";
  // The 3D area shrinks to 200 while the bitmap stays 400 wide, so after the next drawing pixel
  // 300 lies outside the scene and is empty.
  view->width = 200;
  EXPECT_EQ(view->view->width, 200);
  EXPECT_EQ(view->bmp->width, 400);
  view->dirty3D = true;
  frame();
  EXPECT_EQ(view->bmp->getPixel32(60, 50), static_cast<int>(0xffc4303f));
  EXPECT_EQ(view->bmp->getPixel32(300, 50), 0);
  // Held beyond the view, to see that destroy() lets go of its meshes.
  const Ref<Mesh> mesh = view->meshes[0];
  view->destroy();
  EXPECT_FALSE(mesh->parent);
  // The destroyed view is still in the state; a frame with it has to pass.
  frame();
}

TEST_F(Views3DTest, ACameraCarriesAScene) {
  write("models/cube.awd", models::awd(models::Box(2000, 2000, 10), paper(), true));
  // The camera covers 320 to 960 across and 180 to 540 down. So (500, 300) is left of its middle
  // and above it, red, (800, 300) is green, and (500, 170) is above its edge.
  const auto camera = make<Flx3DCamera>(320, 180, 640, 360);
  FlxG::cameras->add(camera, false);
  camera->addModel("assets/models/cube.awd"_s, {});
  frame();
  EXPECT_EQ(seen(640, 100), 0);
  EXPECT_EQ(seen(330, 190), 0) << "its background is solid";
  ASSERT_TRUE(wait([&] { return camera->meshes.length() == 1; }, 0));
  frames(2);
  EXPECT_EQ(seen(500, 300), 0xc4303f);
  EXPECT_EQ(seen(800, 300), 0x3f9e5a);
  EXPECT_EQ(seen(500, 170), 0);
  // Twice 640 * 360 about the middle (640, 360) covers the whole screen, so (200, 100) is now
  // inside.
  camera->zoom = 2;
  frames(2);
  EXPECT_EQ(camera->view->x, 0);
  EXPECT_EQ(camera->view->width, 1280);
  EXPECT_EQ(seen(200, 100), 0xc4303f) << "zoom makes it grow about its middle";
  camera->visible = false;
  frame();
  EXPECT_EQ(seen(200, 100), 0);
  const int used = Flx3DUtil::getUsed3D();
  FlxG::cameras->remove(camera);
  EXPECT_EQ(Flx3DUtil::getUsed3D(), used - 1);
}

TEST_F(Views3DTest, PlacesAreLimited) {
  std::vector<Ref<Flx3DView>> views;
  while (Flx3DUtil::is3DAvailable()) views.push_back(make<Flx3DView>(0, 0, 8, 8));
  const std::string all = std::to_string(Flx3DUtil::getTotal3D());
  // The empty name stands for FlxView3D itself, which throws a message of its own.
  for (const std::string name : {"Flx3DView", "Flx3DCamera", ""}) {
    std::string error;
    // A constructor that throws must not leave a child on the stage.
    const int children = stage->numChildren;
    try {
      if (name == "Flx3DView")
        make<Flx3DView>();
      else if (name == "Flx3DCamera")
        make<Flx3DCamera>();
      else
        make<FlxView3D>();
    } catch (const Thrown& thrown) {
      error = thrown.value.toString().str();
    }
    EXPECT_EQ(error, name.empty() ? "There are too many 3D views at a time"
                                  : "[" + name + "] 3D is not available on this platform. Stages in use: " + all +
                                        ", Max stages allowed: " + all + ".");
    EXPECT_EQ(stage->numChildren, children);
  }
  for (const auto& view : views) view->destroy();
  EXPECT_EQ(Flx3DUtil::getUsed3D(), 0);
}

// What other programs write, beyond triangles.
TEST(Models, FillTheirSurfacesAndNothingElse) {
  const auto obj = make<away3d::loaders::parsers::OBJParser>()->reader();
  const auto dae = make<away3d::loaders::parsers::DAEParser>()->reader();
  // The four corners make a square of 4 * 4. The strip 0 1 2 3 shares the edge from 1 to 2, the
  // fan 0 1 3 2 the one from 0 to 3; both give two triangles of 8.
  const auto strips = [](const std::string& kind, const std::string& order) {
    return R"(<COLLADA><library_geometries><geometry id="g"><mesh><source id="p">
      <float_array id="a">0 0 0  4 0 0  0 4 0  4 4 0</float_array><technique_common>
      <accessor source="#a" stride="3"/></technique_common></source>
      <vertices id="v"><input semantic="POSITION" source="#p"/></vertices>
      <)" + kind +
           "><input semantic=\"VERTEX\" source=\"#v\" offset=\"0\"/><p>" + order + "</p></" + kind +
           R"(></mesh></geometry></library_geometries><library_visual_scenes><visual_scene><node>
      <instance_geometry url="#g"/></node></visual_scene></library_visual_scenes></COLLADA>)";
  };
  // The areas can be worked out by hand: the notch is 4 * 3 less 2 * 2 = 8, the square with a hole
  // 16 less 4 = 12, the triangle 4 * 4 / 2 = 8.
  struct {
    const char* what;
    away3d::loaders::parsers::ParserBase::Read read;
    std::string file;
    double area;
  } cases[] = {
      {"notch", obj, "v 0 0 0\nv 4 0 0\nv 4 3 0\nv 3 3 0\nv 3 1 0\nv 1 1 0\nv 1 3 0\nv 0 3 0\nf 1 2 3 4 5 6 7 8", 8},
      {"hole, tied to the edge", obj,
       "v 0 0 0\nv 4 0 0\nv 4 4 0\nv 0 4 0\nv 1 1 0\nv 3 1 0\nv 3 3 0\nv 1 3 0\nf 1 2 3 4 1 5 8 7 6 5", 12},
      {"upright notch, the other way round", obj,
       "v 2 0 0\nv 2 4 0\nv 2 4 3\nv 2 3 3\nv 2 3 1\nv 2 1 1\nv 2 1 3\nv 2 0 3\nf 8 7 6 5 4 3 2 1", 8},
      {"face before its corners", obj, "f 1 2 3\nv 0 0 1e-48\nv +4 0 0\nv 0 4 0\n", 8},
      {"tristrips", dae, strips("tristrips", "0 1 2 3"), 16},
      {"trifans", dae, strips("trifans", "0 1 3 2"), 16}};
  for (const auto& one : cases) {
    double area = 0;
    // area sums the sizes of the triangles, all their directed normals. On a flat face both agree
    // just when the triangles face the same way: one turned over makes all shorter, and one too
    // many makes area too large.
    away3d::core::math::Vector all{};
    for (const auto& geometry : one.read({{"", one.file}}).geometries)
      for (const auto& shape : geometry.shapes)
        for (size_t i = 0; i < shape.indices.size(); i += 3) {
          away3d::core::math::Vector sides[2];
          for (int side = 0; side < 2; ++side)
            for (int j = 0; j < 3; ++j)
              sides[side][j] = shape.vertices[shape.indices[i + side + 1]].position[j] -
                               shape.vertices[shape.indices[i]].position[j];
          const auto normal = away3d::core::math::cross(sides[0], sides[1]);
          area += std::sqrt(away3d::core::math::dot(normal, normal)) / 2;
          for (int j = 0; j < 3; ++j) all[j] += normal[j] / 2;
        }
    EXPECT_NEAR(area, one.area, 1e-5) << one.what;
    EXPECT_NEAR(std::sqrt(away3d::core::math::dot(all, all)), one.area, 1e-5) << one.what << " lies over itself";
  }

  // The file under the empty name is the model, the other one lies beside it. Tr doesn't change
  // the opacity here: m stays at 1, and glass keeps the 0.25 of d although Tr follows.
  const auto material = obj({{"", "usemtl m\nv 0 0 0\nf 1 1 1"},
                             {"a.mtl", "newmtl m\nTr 1\nKd 1 0 0\nmap_Kd a.png\nnewmtl glass\nd 0.25\nTr 0.4\n"}})
                            .materials;
  EXPECT_EQ(material[0].alpha, 1);
  EXPECT_EQ(material[0].color, 0xff0000) << "for when the picture is missing";
  EXPECT_EQ(material[1].alpha, 0.25f);
  // The first line is cut away, and the result must still have its one node.
  const std::string pole = models::md5mesh();
  EXPECT_EQ(
      make<away3d::loaders::parsers::MD5MeshParser>()->reader()({{"", pole.substr(pole.find('\n'))}}).nodes.size(), 1u);
}

TEST_F(Views3DTest, BrokenFilesCostALine) {
  const Ref<Flx3DView> view = show(0, 0, 64, 64);
  // Empties the list before loading, so the result is the number of lines that this one file
  // caused. A frame is drawn as well, for what goes wrong only then.
  const auto linesOf = [&](const std::string& path, std::string_view bytes, const String& texture = nullptr) {
    write("models/" + path, bytes);
    errors.clear();
    load(view, path, texture);
    frame();
    return errors.size();
  };
  const models::Box box(10, 10, 10);
  for (const char* name : {"a.obj", "a.dae", "a.md2", "a.md5", "a.awd"}) {
    EXPECT_EQ(linesOf(name, "nothing of use"), 1u) << name;
    EXPECT_EQ(linesOf(name, ""), 1u) << name;
  }
  EXPECT_EQ(view->meshes.length(), 0);
  // Two lines: one for the materials, one for the picture named in the call.
  EXPECT_EQ(linesOf("a.obj", models::obj(box, "none.mtl"), "assets/models/none.png"_s), 2u) << "nor such materials";
  write("models/b.mtl", "newmtl paper\nmap_Kd none.png\n");
  EXPECT_EQ(linesOf("b.obj", models::obj(box, "b.mtl")), 1u);
  // The file named here doesn't exist, so b.mtl is taken, which has the model's name; what is then
  // missing is its picture.
  EXPECT_EQ(linesOf("b.obj", models::obj(box, "before it was renamed.mtl")), 1u);
  EXPECT_NE(errors[0].find("lacks its picture"), std::string::npos) << "the materials are those beside it";
  EXPECT_EQ(linesOf("b.awd", models::awd(box, "no picture")), 1u);
  EXPECT_EQ(view->meshes.length(), 4) << "the models are there all the same";

  std::string error;
  // A missing model is told at once, by an exception from addModel(), and not later in the log.
  try {
    view->addModel("assets/models/none.obj"_s, {});
  } catch (const Thrown& thrown) {
    error = thrown.value.toString().str();
  }
  EXPECT_EQ(error, "Model at assets/models/none.obj was not found.");

  // Cut off or changed anywhere, a file must not do more harm than that.
  const std::pair<away3d::loaders::parsers::ParserBase::Read, std::string> whole[] = {
      {make<away3d::loaders::parsers::AWDParser>()->reader(), models::awd(box, paper())},
      {make<away3d::loaders::parsers::MD2Parser>()->reader(), models::md2()},
      {make<away3d::loaders::parsers::OBJParser>()->reader(), models::obj(box, "a.mtl")},
      {make<away3d::loaders::parsers::DAEParser>()->reader(), models::dae(box)},
      {make<away3d::loaders::parsers::MD5MeshParser>()->reader(), models::md5mesh()}};
  std::string circle = models::dae(box);
  circle.replace(circle.find("#at\"/></vertices>"), 3, "#v");  // corners that name themselves
  EXPECT_THROW(whole[3].first({{"", circle}}), std::exception);

  // A few lines that name each other would fill any memory.
  std::string nodes = "<node id='n0'><translate sid='t'>0 0 0</translate></node>";
  // Each node holds the one before it twice, so n13 stands for 2^13 = 8192 copies of n0, all moved
  // by an animation whose last time is 9999. The reader has to give up instead of building it.
  for (int i = 1; i < 14; ++i) {
    const std::string before = "<instance_node url='#n" + std::to_string(i - 1) + "'/>";
    nodes += "<node id='n" + std::to_string(i) + "'>" + before + before + "</node>";
  }
  EXPECT_THROW(whole[3].first({{"", "<COLLADA><library_visual_scenes><visual_scene>" + nodes + R"(</visual_scene>
    </library_visual_scenes><library_animations><animation>
    <source id="a"><float_array>0 9999</float_array></source><source id="b"><float_array>1 2</float_array></source>
    <sampler id="s"><input semantic="INPUT" source="#a"/><input semantic="OUTPUT" source="#b"/></sampler>
    <channel source="#s" target="n0/t.X"/></animation></library_animations></COLLADA>)"}}),
               std::exception);
  std::string joints, hierarchy, frames, corners, weights;
  // 5000 joints in 5000 frames are 25 million poses, and 5000 corners with 10000 weights each are
  // 50 million entries, from less than a megabyte of text.
  for (int i = 0; i < 5000; ++i) {
    const std::string name = "j" + std::to_string(i);
    joints += name + " -1 ( 0 0 0 ) ( 0 0 0 )\n";
    hierarchy += name + " -1 0 0\n";
    frames += "frame 0 { }\n";
    corners += "vert 0 ( 0 0 ) 0 10000\n";
    weights += "weight 0 0 1 ( 0 0 0 )\nweight 0 0 1 ( 0 0 0 )\n";
  }
  const std::string skeleton = "MD5Version 10 joints {\n" + joints + "}\nmesh {\n";
  EXPECT_THROW(whole[4].first({{"", skeleton + "vert 0 ( 0 0 ) 0 0\n}\n"},
                               {"a.md5anim", "hierarchy {\n" + hierarchy + "}\n" + frames}}),
               std::exception);
  EXPECT_THROW(whole[4].first({{"", skeleton + corners + weights + "}\n"}}), std::exception);

  for (const auto& [read, file] : whole) {
    // A damaged file may be refused with an exception. If it is read, no index may point past the
    // vertices of its shape.
    const auto survives = [&](const std::string& damaged) {
      try {
        for (const auto& geometry : read({{"", damaged}}).geometries)
          for (const auto& shape : geometry.shapes)
            for (const uint32_t corner : shape.indices) ASSERT_LT(corner, shape.vertices.size());
      } catch (const std::exception&) {
      }
    };
    // About 60 places per file at most: with 6000 bytes the step is 101. Each place is tried
    // twice, with the file cut off there and with that one byte changed.
    for (size_t i = 0; i < file.size(); i += 1 + file.size() / 60) {
      survives(file.substr(0, i));
      std::string changed = file;
      changed[i] = static_cast<char>(i % 2 ? 0xff : 0x7f);
      survives(changed);
    }
  }
}

}  // namespace
}  // namespace flx3d

// Figures that an animation tool exported: many small pictures, moved together.
#include "jivo/Assets.h"
#include "jivo/Paper.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "lime/utils/Log.h"

namespace jivo::backend {
namespace {

using flixel::FlxG;

// A body of 20 x 30 that raises its hand for two frames and lowers it again. The hand, 12 x 8, lies on its side
// in the sheet.
const char* const kPictures = R"({"ATLAS": {"SPRITES": [
  {"SPRITE": {"x": 0, "y": 0, "w": 20, "h": 30}},
  {"SPRITE": {"name": "body", "x": 0, "y": 0, "w": 20, "h": 30, "rotated": false}},
  {"SPRITE": {"name": "hand", "x": 20, "y": 0, "w": 8, "h": 12, "rotated": true}}]}})";
// The layer of the hand stands before that of the body, yet the checks below expect the body
// first: a list of layers runs from front to back and is drawn from its end. Frames 2 and 3 of
// wave show tired at half opacity, starting with its frame 1, so frame 2 takes the turned hand and
// frame 3 comes round to the hand at 0,5.
const char* const kShort = R"({
  "AN": {"SN": "all", "TL": {"L": [{"FR": [{"I": 0, "DU": 4, "E": [
    {"SI": {"SN": "wave", "ST": "G", "FF": 0, "LP": "LP", "M3D": [1,0,0,0, 0,1,0,0, 0,0,1,0, 0,0,0,1]}}]}]}]}},
  "SD": {"S": [
    {"SN": "wave", "TL": {"L": [
      {"FR": [{"I": 0, "DU": 2, "E": [{"ASI": {"N": "hand", "M3D": [1,0,0,0, 0,1,0,0, 0,0,1,0, 20,0,0,1]}}]},
              {"I": 2, "DU": 2, "E": [{"SI": {"SN": "tired", "ST": "G", "FF": 1, "LP": "LP",
                "C": {"M": "CA", "AM": 0.5}, "M3D": [1,0,0,0, 0,1,0,0, 0,0,1,0, 20,10,0,1]}}]}]},
      {"FR": [{"I": 0, "DU": 4, "E": [{"ASI": {"N": "body", "M3D": [1,0,0,0, 0,1,0,0, 0,0,1,0, 0,0,0,1]}}]}]}]}},
    {"SN": "tired", "TL": {"L": [{"FR": [
      {"I": 0, "DU": 1, "E": [{"ASI": {"N": "hand", "M3D": [1,0,0,0, 0,1,0,0, 0,0,1,0, 0,5,0,1]}}]},
      {"I": 1, "DU": 1, "E": [{"ASI": {"N": "hand", "M3D": [0,1,0,0, -1,0,0,0, 0,0,1,0, 8,0,0,1]}}]}]}]}}]},
  "MD": {"FRT": 10}})";

// Gives each test a camera that reports what was drawn as text, and gathers what the library logs,
// so that pictures and complaints can both be compared as strings.
class FigureTest : public AssetsTest {
 protected:
  FigureTest() {
    start(make<flixel::FlxState>());
    paper->bgColor = 0;
    FlxG::cameras->reset(paper);
    lime::utils::Log::output = [this](int, const String& text) { log += text.str() + "\n"; };
  }
  // The function that was set above holds this object, so it has to go before the string that it
  // writes to.
  ~FigureTest() override { lime::utils::Log::output = nullptr; }

  // Writes the three files of a figure. The picture is 28 x 30, since the body takes 20 columns
  // and the hand, on its side, another 8. The list of pictures begins with a UTF-8 byte order
  // mark, which the loader has to pass over before it parses.
  void figure(const std::string& name, const std::string& animation) const {
    picture(name + "/spritemap1", 28, 30);
    write("images/" + name + "/spritemap1.json", std::string("\xEF\xBB\xBF") + kPictures);
    write("images/" + name + "/Animation.json", animation);
  }
  static Ref<JivoSprite> load(const std::string& text) {
    return utils::XMLUtil::createSpriteFromXML(Xml::parse(text)->firstElement());
  }
  std::string look(const Ref<JivoSprite>& sprite) { return paper->look(sprite); }

  Ref<Paper> paper = make<Paper>();
  std::string log;
};

// One figure goes through its drawing, a named animation, the one that follows it, an unknown name
// and a copy. At 10 frames a second, 0.25 seconds lead to frame 2. There the turned hand maps x,y
// to 8-y,x, so its 12 x 8 become 8 x 12, and with the sprite at 100,50 and the symbol at 20,10 it
// covers 120,60 to 128,72. In frame 3 it lies at 100+20, 50+10+5, which is 120,65.
TEST_F(FigureTest, MovesItsLimbs) {
  figure("waver", kShort);
  Ref<JivoSprite> sprite = load(
      "<sprite name='waver' type='none' x='100' y='50'><anim name='hi' anim='wave' fps='20' x='3' y='4'/>"
      "<anim name='hi-loop' anim='wave' indices='3,2' loop='true'/></sprite>");
  const std::string up = "body 100,50-120,80 | hand 120,50-132,58",
                    down = "body 100,50-120,80 | hand 120,60-128,72 at 0.5",
                    low = "body 100,50-120,80 | hand 120,65-132,73 at 0.5";
  EXPECT_EQ(look(sprite), up) << "the whole drawing plays until somebody asks for more";
  sprite->update(0.25);
  EXPECT_EQ(look(sprite), down);

  EXPECT_TRUE(sprite->hasAnimation("hi"));
  EXPECT_TRUE(sprite->hasAnimation("tired")) << "symbols are animations too";
  EXPECT_FALSE(sprite->hasAnimation("hello"));
  // The place of an animation is subtracted: 100-3 and 50-4 give 97,46.
  sprite->playAnim("hi", {}, "SING");
  EXPECT_EQ(look(sprite), "body 97,46-117,76 | hand 117,46-129,54") << "each has its own place";
  EXPECT_EQ(sprite->getAnimName(), "hi");
  EXPECT_FALSE(sprite->isAnimFinished());
  // Four frames at 20 a second last 0.2 seconds, and these updates come to 0.204. With hi over,
  // the animation of the same name with -loop takes its place, starts with frame 3, as its indices
  // say, and stands at 100,50 again because it has no place of its own.
  for (int i = 0; i < 4; ++i) sprite->update(0.051);
  EXPECT_EQ(sprite->getAnimName(), "hi-loop");
  EXPECT_EQ(look(sprite), low) << "of the symbol only frames 3 and 2";
  EXPECT_EQ(sprite->getAnim("hi-loop")->numFrames, 2);
  // An unknown name is logged and otherwise passed over. The question about hello above must leave
  // no line, as the log is compared whole at the end.
  sprite->playAnim("unheard of", true);

  Ref<JivoSprite> copy = JivoSprite::copyFrom(sprite);
  copy->playAnim("hi");
  EXPECT_EQ(look(copy), "body 97,46-117,76 | hand 117,46-129,54");
  // Updating a destroyed sprite must do no harm, and the copy needs the drawing and the sheet
  // after the first owner has gone.
  sprite->destroy();
  sprite->update(0.1);
  EXPECT_EQ(look(copy), "body 97,46-117,76 | hand 117,46-129,54") << "what they share lives on";
  EXPECT_EQ(log, "[flixel] No animation called \"unheard of\"\n");
}

// As scripts let go of one: something that only the collector finds still holds it.
TEST_F(FigureTest, GoesWithItsPictures) {
  figure("waver", kShort);
  // An array that contains itself never comes down to zero references, so letting go of it below
  // frees nothing until the collector runs.
  auto ring = Array<Value>::make();
  ring.push(ring);
  ring.push(load("<sprite name='waver'/>"));
  // This reference keeps the sheet readable after the collection but isn't counted as a use: the
  // count is 1 for the sprite alone.
  const Ref<flixel::graphics::FlxGraphic> sheet = FlxG::bitmap->get("assets/images/waver/spritemap1.png");
  ASSERT_TRUE(sheet);
  EXPECT_EQ(sheet->useCount, 1);
  ring = nullptr;
  Heap::collect();
  EXPECT_EQ(sheet->useCount, 0);
}

// The drawing is 32 wide and, moved by the offset of 5, covers 95 to 127. Flipping keeps that
// range and swaps what is inside: the body goes from 95-115 to 107-127. With the negative scale as
// well the pictures are unmirrored, but the offset now adds, so the range begins at 105.
TEST_F(FigureTest, IsMirroredWhereItStands) {
  figure("waver", kShort);
  Ref<JivoSprite> sprite = load("<sprite name='waver' x='100' y='50'/>");
  sprite->frameOffset->set(5, 0);
  EXPECT_EQ(look(sprite), "body 95,50-115,80 | hand 115,50-127,58");
  sprite->flipX = true;
  EXPECT_EQ(look(sprite), "body 107,50-127,80 mirrored | hand 95,50-107,58 mirrored");
  sprite->scale->x = -1;
  EXPECT_EQ(look(sprite), "body 105,50-125,80 | hand 125,50-137,58") << "mirrored twice, only the offset turns round";
}

// The same structure with its keys written out and matrices as objects, from which entries may be
// missing. Damage costs the part that it touches, with one line in the log at most, and the rest
// is still drawn.
TEST_F(FigureTest, ReadsLongNamesAndLivesWithDamage) {
  const std::string place = R"("Matrix3D": {"m00": 2, "m01": 0, "m10": 0, "m11": 2, "m30": 10, "m31": 20})";
  // Wraps the elements into a drawing with one layer of one frame, and puts the symbols into its
  // dictionary.
  auto drawing = [](const std::string& elements, const std::string& symbols = "") {
    return R"({"ANIMATION": {"SYMBOL_name": "all", "TIMELINE": {"LAYERS": [{"Frames": [{"index": 0, "duration": 1,
        "elements": [)" +
           elements + R"(]}]}]}}, "SYMBOL_DICTIONARY": {"Symbols": [)" + symbols + "]}}";
  };
  const std::string body = R"({"ATLAS_SPRITE_instance": {"name": "body", )" + place + "}}",
                    ring = R"({"SYMBOL_Instance": {"SYMBOL_name": "ring", )" + place + "}}";
  // In the third case ring contains itself. The inner one is left out with a complaint, and the
  // body beside it goes through the matrix twice: x becomes 2(2x+10)+10 = 4x+30 and y becomes
  // 4y+60, so 20 x 30 covers 30,60 to 110,180.
  struct {
    std::string animation, seen, complaint;
  } cases[] = {
      {drawing(body), "body 10,20-50,80", ""},
      {drawing(R"({"ATLAS_SPRITE_instance": {"name": "tail"}}, )" + body), "body 10,20-50,80",
       "lacks the picture tail"},
      {drawing(ring, R"({"SYMBOL_name": "ring", "TIMELINE": {"LAYERS": [{"Frames": [{"index": 0, "duration": 1,
                        "elements": [)" +
                         ring + ", " + body + "]}]}]}}"),
       "body 30,60-110,180", "lacks the symbol ring"},
      {drawing(body, R"({"SYMBOL_name": "ring", "TIMELINE": {"LAYERS": [{"Frames": 7}, null]}})"), "body 10,20-50,80",
       ""},
      {"{\"AN\": ", "", "can't be read"},
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    // A folder for each case, so that no case reads the files of another.
    const std::string name = "case" + std::to_string(i);
    figure(name, cases[i].animation);
    log.clear();
    Ref<JivoSprite> sprite = load("<sprite name='" + name + "'><anim name='a' anim='all'/></sprite>");
    sprite->playAnim("a");
    EXPECT_EQ(look(sprite), cases[i].seen);
    // The comparison is with a truth value, so it demands exactly one line where a complaint is
    // expected and none elsewhere. An empty complaint is found in any log, even an empty one.
    EXPECT_EQ(std::count(log.begin(), log.end(), '\n'), !cases[i].complaint.empty()) << log;
    EXPECT_NE(log.find(cases[i].complaint), log.npos) << log;
  }
}

}  // namespace
}  // namespace jivo::backend

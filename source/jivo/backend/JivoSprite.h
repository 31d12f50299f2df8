// The engine's animated sprite: props of a stage are such, characters and dialogue boxes derive from it.
//
// Each animation has an offset of its own. After an animation X comes "X-loop", if there is one. The
// animations in beatAnims are played in turn with the music.
//
// Of the camera's zoom the sprite follows the share zoomFactor, about the middle of the view.
#pragma once

#include "jivo/backend/FlxAnimate.h"
#include "jivo/backend/XMLAnimType.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"
#include "jivo/backend/system/interfaces/IOffsetCompatible.h"
#include "jivo/backend/utils/IXMLEvents.h"

namespace jivo::backend {

using flixel::FlxCamera;
using flixel::FlxSprite;
using flixel::math::FlxBasePoint;
using flixel::math::FlxMatrix;
using flixel::math::FlxRect;

class JivoSprite : public flixel::addons::effects::FlxSkewedSprite,
                   public system::interfaces::IBeatReceiver,
                   public system::interfaces::IOffsetCompatible,
                   public utils::IXMLEvents {
 public:
  using Self = JivoSprite;
  // A graphic is a path, or what loadGraphic takes.
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  Map<String, Value> extra = Map<String, Value>::make();  // free for whoever owns the sprite
  int spriteAnimType = XMLAnimType::NONE;
  Array<Record> beatAnims = Array<Record>::make();  // name and forced
  double zoomFactor = 1;
  double initialZoom = 1;  // the camera's zoom at which a factor leaves the place as it is
  bool debugMode = false;  // in an editor: animations end where they end
  Map<String, Record> animDatas = Map<String, Record>::make();  // as XMLUtil::extractAnimFromXML makes them
  PROPERTY(int, beatInterval) = 2;
  int beatOffset = 0;
  bool skipNegativeBeats = false;  // rests during the countdown
  Ref<FlxAnimate> animateAtlas;    // drawn in this sprite's place and with its looks
  String atlasPlayingAnim;
  String atlasPath;
  int countedBeat = 0;
  bool __skipZoomProcedure = false;
  Map<String, Ref<FlxBasePoint>> animOffsets = Map<String, Ref<FlxBasePoint>>::make();
  String lastAnimContext = "DANCE";  // why it plays what it plays
  static inline const Ref<FlxBasePoint> __oldScrollFactor = make<FlxBasePoint>();
  static inline const Ref<FlxBasePoint> __oldScale = make<FlxBasePoint>();

  // A picture, a sheet with its description, or the folder of a figure from an animation tool.
  virtual void loadSprite(const String& path, bool unique = false, const String& key = nullptr);
  static Ref<JivoSprite> copyFrom(const Ref<JivoSprite>& source);

  // Without "force" the animation's own data say whether one that runs begins anew.
  virtual void playAnim(const String& animName, Null<bool> force = {}, const String& context = nullptr,
                        bool reversed = false, int frame = 0);
  virtual Ref<flixel::animation::FlxAnimation> getAnim(const String& name);
  String getAnimName();  // null when none plays
  bool hasAnimation(const String& animName);
  Array<String> getNameList();
  void removeAnimation(const String& name);
  void stopAnimation();
  bool isAnimFinished();  // also when none plays
  bool isAnimAtEnd();
  bool isAnimReversed();
  void addOffset(const String& name, double x = 0, double y = 0) override;
  virtual void switchOffset(const String& anim1, const String& anim2);
  Ref<FlxBasePoint> getAnimOffset(const String& name);  // the stored one, where there is one

  void measureHit(int) override {}
  void beatHit(int curBeat) override;
  void stepHit(int) override {}
  void onPropertySet(const String& property, const Value& value) override;

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  virtual void copyAtlasValues();
  void doAdditionalMatrixStuff(FlxMatrix* matrix, FlxCamera* camera) override;
  Ref<FlxBasePoint> getScreenPosition(Ref<FlxBasePoint> result = nullptr, FlxCamera* camera = nullptr) override;
  Ref<FlxRect> getScreenBounds(Ref<FlxRect> newRect = nullptr, FlxCamera* camera = nullptr) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  HIDDEN Ref<flixel::animation::FlxAnimationController> player() const;  // of its animations; null once destroyed
  bool __shouldDoScaleProcedure() { return zoomFactor != 1; }
  // Round the measuring of the bounds: scales the sprite for it, and back.
  virtual void __doPreZoomScaleProcedure(FlxCamera* camera);
  virtual void __doPostZoomScaleProcedure();

  virtual int set_beatInterval(int value) { return beatInterval.value = std::max(value, 1); }

 private:
  // "X-loop" of the animation that ended last: asked for in every frame from then on.
  String ended_, follower_;
};

}  // namespace jivo::backend

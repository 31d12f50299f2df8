// The engine's animated sprite, used for the props of a stage. Characters and dialogue boxes derive from it.
//
// Each animation has its own offset. When an animation X ends, "X-loop" is played if it exists. The animations in
// beatAnims are played on the beat, one after another.
//
// zoomFactor is the share of the camera's zoom that applies to the sprite, from 0 (none) to 1 (all). The sprite is
// scaled about the centre of the view.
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
  // "simpleGraphic" is a path for loadSprite, or any other value that loadGraphic accepts.
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  Map<String, Value> extra = Map<String, Value>::make();  // custom values, for scripts
  int spriteAnimType = XMLAnimType::NONE;
  Array<Record> beatAnims = Array<Record>::make();  // played on beats, one after another; fields: "name", "forced"
  double zoomFactor = 1;
  double initialZoom = 1;  // camera zoom at which zoomFactor doesn't change the position
  bool debugMode = false;  // for editors: no dancing, and "NAME-loop" doesn't follow the animation NAME
  Map<String, Record> animDatas = Map<String, Record>::make();  // by animation name: see XMLUtil::extractAnimFromXML
  PROPERTY(int, beatInterval) = 2;
  int beatOffset = 0;
  bool skipNegativeBeats = false;  // no beatAnims during the countdown
  Ref<FlxAnimate> animateAtlas;    // if set, it is drawn instead of the frames, with the sprite's transform and colours
  String atlasPlayingAnim;
  String atlasPath;
  int countedBeat = 0;
  bool __skipZoomProcedure = false;
  Map<String, Ref<FlxBasePoint>> animOffsets = Map<String, Ref<FlxBasePoint>>::make();
  String lastAnimContext = "DANCE";  // context ("SING", "DANCE" …) of the current animation: see Character.h
  static inline const Ref<FlxBasePoint> __oldScrollFactor = make<FlxBasePoint>();
  static inline const Ref<FlxBasePoint> __oldScale = make<FlxBasePoint>();

  // Loads an image, a sprite sheet with its data file, or the folder of an atlas animation (with Animation.json).
  virtual void loadSprite(const String& path, bool unique = false, const String& key = nullptr);
  static Ref<JivoSprite> copyFrom(const Ref<JivoSprite>& source);

  // "force" restarts the animation if it is already playing. Null: the animation's default ("forced" in animDatas).
  virtual void playAnim(const String& animName, Null<bool> force = {}, const String& context = nullptr,
                        bool reversed = false, int frame = 0);
  virtual Ref<flixel::animation::FlxAnimation> getAnim(const String& name);
  String getAnimName();  // name of the current animation, even after its end; null if there is none
  bool hasAnimation(const String& animName);
  Array<String> getNameList();
  void removeAnimation(const String& name);
  void stopAnimation();
  bool isAnimFinished();  // also true if there is no animation
  bool isAnimAtEnd();
  bool isAnimReversed();
  void addOffset(const String& name, double x = 0, double y = 0) override;
  virtual void switchOffset(const String& anim1, const String& anim2);
  Ref<FlxBasePoint> getAnimOffset(const String& name);  // the stored point, not a copy; a new (0, 0) if there is none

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
  // The atlas's controller if animateAtlas is set, else the sprite's own; null once destroyed.
  HIDDEN Ref<flixel::animation::FlxAnimationController> animationController() const;
  bool __shouldDoScaleProcedure() { return zoomFactor != 1; }
  // Called before and after getScreenBounds() computes the bounds: the first function scales the sprite according to
  // zoomFactor, the second one restores the scale.
  virtual void __doPreZoomScaleProcedure(FlxCamera* camera);
  virtual void __doPostZoomScaleProcedure();

  virtual int set_beatInterval(int value) { return beatInterval.value = std::max(value, 1); }

 private:
  // Name of the animation that ended last, and this name with "-loop": cached, so that update() doesn't allocate a
  // string in every frame.
  String ended_, follower_;
};

}  // namespace jivo::backend

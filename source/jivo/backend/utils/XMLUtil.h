#pragma once

#include "jivo/backend/XMLAnimType.h"
#include "runtime/Xml.h"

namespace flixel {
class FlxSprite;
}
namespace jivo::backend {
class JivoSprite;
}

namespace jivo::backend::utils {

// Calls use(text) for an attribute that is there.
template <class Use>
void ifPresent(const Ref<Xml>& node, const String& name, Use use) {
  if (String text = node->get(name)) use(text);
}

// What data files in XML describe, made ready for use. What a file gets wrong is passed over.
class XMLUtil : public Object {
 public:
  // An attribute, or what it is without one that is a number.
  HIDDEN static double number(const Ref<Xml>& node, const String& name, double otherwise);

  // Gives a sprite the picture, looks and animations of a node. The kind is that of animations which don't
  // say theirs. Returns the sprite.
  static Ref<JivoSprite> loadSpriteFromXML(const Ref<JivoSprite>& sprite, const Ref<Xml>& node,
                                           const String& parentFolder = "", int defaultAnimType = XMLAnimType::BEAT);
  // The same for a new one, of that class.
  static Ref<JivoSprite> createSpriteFromXML(const Ref<Xml>& node, const String& parentFolder = "",
                                             int defaultAnimType = XMLAnimType::BEAT, const Ref<Class>& cl = nullptr,
                                             const Array<Value>& args = nullptr);
  // Sets the member that a node names ("scale.x") to its value, of its type. Returns an ErrorCode.
  static int applyXMLProperty(const Value& object, const Ref<Xml>& property);

  // An animation's data: name, anim (how its frames' names begin), fps, loop, animType, x, y, indices, and
  // forced where the file says it.
  static Record extractAnimFromXML(const Ref<Xml>& anim, int animType = XMLAnimType::NONE, bool loop = false);
  // The sprite keeps the record, so whoever changes it changes the animation's data. Both return an ErrorCode.
  static int addAnimToSprite(const Ref<flixel::FlxSprite>& sprite, const Record& animData);
  static int addXMLAnimation(const Ref<flixel::FlxSprite>& sprite, const Ref<Xml>& anim, bool loop = false);
  // Whether an animation that still runs begins anew, when the file doesn't say.
  static bool defaultForcedCheck(const Ref<JivoSprite>& sprite, const String& animName);

  // Without empty lines and the white space round the others.
  static String fixXMLText(const String& text);
  // The same for texts among elements: blanks that separate words from a neighbouring element stay.
  // Changes the node and returns it.
  static Ref<Xml> fixSpacingInNode(const Ref<Xml>& node);
  // The texts of a node, {text, format}, with the attributes of all "format" elements around each.
  static Array<Record> getTextFormats(const Ref<Xml>& node, const Record& currentFormat = {},
                                      const Array<Record>& segments = {});
};

}  // namespace jivo::backend::utils

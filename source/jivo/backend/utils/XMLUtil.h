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

// Calls use(text) if the node has the attribute.
template <class Use>
void ifPresent(const Ref<Xml>& node, const String& name, Use use) {
  if (String text = node->get(name)) use(text);
}

// Creates sprites, animations and formatted texts from XML data files. Invalid values are ignored.
class XMLUtil : public Object {
 public:
  // Returns an attribute as a number, or "otherwise" if it is missing or invalid.
  HIDDEN static double number(const Ref<Xml>& node, const String& name, double otherwise);

  // Applies the node's image, properties and animations to the sprite, and returns the sprite. "defaultAnimType" is for
  // animations without a type.
  static Ref<JivoSprite> loadSpriteFromXML(const Ref<JivoSprite>& sprite, const Ref<Xml>& node,
                                           const String& parentFolder = "", int defaultAnimType = XMLAnimType::BEAT);
  // Like loadSpriteFromXML, for a new sprite of class "cl" (null: JivoSprite).
  static Ref<JivoSprite> createSpriteFromXML(const Ref<Xml>& node, const String& parentFolder = "",
                                             int defaultAnimType = XMLAnimType::BEAT, const Ref<Class>& cl = nullptr,
                                             const Array<Value>& args = nullptr);
  // Sets a member of the object, such as "scale.x". The node contains its name, type and value. Returns an ErrorCode.
  static int applyXMLProperty(const Value& object, const Ref<Xml>& property);

  // Returns an animation's data: name, anim (prefix of its frames' names), fps, loop, animType, x, y, indices, and
  // "forced" if the file contains it.
  static Record extractAnimFromXML(const Ref<Xml>& anim, int animType = XMLAnimType::NONE, bool loop = false);
  // Add an animation to a sprite and return an ErrorCode. The sprite keeps "animData" itself, not a copy.
  static int addAnimToSprite(const Ref<flixel::FlxSprite>& sprite, const Record& animData);
  static int addXMLAnimation(const Ref<flixel::FlxSprite>& sprite, const Ref<Xml>& anim, bool loop = false);
  // Default for animation data without "forced": whether the animation restarts on the beat even if it is still
  // playing.
  static bool defaultForcedCheck(const Ref<JivoSprite>& sprite, const String& animName);

  // Removes empty lines, and white space at both ends of each line.
  static String fixXMLText(const String& text);
  // Trims the lines of the node's texts, but keeps spaces between a text and a neighbouring element. Changes the node
  // and returns it.
  static Ref<Xml> fixSpacingInNode(const Ref<Xml>& node);
  // Returns the node's texts as records {text, format}. The format contains the attributes of all "format" elements
  // that enclose the text.
  static Array<Record> getTextFormats(const Ref<Xml>& node, const Record& currentFormat = {},
                                      const Array<Record>& segments = {});
};

}  // namespace jivo::backend::utils

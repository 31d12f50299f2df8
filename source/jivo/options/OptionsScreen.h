// One screen of a tree menu: a column of options on a curve, which scrolls until the selected option is in the middle.
//
//   make<OptionsScreen>("Sound", "What you hear.", Array<Ref<type::OptionType>>{volume, offset});
//
// Keys or the mouse wheel move the selection. The left mouse button accepts and the right mouse button goes back,
// wherever the pointer is.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::options {

class OptionsTree;
namespace type {
class OptionType;
}

class OptionsScreen : public flixel::FlxTypedSpriteGroup {
 public:
  using Self = OptionsScreen;
  void construct(const String& name, const String& desc, const Array<Ref<type::OptionType>>& options = nullptr);

  static inline double optionHeight = 120;  // distance between two options, in pixels

  Ref<OptionsTree> parent;
  int curSelected = 0;
  int id = 0;  // index of this screen in the tree menu
  bool __firstFrame = true;
  String name;
  String desc;
  Function onClose = [](const Value&) {};  // called with this screen

  HIDDEN bool opensAgain = false;  // a category will show this object again: closing doesn't destroy it

  void update(double elapsed) override;
  void destroy() override;
  virtual void close();
  virtual void changeSelection(int change, bool force = false);
  virtual void updateMenuDesc(const String& text = nullptr);  // null: the description of the selected option

 protected:
  bool isOpen();  // false if an option has just closed or covered this screen

 private:
  Ref<type::OptionType> chosen();
  void arrange();
};

}  // namespace jivo::options

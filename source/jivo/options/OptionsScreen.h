// One screen of a tree menu: a column of options that glides until the chosen one is in the middle, bent like
// the rim of a wheel.
//
//   make<OptionsScreen>("Sound", "What you hear.", Array<Ref<type::OptionType>>{volume, offset});
//
// One moves by keys or the wheel. The mouse buttons accept and go back wherever the pointer is.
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

  static inline double optionHeight = 120;  // from one option to the next

  Ref<OptionsTree> parent;
  int curSelected = 0;
  int id = 0;  // the place in the tree
  bool __firstFrame = true;
  String name;
  String desc;
  Function onClose = [](const Value&) {};  // called with this screen

  HIDDEN bool opensAgain = false;  // it belongs to somebody who will show it once more: closing doesn't destroy it

  void update(double elapsed) override;
  void destroy() override;
  virtual void close();
  virtual void changeSelection(int change, bool force = false);
  virtual void updateMenuDesc(const String& text = nullptr);  // null: that of the chosen option

 protected:
  bool isOpen();  // and not closed or covered by what an option just did

 private:
  Ref<type::OptionType> chosen();
  void arrange();
};

}  // namespace jivo::options

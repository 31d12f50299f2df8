// Auto-completion: a list of the names that match the text being typed.
#pragma once

#include "openfl/display/Sprite.h"

namespace openfl::text {
class TextField;
}
namespace flixel::system::debug::console {
class Interp;
}

namespace flixel::system::debug::completion {

class CompletionListEntry : public openfl::display::Sprite {
 public:
  using Self = CompletionListEntry;
  static constexpr int WIDTH = 150, HEIGHT = 20;
  void construct();
  PROPERTY(bool, selected) = false;
  virtual void setItem(const String& item);
  virtual bool set_selected(bool value);

 private:
  Ref<openfl::text::TextField> label_;
};

class CompletionListScrollBar : public openfl::display::Sprite {
 public:
  using Self = CompletionListScrollBar;
  void construct(double x = 0, double y = 0, double width = 5, double height = 100);
  virtual void updateHandle(int first, int shown, int all);  // hides the scroll bar if all items fit

 private:
  double width_ = 0, height_ = 0;
};

class CompletionList : public openfl::display::Sprite {
 public:
  using Self = CompletionList;
  void construct(int capacity = 8);

  Function completed;                           // called with the chosen name
  Function selectionChanged;                    // called with the selected name
  PROPERTY(String, filter);                     // prefix of the names, case-insensitive
  Array<String> items = Array<String>::make();  // the names that match the filter
  virtual void show(double x, const Array<String>& items);
  virtual void close() { visible = false; }
  virtual void selectNextItem() { select(selected_ + 1); }
  virtual void selectPreviousItem() { select(selected_ - 1); }
  virtual void choose();
  virtual String set_filter(const String& value);

 private:
  void select(int index);
  Array<String> all_;
  std::vector<Ref<CompletionListEntry>> entries_;
  Ref<CompletionListScrollBar> scrollBar_;
  int selected_ = 0, first_ = 0;
};

class CompletionHandler : public Object {
 public:
  using Self = CompletionHandler;
  void construct(const Ref<CompletionList>& completionList, const Ref<openfl::text::TextField>& input,
                 const Ref<console::Interp>& interp = nullptr);
  virtual void onTextChange();
  virtual void onCompleted(const String& item);
  Array<String> getCompletions(const String& path);  // members of the object "path"; if "path" is empty, all variables

 private:
  Ref<CompletionList> list_;
  Ref<openfl::text::TextField> input_;
  Ref<console::Interp> interp_;
};

}  // namespace flixel::system::debug::completion

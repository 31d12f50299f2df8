// Where one chooses the song and the difficulty to edit, or makes new ones.
#pragma once

#include "jivo/editors/EditorTreeMenu.h"
#include "jivo/editors/charter/SongCreationRecord.h"

namespace jivo::menus {
class FreeplaySonglist;
}
namespace jivo::options::type {
class OptionType;
}

namespace jivo::editors::charter {

class CharterSelection : public EditorTreeMenu {
 public:
  using Self = CharterSelection;

  Ref<menus::FreeplaySonglist> freeplayList;
  backend::chart::ChartMetaData curSong;  // whose difficulties were opened last

  void update(double elapsed) override;
  void create() override;
  void createPost() override;
  void onMenuChange() override;
  // What the wizards made. They refuse what exists already or can't be written.
  virtual void saveSong(const SongCreationRecord& creation);
  virtual void saveChart(const String& name, const backend::chart::ChartData& data);

 private:
  Ref<options::type::OptionType> songOption(const backend::chart::ChartMetaData& song);
  Ref<options::type::OptionType> difficultyOption(const String& name);
  void openSong(const backend::chart::ChartMetaData& song);
  void refuse(const String& title, const String& message);
};

}  // namespace jivo::editors::charter

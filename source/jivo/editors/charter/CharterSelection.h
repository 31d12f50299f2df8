// Menu in which the player chooses the song and difficulty to edit, or creates a new song or difficulty. Not related to
// the selection of notes on the grid, which is in CharterMarkers.cpp.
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
  backend::chart::ChartMetaData curSong;  // the song whose difficulties were listed last

  void update(double elapsed) override;
  void create() override;
  void createPost() override;
  void onMenuChange() override;
  // The creation dialogs call these two functions to save. If the song or chart already exists or can't be written, the
  // functions show an error.
  virtual void saveSong(const SongCreationRecord& creation);
  virtual void saveChart(const String& name, const backend::chart::ChartData& data);

 private:
  Ref<options::type::OptionType> songOption(const backend::chart::ChartMetaData& song);
  Ref<options::type::OptionType> difficultyOption(const String& name);
  void openSong(const backend::chart::ChartMetaData& song);
  void showError(const String& title, const String& message);
};

}  // namespace jivo::editors::charter

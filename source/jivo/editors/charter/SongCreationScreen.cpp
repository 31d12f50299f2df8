/*
 * Runs a two-page wizard window and hands the result to the onSave callback as one record.
 * construct() makes the two page groups; create() fills them, adds the buttons and stores
 * saveSongInfo() as the save function. next() and back() only change curPage: update() compares it
 * with shownPage_ and lays the window out again when they differ. The sound fields on the first
 * page decide through hasSounds() whether the user can go on, and saveSongInfo() asks hasSounds()
 * again before it builds the record.
 */
#include "jivo/editors/charter/SongCreationScreen.h"

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/util/Alive.h"
#include "jivo/editors/charter/MetaFields.h"
#include "jivo/editors/charter/SongCreationRecord.h"
#include "jivo/editors/ui/UIAudioPlayer.h"
#include "jivo/editors/ui/UIFileExplorer.h"

namespace jivo::editors::charter {

using backend::chart::ChartMetaData;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;
using namespace ui;

// Used when the field is made and again when askForVoices() puts the required mark back.
static const char* const kVoices = "Vocal Audio File $* Required$";

void SongCreationScreen::construct(const Function& onSave) {
  songDataGroup = make<flixel::group::FlxTypedGroup>();
  menuDataGroup = make<flixel::group::FlxTypedGroup>();
  UISubstateWindow::construct();
  this->onSave = onSave;
}

void SongCreationScreen::create() {
  winTitle = "Creating New Song";
  winWidth = 756, winHeight = 520;
  UISubstateWindow::create();

  const ChartMetaData blank = Record{{"name", "Song Name"},     {"displayName", "Display Name"}, {"icon", "Icon"},
                                     {"parsedColor", 0xffffff}, {"opponentModeAllowed", true},   {"coopAllowed", true}};
  const Ref<flixel::group::FlxTypedGroup> song = songDataGroup, menus = menuDataGroup;
  addSongFields(this, song, blank, dialog::addHeading(song, "Song Info") + 36);
  // Must come after addSongFields(): it reads songNameTextBox for its position and
  // needsVoicesCheckbox for its callback.
  addSoundFields();
  addMenuFields(this, menus, blank, dialog::addHeading(menus, "Menus Data (Freeplay/Story)") + 36);

  auto button = [&](const char* text, void (SongCreationScreen::*action)()) {
    auto made = make<UIButton>(0, 0, text, Function(this, action), 125);
    add(made);
    return made;
  };
  saveButton = button("Save & Close", &SongCreationScreen::next);
  backButton = button("< Back", &SongCreationScreen::back);
  closeButton = button("Cancel", &SongCreationScreen::close);
  closeButton->color = 0xffff0000;
  // pages and pageSizes share their indices, so both are filled in the same pass.
  for (auto [page, height] : {std::pair(songDataGroup, 340), std::pair(menuDataGroup, 400)}) {
    add(page);
    pages.push(page);
    pageSizes.push(FlxPoint::get(winWidth, height));
  }
  // update() lays out only after a page change, and shownPage_ starts equal to curPage, so the
  // first page needs these calls here.
  refreshPages();
  updatePagesTexts();
  save = Function(this, &SongCreationScreen::saveSongInfo);
}

void SongCreationScreen::addSoundFields() {
  const double y = songNameTextBox->y + 68;
  auto field = [&](double x, const char* label) {
    auto made = make<UIFileExplorer>(x, y, 320, 58, "ogg");
    UIFileExplorer* owner = made.get();
    made->onFile = whileAlive(owner, [this, owner](const Ref<Bytes>& file) {
      const auto player = make<UIAudioPlayer>(owner->x + 8, owner->y + 8, file);
      owner->members.push(owner->uiElement = player);
      // A sound without a length counts as unplayable. The field gives the file up before the
      // message appears.
      if (player->sound->length > 0) return;
      owner->removeFile();
      dialog::showMessage(this, "Creating Song: Error!", "This file can't be played. Songs are Ogg Vorbis files.");
    });
    // Each call overwrites voicesLabel_, so the voices field must be made last. Otherwise
    // askForVoices() would change the caption of the instrumental field.
    voicesLabel_ = dialog::caption(made, label);
    songDataGroup->add(made);
    return made;
  };
  instExplorer = field(20, "Inst Audio File $* Required$");
  voicesExplorer = field(366, kVoices);
  needsVoicesCheckbox->onChecked = Function(this, &SongCreationScreen::askForVoices);
}

// Also removes a file chosen earlier, because saveSongInfo() passes on voicesExplorer->file
// without looking at the checkbox.
void SongCreationScreen::askForVoices(bool needed) {
  if (!needed) voicesExplorer->removeFile();
  voicesExplorer->selectable = voicesExplorer->uploadButton->selectable = needed;
  dialog::setCaption(voicesLabel_, needed ? kVoices : "Vocal Audio File");
}

void SongCreationScreen::updateIcon(const String& icon) {
  dialog::showIcon(menuDataGroup, iconSprite, iconTextBox, icon);
}

void SongCreationScreen::update(double elapsed) {
  // Must run before the widgets update, because their update positions the labels. Otherwise the labels of a new page
  // would be in the wrong place for one frame.
  if (std::exchange(shownPage_, curPage) != curPage) {
    refreshPages();
    updatePagesTexts();
  }
  // Checked in each update, so the button follows the chosen files and the checkbox without
  // callbacks of its own. Only the first page depends on the sounds.
  saveButton->selectable = curPage > 0 || hasSounds();
  UISubstateWindow::update(elapsed);
}

void SongCreationScreen::refreshPages() {
  // Flixel neither updates nor draws an object whose "exists" is false, so the fields of the other
  // page get no input.
  for (int i = 0; i < pages.length(); ++i) pages[i]->exists = pages[i]->visible = i == curPage;
}

void SongCreationScreen::updatePagesTexts() {
  windowSpr->bWidth = static_cast<int>(pageSizes[curPage]->x);
  windowSpr->bHeight = static_cast<int>(pageSizes[curPage]->y);
  titleSpr->text =
      "Creating New Song ("_s + Value(curPage + 1).toString() + "/"_s + Value(pages.length()).toString() + ")"_s;
  saveButton->field->text = curPage == pages.length() - 1 ? "Save & Close" : "Next >";
  backButton->visible = backButton->exists = curPage > 0;
  // Places the buttons from right to left and skips a missing one, so "exists" of backButton must
  // be set before. With a width of 756 and buttons of 125, the x positions are 611, 466 and 321;
  // on the first page, closeButton moves up to 466.
  double x = windowSpr->bWidth;
  for (const Ref<UIButton>& button : {saveButton, backButton, closeButton})
    if (button->exists) button->setPosition(x -= 20 + button->bWidth, windowSpr->bHeight - 48);
}

void SongCreationScreen::next() {
  if (curPage == pages.length() - 1)
    saveAndClose();
  else
    ++curPage;
}

// The button exists only while curPage is above 0, so the index doesn't become negative.
void SongCreationScreen::back() { --curPage; }

bool SongCreationScreen::hasSounds() {
  return instExplorer->file && (!needsVoicesCheckbox->checked || voicesExplorer->file);
}

void SongCreationScreen::saveSongInfo() {
  if (!hasSounds())  // without sound files the button is disabled, but closing the game also calls this function
    return dialog::refuse(this, "Creating Song: Error!", "It needs its audio files.");
  auto meta = Record::make();
  readSongFields(this, meta);
  if (!onSave) return;
  // voicesBytes may be null here if the song needs no voices; SongFiles::createSong() then writes
  // no voices file.
  onSave(SongCreationRecord(
      Record{{"meta", meta}, {"instBytes", instExplorer->file}, {"voicesBytes", voicesExplorer->file}}));
}

}  // namespace jivo::editors::charter

// The chart editor: strum lines side by side, time running down, the playhead in the middle of the screen.
//
// The chart is taken from PlayState::SONG. While the editor is open, notes and events are objects on the grid;
// buildChart writes them back into the chart before the chart is saved or played. What must survive a playtest is
// static: the playtest closes this screen and plays a copy of the chart; afterwards a new editor opens with the same
// chart, view and undo list.
//
// Its .cpp files: CharterScreen (creation and update), CharterPointer (the mouse on the grid), CharterMarkers (the
// selection; adding and deleting notes and events), CharterClipboard, CharterUndo, CharterLoad (converts the chart to
// the grid and back), CharterLines (strum lines), CharterNotes (types, lengths, snaps), CharterView (zoom, separators),
// CharterPlayback, CharterFiles (the File menu and automatic saves), CharterPlaytest. ChartFiles.cpp is another class,
// which prepares and writes the files.
#pragma once

#include <unordered_map>
#include <vector>

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/charter/CharterChange.h"
#include "jivo/editors/charter/CharterCopyboardObject.h"
#include "jivo/editors/charter/CharterEventGroup.h"
#include "jivo/editors/charter/CharterGridActionType.h"
#include "jivo/editors/charter/CharterNoteGroup.h"
#include "jivo/editors/charter/CharterStrumLineGroup.h"
#include "jivo/editors/charter/Selection.h"
#include "jivo/editors/charter/TempoMap.h"
#include "jivo/editors/ui/UIState.h"

namespace jivo::backend {
class JivoSprite;
}
namespace jivo::editors {
class SaveSubstate;
struct Refusal;
}  // namespace jivo::editors
namespace jivo::editors::ui {
class UIScrollBar;
class UISlider;
class UITopMenu;
class UITopMenuButton;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class CharterAutoSaveUI;
class CharterBackdropDummy;
class CharterBackdropGroup;
class CharterDeleteAnim;
class CharterEventAdd;
class CharterNoteHoverer;
class CharterQuantButton;
class CharterStrumlineButton;
class CharterWaveformHandler;
class EventBackdrop;
enum class OwnEvents;

using backend::chart::ChartData;
using backend::chart::ChartNote;
using backend::chart::ChartStrumLine;
using ui::UIContextMenuOption;

class Charter : public ui::UIState {
 public:
  using Self = Charter;
  // If "song" is null, the last song is opened again. If "reload" is false, the song's files aren't read again: the
  // new editor continues with the unsaved changes of the previous one.
  void construct(const String& song = nullptr, const String& diff = nullptr, bool reload = true);

  static inline String __song;
  static inline String __diff;
  static inline bool __reload = false;
  STATIC_READER(Ref<Charter>, instance);  // the open chart editor, or null
  static Ref<Charter> get_instance();
  static inline double autoSaveTimer = 0;  // seconds until the next automatic save
  static inline Selected selection;
  static inline Record playtestInfo;  // position, zoom, snap etc. when the editor was closed
  static inline Ref<UndoList> undos;  // contains CharterChange objects
  static inline Array<Ref<CharterCopyboardObject>> clipboard = Array<Ref<CharterCopyboardObject>>::make();
  static inline Ref<CharterWaveformHandler> waveformHandler;
  static inline double startTime = 0;  // song position when the last playtest was started, in milliseconds
  static inline bool startHere = false;

  PROPERTY_READER(ChartData, chart);
  Ref<backend::JivoSprite> charterBG;
  Ref<flixel::FlxTypedGroup> uiGroup = make<flixel::FlxTypedGroup>();
  Array<UIContextMenuOption> topMenu;
  int playbackIndex = 7;  // index of the Playback menu in topMenu
  int snapIndex = 6;      // index of the Snap menu in topMenu
  int noteIndex = 5;      // index of the Note menu in topMenu
  Ref<ui::UIScrollBar> scrollBar;
  Ref<ui::UIText> songPosInfo;
  Array<Ref<CharterQuantButton>> quantButtons = Array<Ref<CharterQuantButton>>::make();
  Ref<ui::UISlider> playBackSlider;
  Ref<ui::UITopMenu> topMenuSpr;
  Ref<CharterBackdropGroup> gridBackdrops;
  Ref<EventBackdrop> eventsBackdrop;
  Ref<CharterEventAdd> addEventSpr;
  Ref<CharterBackdropDummy> gridBackdropDummy;
  Ref<CharterNoteHoverer> noteHoverer;
  Ref<CharterDeleteAnim> noteDeleteAnims;
  Ref<ui::UISprite> strumlineInfoBG;
  Ref<CharterStrumlineButton> strumlineAddButton;
  Ref<CharterStrumlineButton> strumlineLockButton;
  Ref<flixel::sound::FlxSound> hitsound;
  Ref<flixel::sound::FlxSound> metronome;
  Ref<flixel::sound::FlxSound> vocals;
  int quant = 16;  // grid snap: number of snap positions in 16 steps
  Array<int> quants{4, 8, 12, 16, 20, 24, 32, 48, 64, 192};
  int noteType = 0;  // of new notes. 0: default note; n: noteTypes[n - 1]
  Array<String> noteTypes = Array<String>::make();
  Ref<ui::UIText> noteTypeText;
  Ref<CharterStrumLineGroup> strumLines = make<CharterStrumLineGroup>();
  Ref<CharterNoteGroup> notesGroup = make<CharterNoteGroup>();
  Ref<CharterEventGroup> eventsGroup = make<CharterEventGroup>();
  Ref<flixel::FlxCamera> charterCamera;
  Ref<flixel::FlxCamera> uiCamera;
  Ref<ui::UISliceSprite> selectionBox;
  Ref<CharterAutoSaveUI> autoSaveNotif;
  double __endStep = 0;
  HIDDEN TempoMap tempo;  // converts between steps and milliseconds on the grid
  int gridActionType = CharterGridActionType::NONE;
  Ref<flixel::FlxBasePoint> dragStartPos;
  Ref<flixel::FlxBasePoint> mousePos;  // on the grid
  bool selectionDragging = false;
  String __autoSaveLocation;
  Selected deletedNotes = Selected::make();
  double __crochet = 0;
  bool __firstFrame = true;
  PROPERTY(double, zoom) = 0;  // exponent: 1 is twice the size, -1 half the size
  PROPERTY(double, __camZoom) = 1;

  // CharterScreen.cpp
  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  HIDDEN void createPost() override;
  void beatHit(int curBeat) override;
  virtual ChartData get_chart();
  HIDDEN static ChartData currentChart();  // the editor's chart, or PlayState::SONG on other screens
  virtual void updateDisplaySprites();
  bool hitsoundsEnabled(int id);
  bool isSoundLoaded(const Ref<flixel::sound::FlxSound>& sound);

  // CharterLoad.cpp
  virtual void loadSong();
  virtual void refreshBPMSensitive();
  virtual void updateWaveforms();
  virtual void buildChart();
  virtual void buildEvents();
  virtual void updateBPMEvents();
  Record buildNote(const Ref<CharterNote>& note);
  virtual void __resetStatics();
  virtual void __clearStatics();

  // CharterPointer.cpp
  virtual void updateNoteLogic(double elapsed);
  virtual double quantStep(double step);
  virtual double quantStepRounded(double step, double ratio = 0.5);
  virtual int ratioRound(double value, double ratio);
  virtual Ref<CharterEvent> getHoveredEvent(double y);
  // How far the dragged notes and events would move if they were dropped now. "rows" is the vertical distance in steps;
  // if it is 0, the steps don't change.
  struct DragDistance {
    double rows;
    int lanes;
  };
  HIDDEN DragDistance dragDistance();
  HIDDEN double droppedStep(double step, double rows);

  // CharterMarkers.cpp
  virtual void updateSelectionLogic();
  virtual Ref<ui::UISprite> deleteSingleSelection(const Ref<ui::UISprite>& selected, bool addToUndo = true);
  virtual Selected createSelection(const Selected& selection, bool addToUndo = true);
  virtual Selected deleteSelection(const Selected& selection, bool addToUndo = true);
  virtual void _edit_delete(const Value& option = {});
  virtual void _note_selectall(const Value& option = {});
  virtual void _note_selectmeasure(const Value& option = {});
  static void removeStrumlineFromSelection(int strumLineID);
  Selected __fixSelection(const Selected& selection);

  // CharterClipboard.cpp
  virtual void _edit_copy(const Value& option = {});
  virtual void _edit_paste(const Value& option = {});
  virtual void _edit_cut(const Value& option = {});

  // CharterUndo.cpp
  virtual void _edit_undo(const Value& option = {});
  virtual void _edit_redo(const Value& option = {});
  virtual Ref<ui::UISprite> __relinkSingleSelection(const Ref<ui::UISprite>& selected);
  virtual Selected __relinkSelection(const Selected& selection);
  void __relinkUndos();

  // CharterLines.cpp
  virtual void createStrumline(int strumLineID, const ChartStrumLine& strumLine, bool addToUndo = true,
                               bool createNotes = true);
  virtual void deleteStrumline(int strumLineID, bool addToUndo = true);
  virtual int getStrumlineID(const ChartStrumLine& strumLine);
  virtual void createStrumWithUI();
  void deleteStrumlineFromData(const ChartStrumLine& strumLine);
  void editStrumline(const ChartStrumLine& strumLine);

  // CharterNotes.cpp
  virtual void changeNoteSustain(double change);
  virtual Array<UIContextMenuOption> buildNoteTypesUI();
  virtual Array<UIContextMenuOption> buildSnapsUI();
  virtual void editNoteTypesList(const Value& option = {});
  // numbers: the new number of each type, by its old number.
  HIDDEN void setNoteTypes(const Array<String>& names, const std::unordered_map<int, int>& numbers);
  void changeNoteType(Null<int> newType = {}, bool applyToSelection = true);
  void _note_addsustain(const Value& option = {});
  void _note_subtractsustain(const Value& option = {});
  void _snap_increasesnap(const Value& option = {});
  void _snap_decreasesnap(const Value& option = {});
  void _snap_resetsnap(const Value& option = {});
  void changequant(int change);
  void setquant(int value);

  // CharterView.cpp
  virtual double set_zoom(double value);
  virtual double set___camZoom(double value);
  virtual void _view_zoomin(const Value& option = {});
  virtual void _view_zoomout(const Value& option = {});
  virtual void _view_zoomreset(const Value& option = {});
  virtual void _view_showeventSecSeparator(const UIContextMenuOption& option);
  virtual void _view_showeventBeatSeparator(const UIContextMenuOption& option);
  virtual void _view_switchWaveformDetail(const UIContextMenuOption& option);

  // CharterPlayback.cpp
  virtual void _playback_play(const Value& option = {});
  virtual void _playback_speed_raise(const Value& option = {});
  virtual void _playback_speed_reset(const Value& option = {});
  virtual void _playback_speed_lower(const Value& option = {});
  virtual void _playback_metronome(const UIContextMenuOption& option);
  virtual void _song_muteinst(const UIContextMenuOption& option);
  virtual void _song_mutevoices(const UIContextMenuOption& option);
  virtual void _playback_back(const Value& option = {});
  virtual void _playback_forward(const Value& option = {});
  virtual void _song_start(const Value& option = {});
  virtual void _song_end(const Value& option = {});

  // CharterFiles.cpp
  virtual void updateAutoSaving(double elapsed);
  virtual void _file_exit(const Value& option = {});
  virtual void _file_save(const Value& option = {});
  virtual void _file_saveas(const Value& option = {});
  virtual void _file_save_no_events(const Value& option = {});
  virtual void _file_saveas_no_events(const Value& option = {});
  virtual void _file_meta_save(const Value& option = {});
  virtual void _file_meta_saveas(const Value& option = {});
  virtual void _file_saveas_jvolegacy(const Value& option = {});
  virtual void _file_saveas_halvern(const Value& option = {});
  virtual void _file_events_save(const Value& option = {});
  virtual void _file_events_saveas(const Value& option = {});
  virtual void saveTo(const String& path, bool separateEvents = false);  // separateEvents: omits the chart's own events
  static bool isUnsaved();
  // Saves the chart during a playtest, when no editor is open.
  static void savePlaytest();
  HIDDEN static Ref<Charter> makeResumedEditor();  // returns a new editor for the same chart, with its unsaved changes

  // CharterPlaytest.cpp
  virtual void _chart_enablescripts(const UIContextMenuOption& option);
  virtual void chart_edit_data(const Value& option = {});
  virtual void chart_edit_metadata(const Value& option = {});
  // Starts a playtest, at the playhead if "here" is true. "time" is ignored, and may be left out: (opponentMode, here).
  virtual void playtestChart(const Value& time = 0, bool opponentMode = false, bool here = false);
  virtual void __updatePlaytestInfo();
  virtual void __applyPlaytestInfo();
  void _chart_playtest(const Value& option = {});
  void _chart_playtest_here(const Value& option = {});
  void _chart_playtest_opponent(const Value& option = {});
  void _chart_playtest_opponent_here(const Value& option = {});

 private:
  double songLength() const;
  bool isPlaying() const;
  void seek(double time);  // makes Conductor::songPosition return this time
  void restoreTimeSignature();
  void setClock();
  void place(const Ref<CharterNote>& marker, const ChartNote& note, const Ref<CharterStrumline>& line);

  void buildMenu();
  void buildBar();
  void buildLines();
  void layOutMenuBar();
  void followWheel();
  double chartTempo() const;
  void showPosition();
  ui::UITopMenuButton* menuButton(int index) const;
  void setMenu(int index, const Array<UIContextMenuOption>& options);

  Ref<ui::UISprite> hoveredMarker();
  bool isOnGrid();
  bool isAimedAt(const Ref<ui::UISprite>& marker, bool hovered);
  double scrolledSincePress();
  void cancelGesture();
  void beginGesture();
  void addNote();
  void drawBox();
  void dragNotes();
  void dropNotes();
  Selected coveredBy(const Array<Record>& drags);
  void dragSustains();
  void dropSustains();
  void deleteUnderMouse();
  void endDeleting();
  void fade(const Ref<CharterNote>& note);
  void updateAddEventButton();
  static Selected without(const Selected& from, const Selected& others);

  using Changes = Array<Ref<CharterChange>>;
  Changes mergeEvents(const Selected& markers);

  // Whether a command may change the chart now: nothing is being dragged, and no dialog is open. A menu may be open,
  // also in the frame in which one of its rows is clicked. Delete and Cut don't check this: they may delete what is
  // being dragged.
  bool mayEdit() const;
  void record(const Changes& changes);
  Ref<CharterChange> carryOut(const Ref<CharterChange>& change);
  void replay(const Ref<CharterChange>& change, bool undone);
  // Undoes or redoes a CEditEvent, but not its effect on the tempo: the caller updates the tempo after all changes.
  void replayEvent(const Ref<CharterChange>& change, bool undone);
  void replayDrag(const Array<Record>& drags, bool undone);

  using Command = void (Charter::*)(const Value&);  // a method that a menu entry calls
  void resolveRefusal(const Refusal& refusal, Command retry);
  static Refusal saveUnasked();
  Ref<SaveSubstate> saveAs(const String& text, const String& file, const std::vector<String>& own = {},
                           Command save = nullptr);
  void saveChartAs(OwnEvents own);
  void nameDifficulty(const String& path);
  void exportAs(Record (*encode)(const ChartData&));
  void saveAll();
  void autoSave();
  void finishEdits();
  void detachPlayedChart();
  static String rescue();
  static String writeAutosave(String& name);
  struct Snapshot {
    Ref<UndoList> undos;
    int change;
    Record meta;
    int writes;
    friend bool operator==(const Snapshot&, const Snapshot&) = default;
  };
  static Snapshot snapshot();
  static inline Snapshot autosaved_{};  // the state that was last saved to "autosaves/"

  void zoomTo(double value);
  void skip(double beats);
  static void toggleSetting(bool& setting, UIContextMenuOption option);  // also updates the icon of its menu entry
  UIContextMenuOption muteVoices_;

  // What was deleted together with a strum line, to restore it on undo.
  struct RemovedLine {
    Ref<CharterChange> change;  // undo step that deleted the strum line
    Selected notes;
    Array<Record> events;  // fields: "event" (the chart event), "params" (its parameters before the deletion)
    // The next three fields: settings of the strum line in the editor.
    int waveform = -1;
    bool hitsounds = true;
    bool muted = false;
  };
  void removeLine(const Ref<CharterChange>& change);
  void restoreLine(const Ref<CharterChange>& change);
  void linesChanged();
  static inline std::vector<RemovedLine> removedLines_;
  RemovedLine lastRemovedLine_;  // data of the strum line that was deleted last

  // Complete records of the copied notes, by index in the clipboard, because the clipboard's entries contain only five
  // of a note's fields. Scripts may replace "clipboard": the records are valid only while it is the array in copiedTo_.
  static inline Array<Record> copiedNotes_;
  static inline Array<String> copiedTypes_;                    // noteTypes when the notes were copied
  static inline Array<Ref<CharterCopyboardObject>> copiedTo_;  // the clipboard that Copy created

  // The editor's notes and events during a playtest. The next editor reuses these objects: undo steps refer to them.
  static inline Array<Ref<flixel::FlxBasic>> playtestMarkers_;
  Function afterTransition_;         // continues saving after the return from a playtest
  bool pressing_ = false;            // the left mouse button went down in the previous frame
  bool pressedOnGrid_ = false;       // the last press was on the grid
  Ref<ui::UISprite> pressedMarker_;  // the marker under the last press
  double pressedScroll_ = 0;
  bool typing_ = false;
};

}  // namespace jivo::editors::charter

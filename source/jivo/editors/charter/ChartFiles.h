// Prepares and writes the files of the chart that is open in the editor. CharterFiles.cpp contains the File menu and
// the automatic saves, which call this class.
//
// Chart::parse merges the chart from several files of the folder songs/SONG/:
//
//   charts/DIFFICULTY.json  strum lines with their notes, "own" events of this difficulty; may override metadata
//   events.json             "shared" events of all difficulties
//   meta.json               metadata of the song; if there is a meta-DIFFICULTY.json, that difficulty uses it instead
//
// Each value goes back to the file that it was read from. saveChart writes notes and events. It writes metadata only if
// the chart's own file contains them, the tempo has changed or meta.json is missing. saveMeta writes the metadata in
// every case.
//
// Saving has three steps: prepare the texts of all files that change together (chartWork), check that each file may be
// written, write the files (both in KnownFiles::save). Afterwards "saved_", which describes what the files contain, is
// replaced as a whole.
//
// Saving is refused if the game would never read the file, for example because an add-on's file hides it.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/KnownFiles.h"

namespace jivo::editors::charter {

// Where saving puts the events of this difficulty: into the chart's file, into no file, or into events.json, where they
// become shared events.
enum class OwnEvents { KEPT, LEFT_OUT, SHARED };

class ChartFiles {
 public:
  // Must be called after PlayState::SONG was read from its files. From then on this chart is saved, even if a song's
  // script loads another chart into PlayState::SONG.
  static void onChartOpened(const String& song, const String& difficulty);
  static const backend::chart::ChartData& chart() { return open_.chart; }
  static bool isOpen(const String& song, const String& difficulty);
  static const String& song() { return open_.song; }
  static const String& difficulty() { return open_.difficulty; }

  static inline bool isFullyLoaded = false;                            // the whole chart is on the editor's grid
  static bool isDamaged() { return open_.damaged || !isFullyLoaded; }  // or partly loaded: saving would lose notes

  static String folder();  // the song's folder for saving, which may not exist yet
  static String chartFile();
  static String eventsFile() { return folder() + "/events.json"_s; }
  static String metaFile() { return folder() + "/"_s + metaName() + ".json"_s; }
  static inline KnownFiles known;

  // Saves notes and events. Changed metadata may stay unsaved: then isMetaChanged() is still true.
  static Refusal saveChart(OwnEvents own = OwnEvents::KEPT);
  static Refusal saveMeta();
  static Refusal saveInto(const String& songFolder, OwnEvents own);  // for scripts: saves to another folder
  // The files that saveChart writes, in this order. If several files change, the chart's file is written twice: first
  // with the changes of all files, and last in its final form. So a crash in between neither loses nor duplicates
  // anything.
  static std::vector<Draft> drafts(OwnEvents own) { return chartWork(own).drafts; }
  static bool isMetaChanged() { return !changedMeta().fields().isEmpty(); }
  // True if the chart's file must be saved together with the changed metadata: because the tempo changed, and with it
  // the times of the notes, or because the chart's file itself contains a changed field.
  static bool isMetaInChart();
  // Whether automatic saves must not overwrite the chart's file, but write an autosave: after "Save as", or if the
  // chart was saved without its events.
  static bool isOverwriteBlocked() { return saved_.lacksEvents || known.isGuarded(chartFile()); }
  static void makeOwn(backend::chart::ChartEvent event);  // the event then belongs to this difficulty alone

  // ---- "Save as"
  static String proposal(const String& file);  // suggested path; "file" is relative to the song's folder
  static String readFolder();                  // the song's folder that the chart was read from, perhaps an add-on's
  static bool isInSong(const String& path);
  static String saveAsText(OwnEvents own, bool inSong);
  static void onSavedAs(const String& path, bool wasSaved);  // wasSaved: nothing was unsaved before
  static bool areSongFilesOutdated();  // whether the song's own files lack changes; call this only after onSavedAs
  static bool includesAllEvents(OwnEvents own);            // whether a save with this option contains all events
  static Refusal nameDifficulty(const String& chartFile);  // adds the difficulty to the list that the menus read
  static String eventsText();
  static String metaText();
  static String text(const Value& data);  // as JSON, indented if the player's settings say so

  // Autosaves: chart files that contain all unsaved changes, including the changes to the song's other files. To
  // restore an autosave, the player copies it over the chart's file.
  static String newAutosaveName();  // a name that no file has yet, without ".json"
  static void notifyNewerAutosave();
  static String autosavePath(const String& name);
  // Returns the error, or null. Changes the name if another instance of the game has just created a file with this
  // name.
  static String writeAutosave(String& name);

 private:
  struct Opened {
    backend::chart::ChartData chart;
    String root, song, difficulty;  // root: folder of the mod that is open, or of the game's assets
    bool damaged, hadFolder;
    Record chartMeta;  // metadata fields in the chart's own file
    Record others;     // the song's values of fields that the chart's file overrides: other difficulties use them
  };
  // What the song's files contain. Empty after a save that failed halfway: the next save writes all files again.
  struct Saved {
    Record meta;       // the song's metadata, as merged from its files
    String events;     // text of events.json; null if the file is outdated or unknown: the next save writes it
    bool lacksEvents;  // the player saved the chart's file without its events
  };
  struct Work {
    std::vector<Draft> drafts;
    Saved saved;  // the new value of saved_ when all drafts are written
  };
  static Work chartWork(OwnEvents own, bool withMeta = false);
  static Refusal save(const Work& work);
  static String whyNotSavable();
  static Record songMeta();
  static Record changedMeta();   // fields that were changed since they were saved
  static Record ownMeta();       // metadata fields in the chart's own file, with their current values
  static String metaFileText();  // for metaFile(), without the values that only this chart has
  static String chartText(OwnEvents own);
  static String wholeText(const Record& meta, OwnEvents own);
  static String assetOf(const String& name);
  static String ownMetaName();  // name of this difficulty's metadata file, "meta-DIFFICULTY"; unrelated to ownMeta()
  static String metaName();     // name of the metadata file that is read: "meta" or ownMetaName()
  static String autosaveFolder();
  static String autosaveBaseName();

  static inline Opened open_{};
  static inline Saved saved_{};
};

}  // namespace jivo::editors::charter

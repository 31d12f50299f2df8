// The files of the chart that the editor has open. What they hold beside the notes stays where it is: what the chart
// says of the song itself, and the events that all its difficulties share.
//
// Saving has three steps: draft all files that change together (chartWork), check each of them, write them (both in
// KnownFiles::save). What the files hold from then on is one value, "saved_", which is replaced as a whole.
//
// Nothing is written where it would never be read again.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/KnownFiles.h"

namespace jivo::editors::charter {

// Where the events of this difficulty alone go: into the chart's file, into none, or to those that all difficulties
// share.
enum class OwnEvents { KEPT, LEFT_OUT, SHARED };

class ChartFiles {
 public:
  // PlayState::SONG was just read. From here on it is this chart that is saved, whatever a song's script plays.
  static void onChartOpened(const String& song, const String& difficulty);
  static const backend::chart::ChartData& chart() { return open_.chart; }
  static bool isOpen(const String& song, const String& difficulty);
  static const String& song() { return open_.song; }
  static const String& difficulty() { return open_.difficulty; }

  static inline bool isFullyLoaded = false;                            // all of it stands on the grid
  static bool isDamaged() { return open_.damaged || !isFullyLoaded; }  // then it isn't for us to write

  static String folder();  // of the song, where it is saved
  static String chartFile();
  static String eventsFile() { return folder() + "/events.json"_s; }
  static String metaFile() { return folder() + "/"_s + metaName() + ".json"_s; }
  static inline KnownFiles known;

  static Refusal saveChart(OwnEvents own = OwnEvents::KEPT);
  static Refusal saveMeta();
  static Refusal saveInto(const String& songFolder, OwnEvents own);  // another one, that a script has chosen
  // What saveChart writes, in this order. A crash between two of them neither loses nor doubles anything.
  static std::vector<Draft> drafts(OwnEvents own) { return chartWork(own).drafts; }
  static bool isMetaChanged() { return !changedMeta().fields().isEmpty(); }
  // The chart's file has to change with it: a new tempo has moved the notes, or the chart says some of it itself.
  static bool isMetaInChart();
  // After "Save as", and where events were left out, automatic saves leave the chart's own file as it is.
  static bool isOverwriteBlocked() { return saved_.lacksEvents || known.isGuarded(chartFile()); }
  static void makeOwn(backend::chart::ChartEvent event);  // of this difficulty alone

  // For "Save as".
  static String proposal(const String& file);  // the path for a file of the song's folder
  static String readFolder();                  // where the chart was found: an add-on's, or the game's
  static bool isInSong(const String& path);
  static String saveAsText(OwnEvents own, bool inSong);
  static void onSavedAs(const String& path, bool wasSaved);
  static bool hasUnsavedNotes();                           // whether the song's own files lack any event or note
  static bool isWhole(OwnEvents own);                      // whether such a file has all events that aren't saved
  static Refusal nameDifficulty(const String& chartFile);  // in the song's own file, or the menus wouldn't show it
  static String eventsText();
  static String metaText();
  static String text(const Value& data);  // as the player wants files written

  // A copy of what isn't saved, beside the song's charts. Put in the chart's place it brings everything with it.
  static String newAutosaveName();  // a name for one, without ".json"
  static void notifyNewerAutosave();
  static String autosavePath(const String& name);
  static String writeAutosave(
      String& name);  // or under the next one, where that is taken; returns why it couldn't, or null

 private:
  struct Opened {
    backend::chart::ChartData chart;
    String root, song, difficulty;  // the first is the folder of the mod that was played
    bool damaged, hadFolder;
    Record chartMeta;  // what the chart's file says of the song
    Record others;     // where the song's own file says something else, for the other difficulties
  };
  // What the files hold. After a save that ended halfway nobody knows: then all are written again.
  struct Saved {
    Record meta;       // what is known of the song
    String events;     // that all difficulties share; null also while only the chart's file has them
    bool lacksEvents;  // the chart's file, because the player wanted it so
  };
  struct Work {
    std::vector<Draft> drafts;
    Saved saved;  // once they are written
  };
  static Work chartWork(OwnEvents own, bool withMeta = false);
  static Refusal save(const Work& work);
  static String whyNot();
  static Record songMeta();
  static Record changedMeta();  // what was changed of the song since it was saved
  static Record ownMeta();      // what the chart's file is to say of it
  static String songText();
  static String chartText(OwnEvents own);
  static String wholeText(const Record& words, OwnEvents own);
  static String assetOf(const String& name);
  static String ownMetaName();  // of this difficulty alone
  static String metaName();     // of what is read
  static String autosaveFolder();
  static String autosaveBaseName();

  static inline Opened open_{};
  static inline Saved saved_{};
};

}  // namespace jivo::editors::charter

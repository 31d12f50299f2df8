// The files of the chart that the editor has open. What they hold beside the notes stays where it is: what the chart
// says of the song itself, and the events that all its difficulties share.
//
// Whatever writes returns why it couldn't, or null. Nothing is written where it would never be read again.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/KnownFiles.h"

namespace jivo::editors::charter {

class ChartFiles {
 public:
  // PlayState::SONG was just read. From here on it is this chart that is saved, whatever a song's script plays.
  static void opened(const String& song, const String& difficulty);
  static const backend::chart::ChartData& chart() { return chart_; }
  static bool isOpen(const String& song, const String& difficulty);
  static const String& song() { return song_; }
  static const String& difficulty() { return difficulty_; }

  static inline bool isShown = false;                       // all of it stands on the grid
  static bool isDamaged() { return damaged_ || !isShown; }  // then it isn't for us to write
  static String folder();                                   // of the song, where it is saved
  static inline KnownFiles known;

  static String saveChart(const String& songFolder, bool events = true);
  static String saveEvents(const String& songFolder);  // which the chart's file then leaves to it
  static String saveMeta(const String& songFolder);
  static bool isMetaChanged();
  static bool isTempoChanged();  // with it the notes have moved: only both together may be saved
  static void makeOwn(backend::chart::ChartEvent event);  // of this difficulty alone
  // "Save as" put it into another file, or events were left out: its own stays as it is until the player saves there.
  static inline bool isToStay = false;
  static void savedAs(const String& path, bool wasSaved);  // in its own, too
  static bool isInSong(const String& path);
  static String chartFile() { return chartPath(folder()); }
  static String eventsFile() { return folder() + "/events.json"_s; }
  static String metaFile() { return metaPath(folder()); }

  // A copy of what isn't saved, beside the song's charts. Put in the chart's place it brings everything with it.
  static String newCopy();  // a name for one, without ".json"
  static void tellOfCopy();
  static String copyPath(const String& name);
  static String saveCopy(String& name);  // or under the next one, where that is taken

  // As their files hold them. Where the song's events.json isn't read with it, a chart has the shared events in it.
  static String chartText(bool events, bool shared);
  static bool isWhole(bool events, bool shared);  // whether such a file leaves out nothing that is unsaved
  static String eventsText();
  static String metaText();
  static String text(const Value& data);  // as the player wants files written

 private:
  static String refusal();
  static Record ownMeta();
  static Record unsavedMeta();
  static String assetOf(const String& name);
  static String copyFolder();
  static String copiedAs();
  static String chartPath(const String& songFolder);
  static String ownMetaName();  // of this difficulty alone
  static String metaName();     // of what is read
  static String metaPath(const String& songFolder);
  static String songText();

  static inline backend::chart::ChartData chart_;
  static inline String root_;  // of the mod that was played when it was opened
  static inline String song_, difficulty_;
  static inline bool damaged_ = false, hadFolder_ = false;
  static inline Record chartMeta_;    // what the chart's file said of the song
  static inline Record songMeta_;     // and the song's own
  static inline String savedEvents_;  // the shared ones
  static inline String savedMeta_, savedTempo_;
  static inline Record seenMeta_;  // compared last
  static inline bool metaChanged_ = false;
};

}  // namespace jivo::editors::charter

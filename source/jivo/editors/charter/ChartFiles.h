// The files of the chart that the editor has open. What they hold beside the notes stays where it is: what the chart
// says of the song itself, and the events that all its difficulties share.
//
// Whatever writes answers why it couldn't, or null. Nothing is written where it would never be read again.
#pragma once

#include "jivo/backend/chart/ChartData.h"

namespace jivo::editors::charter {

class ChartFiles {
 public:
  static void opened(const String& song, const String& difficulty);  // and just read
  static inline bool isShown = false;                                // all of it stands on the grid
  static bool isDamaged() { return damaged_ || !isShown; }           // then it isn't for us to write
  static String folder();                                            // of the song, where it is saved

  struct Place {
    bool events = true;
    String name;    // null: the difficulty
    String folder;  // of the song; null: that of charts
  };
  static String saveChart(const String& songFolder, const Place& place);
  static String saveEvents(const String& songFolder);  // which the chart's file then leaves to it
  static String saveMeta(const String& songFolder);
  static bool isMetaChanged();
  static void makeOwn(backend::chart::ChartEvent event);  // of this difficulty alone

  // As their files hold them.
  static String chartText(bool events);
  static String eventsText();
  static String metaText();
  static String text(const Value& data);  // as the player wants files written

 private:
  static String refusal();
  static Record ownMeta();
  static String assetOf(const String& name);
  static String songText();

  static inline String song_, difficulty_, metaFile_;
  static inline bool damaged_ = false;
  static inline Record chartMeta_;    // what the chart's file said of the song
  static inline Record songMeta_;     // and the song's own
  static inline String savedEvents_;  // the shared ones
  static inline String savedMeta_, savedTempo_;
  static inline Record seenMeta_;  // compared last
  static inline bool metaChanged_ = false;
};

}  // namespace jivo::editors::charter

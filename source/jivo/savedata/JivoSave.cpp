/*
 * Holds the highscores in a map from entry to record and keeps them in a save file. init binds the
 * file and loads the map, and must come first, since flush and reset do nothing without a save.
 * The set methods build a lowercase entry, keep the record if it beats the old one and write the
 * file at once; the get methods look up an entry built in the same way. Entries with equal changes
 * share one interned array, without which such a lookup would fail.
 */
#include "jivo/savedata/JivoSave.h"

#include <algorithm>
#include <span>
#include <vector>

#include "flixel/util/FlxSave.h"
#include "jivo/backend/system/Logs.h"
#include "lime/app/Application.h"
#include "runtime/Reflect.h"
#include "runtime/Trace.h"

namespace jivo::savedata {
namespace {

using Highscores = Map<Ref<HighscoreEntry>, HighscoreRecord>;

// Declared early because the two functions call each other: entries and lists contain values that
// may be lists again.
int compare(const Value& a, const Value& b);

// The length decides first, so [9] comes before [1, 2]. Lists of equal length are ordered by their
// first different item.
int compareLists(std::span<const Value> a, std::span<const Value> b) {
  if (a.size() != b.size()) return a.size() < b.size() ? -1 : 1;
  for (size_t i = 0; i < a.size(); ++i)
    if (int order = compare(a[i], b[i])) return order;
  return 0;
}

// These spans only borrow the storage, so the object must outlive them and must not change its
// size meanwhile.
std::span<const Value> argumentsOf(const EnumValue& value) { return {&value[0], static_cast<size_t>(value.count())}; }
std::span<const Value> itemsOf(ArrayObject& array) { return {array.data(), static_cast<size_t>(array.length())}; }

// Orders by content, not by identity. Enum values go by index, so weeks (0) come before songs (1),
// and then by their arguments.
int compare(const Value& a, const Value& b) {
  auto *one = objectAs<EnumValue>(a.object()), *other = objectAs<EnumValue>(b.object());
  if (one && other) {
    if (one->index() != other->index()) return one->index() - other->index();
    return compareLists(argumentsOf(*one), argumentsOf(*other));
  }
  auto *list = objectAs<ArrayObject>(a.object()), *otherList = objectAs<ArrayObject>(b.object());
  return list && otherList ? compareLists(itemsOf(*list), itemsOf(*otherList)) : Reflect::compare(a, b);
}

// Sorts by entry. Works on plain values, because the typed map would read keys of an unknown kind as null, and lose
// them.
void sort(const Highscores& highscores) {
  const Map<Value, Value> all(highscores.object());
  std::vector<std::pair<Value, Value>> sorted;
  for (const auto& entry : all) sorted.push_back(entry);
  std::ranges::stable_sort(sorted, [](const auto& a, const auto& b) { return compare(a.first, b.first) < 0; });
  // The same map object is refilled, so other references to it stay valid. The vector keeps the
  // keys and records alive in between.
  highscores.object()->clear();
  for (const auto& [entry, record] : sorted) highscores.object()->set(entry, record);
}

// If two instances of the game have saved different scores for an entry, the merge keeps the higher one.
bool isBetter(const Record& theirs, const Record& mine) { return theirs.get<int>("score") >= mine.get<int>("score"); }

// Names that differ only in case lead to the same entry. Code that builds an entry itself must use
// lowercase too, or these lookups miss it.
Ref<HighscoreEntry> song(const String& name, const String& difficulty, const Array<HighscoreChange>& changes) {
  return HighscoreEntry::HSongEntry(name.toLowerCase(), difficulty.toLowerCase(), changes);
}
Ref<HighscoreEntry> week(const String& name, const String& difficulty) {
  return HighscoreEntry::HWeekEntry(name.toLowerCase(), difficulty.toLowerCase());
}

bool store(const Ref<HighscoreEntry>& entry, const HighscoreRecord& record) {
  if (!JivoSave::safeRegisterHighscore(entry, record)) return false;
  JivoSave::flush();
  return true;
}

void saveAtEnd() {
  trace("Saving savedata..."_s);
  JivoSave::flush();
}

}  // namespace

Array<HighscoreChange> HighscoreEntry::shared(const Array<HighscoreChange>& changes) {
  static std::vector<Array<HighscoreChange>> known;
  // Null counts as an empty list, so both give the same entry.
  const Array<HighscoreChange> wanted = changes ? changes : Array<HighscoreChange>::make();
  for (const Array<HighscoreChange>& one : known)
    if (compare(one, wanted) == 0) return one;
  // Stores a copy, so that a caller who changes its array later doesn't change the interned one.
  // The result is shared between entries and must not be modified.
  return known.emplace_back(wanted.copy());
}

void JivoSave::init() {
  save = make<flixel::util::FlxSave>();
  save->bind("save-default", "VantorEngine/savedata");
  load();
  // A further init loads the file again, but the exit handler must be added only once.
  if (__eventAdded) return;
  lime::app::Application::current->onExit->add(saveAtEnd);
  __eventAdded = true;
}

void JivoSave::load() {
  save->file.stays = isBetter;
  const Value stored = save->data["highscores"_s];
  if (stored.isNull()) return;
  highscores = stored.to<Highscores>();
  if (highscores) return sort(highscores);
  backend::system::Logs::trace("The saved highscores are damaged: what is there stays in the file as \"damaged\""_s,
                               backend::system::Level::ERROR);
  highscores = Highscores::make();
  // The next flush overwrites "highscores" with the new map, so the unreadable value is first kept
  // under another name.
  save->data.set("damaged"_s, stored);
}

void JivoSave::flush() {
  if (!save || !save->data) return;
  save->data.set("highscores"_s, highscores);
  save->flush();
}

bool JivoSave::reset() {
  // The scores in memory are cleared only after the file has been erased, so a failure leaves both
  // as they were.
  if (!save || !save->erase()) return false;
  highscores.clear();
  return true;
}

HighscoreRecord JivoSave::getSongHighscore(const String& name, const String& difficulty,
                                           const Array<HighscoreChange>& changes) {
  return safeGetHighscore(song(name, difficulty, changes));
}
HighscoreRecord JivoSave::getWeekHighscore(const String& name, const String& difficulty) {
  return safeGetHighscore(week(name, difficulty));
}
bool JivoSave::setSongHighscore(const String& name, const String& difficulty, const HighscoreRecord& record,
                                const Array<HighscoreChange>& changes) {
  return store(song(name, difficulty, changes), record);
}
bool JivoSave::setWeekHighscore(const String& name, const String& difficulty, const HighscoreRecord& record) {
  return store(week(name, difficulty), record);
}

HighscoreRecord JivoSave::safeGetHighscore(const Ref<HighscoreEntry>& entry) {
  if (HighscoreRecord stored = highscores.get(entry)) return stored;
  // The null date marks a record that was never set; safeRegisterHighscore relies on it. This
  // default isn't put into the map, so reading adds no entry.
  return {{"score", 0}, {"accuracy", 0.0}, {"misses", 0}, {"hits", Map<String, int>::make()}, {"date", nullptr}};
}

bool JivoSave::safeRegisterHighscore(const Ref<HighscoreEntry>& entry, const HighscoreRecord& record) {
  const HighscoreRecord old = safeGetHighscore(entry);
  // A dated record gives way only to a higher score: against 5000, another 5000 is refused and
  // 5001 is kept. Without a date anything is accepted, so a first result of 0 counts.
  if (!old.date().isNull() && (record["score"_s].isNull() || old.score() >= record.score())) return false;
  const bool isNew = !highscores.exists(entry);
  highscores.set(entry, record);
  // Replacing the record of a known entry leaves the keys as they are, so only a new entry calls
  // for sorting.
  if (isNew) sort(highscores);
  return true;
}

}  // namespace jivo::savedata

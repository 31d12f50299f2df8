#include "jivo/savedata/JivoSave.h"

#include <algorithm>
#include <vector>

#include "flixel/util/FlxSave.h"
#include "jivo/backend/system/Logs.h"
#include "lime/app/Application.h"
#include "runtime/Reflect.h"
#include "runtime/Trace.h"

namespace jivo::savedata {
namespace {

using Highscores = Map<Ref<HighscoreEntry>, HighscoreRecord>;

int compare(const Value& a, const Value& b);

int compareLists(int lengthA, int lengthB, auto itemOfA, auto itemOfB) {
  if (lengthA != lengthB) return lengthA - lengthB;
  for (int i = 0; i < lengthA; ++i)
    if (int order = compare(itemOfA(i), itemOfB(i))) return order;
  return 0;
}

int compare(const Value& a, const Value& b) {
  if (auto *x = objectAs<EnumValue>(a.object()), *y = objectAs<EnumValue>(b.object()); x && y) {
    if (x->index() != y->index()) return x->index() - y->index();
    return compareLists(x->count(), y->count(), [&](int i) { return (*x)[i]; }, [&](int i) { return (*y)[i]; });
  }
  if (auto *x = objectAs<ArrayObject>(a.object()), *y = objectAs<ArrayObject>(b.object()); x && y)
    return compareLists(x->length(), y->length(), [&](int i) { return x->at(i); }, [&](int i) { return y->at(i); });
  return Reflect::compare(a, b);
}

void add(Highscores& highscores, const Ref<HighscoreEntry>& entry, const HighscoreRecord& record) {
  std::vector<std::pair<Ref<HighscoreEntry>, HighscoreRecord>> behind;
  for (const auto& [key, other] : highscores)
    if (compare(key, entry) > 0) behind.emplace_back(key, other);
  for (const auto& [key, other] : behind) highscores.remove(key);
  highscores.set(entry, record);
  for (const auto& [key, other] : behind) highscores.set(key, other);
}

Ref<HighscoreEntry> song(const String& name, const String& difficulty, const Array<HighscoreChange>& changes) {
  return HighscoreEntry::HSongEntry(name.toLowerCase(), difficulty.toLowerCase(), changes);
}
Ref<HighscoreEntry> week(const String& name, const String& difficulty) {
  return HighscoreEntry::HWeekEntry(name.toLowerCase(), difficulty.toLowerCase());
}

bool store(const Ref<HighscoreEntry>& entry, const Record& record) {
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
  const Array<HighscoreChange> wanted = changes ? changes : Array<HighscoreChange>::make();
  for (const Array<HighscoreChange>& one : known)
    if (compare(one, wanted) == 0) return one;
  return known.emplace_back(wanted.copy());
}

void JivoSave::init() {
  save = make<flixel::util::FlxSave>();
  save->bind("save-default", "VantorEngine/savedata");
  load();
  if (__eventAdded) return;
  lime::app::Application::current->onExit->add(saveAtEnd);
  __eventAdded = true;
}

void JivoSave::load() {
  const Value stored = save->data["highscores"_s];
  if (stored.isNull()) return;
  highscores = stored.to<Highscores>();
  if (highscores) return;
  backend::system::Logs::trace("The saved highscores are damaged: what is there stays in the file as \"damaged\""_s,
                               backend::system::Level::ERROR);
  highscores = Highscores::make();
  save->data.set("damaged"_s, stored);
}

void JivoSave::flush() {
  if (!save || !save->data) return;
  save->data.set("highscores"_s, highscores);
  save->flush();
}

HighscoreRecord JivoSave::getSongHighscore(const String& name, const String& difficulty,
                                           const Array<HighscoreChange>& changes) {
  return safeGetHighscore(song(name, difficulty, changes));
}
HighscoreRecord JivoSave::getWeekHighscore(const String& name, const String& difficulty) {
  return safeGetHighscore(week(name, difficulty));
}
bool JivoSave::setSongHighscore(const String& name, const String& difficulty, const Record& record,
                                const Array<HighscoreChange>& changes) {
  return store(song(name, difficulty, changes), record);
}
bool JivoSave::setWeekHighscore(const String& name, const String& difficulty, const Record& record) {
  return store(week(name, difficulty), record);
}

HighscoreRecord JivoSave::safeGetHighscore(const Ref<HighscoreEntry>& entry) {
  if (HighscoreRecord stored = highscores.get(entry)) return stored;
  return HighscoreRecord(Record{{"score", 0},
                                {"accuracy", 0.0},
                                {"misses", 0},
                                {"hits", Map<String, int>::make()},
                                {"date", nullptr}}
                             .object());
}

bool JivoSave::safeRegisterHighscore(const Ref<HighscoreEntry>& entry, const Record& record) {
  const HighscoreRecord old = safeGetHighscore(entry), result(record.object());
  if (!old.date().isNull() && old.score() >= result.score()) return false;
  if (highscores.exists(entry))
    highscores.set(entry, result);
  else
    add(highscores, entry, result);
  return true;
}

}  // namespace jivo::savedata

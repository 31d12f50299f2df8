/*
 * Keeps entries in one array in insertion order and, once its capacity exceeds kUnindexed, a
 * second array of buckets that leads from hashes to positions. Reading and writing both start with
 * find(). set() appends new keys and calls grow() when the array is full, which drops gaps and
 * rebuilds the buckets through index(). remove() only marks an entry, so the other positions stay
 * valid. Both remove() and clear() bring the table into a consistent state before old keys and
 * values are destroyed.
 */
#include "runtime/Table.h"

#include <cstdlib>
#include <cstring>
#include <new>

#include "runtime/Enum.h"
#include "runtime/RecursionGuard.h"

namespace {
constexpr int kUnindexed = 8;  // up to this size, comparing all entries is faster than hashing
}

Table::~Table() { clear(); }

uint32_t Table::hash(const Value& key) noexcept {
  uint64_t bits;
  switch (key.tag()) {
    // Must stay the stored hash, unmixed, because the search by StringRep uses it directly to
    // choose a slot.
    case Tag::String: return key.rawString()->hash;
    case Tag::Object:
      // Hashes enum values by type and index instead of address, so that separate objects for the
      // same value start at the same slot.
      if (auto* value = objectAs<EnumValue>(key.rawObject()))
        bits = reinterpret_cast<uintptr_t>(value->type()) + value->index();
      else
        bits = reinterpret_cast<uintptr_t>(key.rawObject()) >> 4;
      break;
    case Tag::Float: std::memcpy(&bits, &key.data_.number, 8); break;
    default: bits = static_cast<uint32_t>(key.rawInt());
  }
  // Takes the upper half of the product: its low bits depend only on the low bits of the key, and
  // the mask uses just the low bits of the result.
  return static_cast<uint32_t>((bits * 0x9E3779B97F4A7C15u) >> 32);
}

int Table::find(const Value& key) const noexcept {
  if (key.isString()) return find(key.rawString());
  if (!buckets_) {
    for (int i = 0; i < used_; ++i)
      if (entries_[i].key.tag() != Tag::Removed && entries_[i].key == key) return i;
    return -1;
  }
  // Probes slot by slot until an empty bucket. A removed entry keeps its bucket, so keys stored
  // beyond it are still found. The loop ends because index() makes at least twice as many buckets
  // as there are entries.
  for (uint32_t slot = hash(key) & mask_;; slot = (slot + 1) & mask_) {
    int at = buckets_[slot];
    if (at < 0) return -1;
    if (entries_[at].key.tag() != Tag::Removed && entries_[at].key == key) return at;
  }
}

int Table::find(const StringRep* key) const noexcept {
  auto same = [&](const Value& other) {
    if (!other.isString()) return false;
    const StringRep* text = other.rawString();
    // Two interned strings at different addresses must differ, so their text isn't compared. For
    // others, hash and size are checked before the bytes. Gaps don't match, because their tag
    // isn't String.
    return text == key || (!(text->interned && key->interned) && text->hash == key->hash && text->bytes == key->bytes &&
                           !std::memcmp(text->data, key->data, key->bytes));
  };
  if (!buckets_) {
    for (int i = 0; i < used_; ++i)
      if (same(entries_[i].key)) return i;
    return -1;
  }
  for (uint32_t slot = key->hash & mask_;; slot = (slot + 1) & mask_) {
    int at = buckets_[slot];
    if (at < 0) return -1;
    if (same(entries_[at].key)) return at;
  }
}

int Table::set(const Value& key, const Value& value) {
  int at = find(key);
  if (at >= 0) {
    // An existing key keeps its position, and the shape stays the same, since it depends only on
    // keys.
    entries_[at].value = value;
    return at;
  }
  Value keptKey = key, keptValue = value;  // copied: both may be stored in this table, and grow() moves its entries
  if (used_ == capacity_) grow();
  at = used_++;
  new (&entries_[at]) Entry{std::move(keptKey), std::move(keptValue)};
  uint32_t hashed = hash(entries_[at].key);
  updateShape(hashed);
  if (buckets_) {
    uint32_t slot = hashed & mask_;
    while (buckets_[slot] >= 0) slot = (slot + 1) & mask_;
    buckets_[slot] = at;
  } else if (used_ > kUnindexed) {
    index();
  }
  return at;
}

bool Table::remove(const Value& key) {
  int at = find(key);
  if (at < 0) return false;
  // Moves both into locals, which are destroyed when the function returns. A destructor that uses
  // this table then finds the entry already gone.
  Value oldKey = std::move(entries_[at].key), oldValue = std::move(entries_[at].value);
  entries_[at].key.tag_ = Tag::Removed;
  ++gaps_;
  // The inverted hash makes a removal count differently from adding the same key, so cached
  // lookups for the earlier shape no longer apply.
  updateShape(~static_cast<uint64_t>(hash(oldKey)));
  // With only gaps left, starts afresh, with the shape of a new table.
  if (gaps_ == used_) clear();
  return true;
}

String Table::toString(char open, const char* between, char close) const {
  // A table that contains itself would recurse forever; the inner occurrence is written as "...".
  RecursionGuard guard(this);
  if (guard.isRecursive()) return "..."_s;
  std::string text(1, open);
  for (int i = next(-1); i >= 0; i = next(i)) {
    if (text.size() > 1) text += ", ";
    // A copy, because toString() of a key or value may change this table and move its entries.
    Entry entry = entries_[i];
    text += entry.key.toString().view();
    text += between;
    text += entry.value.toString().view();
  }
  return String(text + close);
}

void Table::clear() {
  // Empties the table before it destroys the entries, because the destructor of a key or value may read the table.
  Entry* entries = entries_;
  // The capacity is kept for the delete below, which needs the size of the block.
  int used = used_, capacity = capacity_;
  std::free(buckets_);
  entries_ = nullptr;
  buckets_ = nullptr;
  used_ = gaps_ = capacity_ = 0;
  shape_ = 0;
  for (int i = 0; i < used; ++i) entries[i].~Entry();
  if (entries) Object::operator delete(entries, sizeof(Entry) * capacity);
}

// Allocates new storage, for twice the number of entries, and removes the gaps that deleted entries have left.
void Table::grow() {
  int live = count();
  // Based on live entries, so the storage can also shrink: 16 slots with 3 live entries become 4,
  // while 8 live entries get 16.
  int capacity = live < 4 ? 4 : live * 2;
  if (capacity > 1 << 26) throwError("Map is too large");
  auto* entries = static_cast<Entry*>(Object::operator new(sizeof(Entry) * capacity));
  int n = 0;
  for (int i = 0; i < used_; ++i)
    if (entries_[i].key.tag() != Tag::Removed)
      std::memcpy(static_cast<void*>(&entries[n++]), &entries_[i], sizeof(Entry));
  if (entries_) Object::operator delete(entries_, sizeof(Entry) * capacity_);
  entries_ = entries;
  capacity_ = capacity;
  used_ = n;
  gaps_ = 0;
  if (capacity > kUnindexed) return index();
  std::free(buckets_);  // the table has shrunk: its old buckets are outdated
  buckets_ = nullptr;
}

void Table::index() {
  // A power of two, so that a mask can replace the division, and at least twice the capacity: 10
  // entries need 20 buckets and get 32, with mask 31.
  uint32_t size = 16;
  while (size < static_cast<uint32_t>(capacity_) * 2) size *= 2;
  auto* buckets = static_cast<int32_t*>(std::malloc(size * sizeof(int32_t)));
  if (!buckets) throwError("Out of memory");
  std::free(buckets_);
  buckets_ = buckets;
  mask_ = size - 1;
  // Sets each bucket to -1, which means empty.
  std::memset(buckets_, 0xFF, size * sizeof(int32_t));
  for (int i = 0; i < used_; ++i) {
    if (entries_[i].key.tag() == Tag::Removed) continue;
    uint32_t slot = hash(entries_[i].key) & mask_;
    while (buckets_[slot] >= 0) slot = (slot + 1) & mask_;
    buckets_[slot] = i;
  }
}

/*
 * Turns tables of rows into Class and Enum descriptors, and reads, writes and calls the members
 * that they describe. define() only queues a table; linkAll() creates the descriptors when a
 * lookup by name or C++ type first needs them. Each class's dictionary is built later still, by
 * members(), starting from a copy of the base class's dictionary. Calls from scripts pass through
 * Member::call(), which completes the arguments before the row's function runs.
 */
#include "runtime/Class.h"

#include <cxxabi.h>

#include <memory>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>

#include "runtime/Enum.h"
#include "runtime/Function.h"
#include "runtime/Heap.h"

namespace {

struct Registry {
  struct Tables {
    const ClassRow* rows;
    int count;
    const EnumRow* enums;
    int enumCount;
  };
  std::vector<Tables> pending;
  std::unordered_map<String, Ref<Class>> classes;
  std::unordered_map<String, Ref<Enum>> enums;
  // Also caches the results of classOfType() for C++ classes without a descriptor, which lead to
  // the descriptor of a base class.
  std::unordered_map<std::type_index, Class*> types;
};
// Created on first use, because define() runs at program start, when static variables of other
// source files may not be initialized yet. It is never deleted, so the descriptors outlast the
// destructors of static objects.
Registry& registry() {
  static Registry* one = new Registry();
  return *one;
}

}  // namespace

struct Class::Members {
  std::unordered_map<String, const Member*> instance;  // members of instances, own and inherited
  std::unordered_map<String, const Member*> statics;
  std::vector<String> names;
  std::vector<String> staticNames;
  // Owns the members created for this class. The dictionaries of derived classes point to them
  // too, so they must stay in place once the dictionary is complete.
  std::vector<std::unique_ptr<Member>> own;
  // Values that scripts have assigned to constants of companion classes. C++ code still uses the original values.
  std::unordered_map<const MemberRow*, Value> constants;
};

Class::Class() : Object(Kind::Class) {}
Class::~Class() { delete members_; }

void Class::define(const ClassRow* rows, int count, const EnumRow* enums, int enumCount) {
  registry().pending.push_back({rows, count, enums, enumCount});
}

void Class::linkAll() {
  Registry& r = registry();
  if (r.pending.empty()) return;
  std::vector<Registry::Tables> pending;
  // Takes the queue over and leaves it empty, so that later calls return at once until define()
  // adds another table.
  pending.swap(r.pending);
  std::vector<std::pair<Class*, const ClassRow*>> fresh;
  for (const auto& tables : pending) {
    for (int i = 0; i < tables.count; ++i) {
      const ClassRow& row = tables.rows[i];
      Ref<Class> type(new Class());
      type->name_ = String::intern(row.name);
      r.classes[type->name_] = type;
      if (row.type) r.types[*row.type] = type;
      if (row.slot) *row.slot = type;
      fresh.emplace_back(type.get(), &row);
    }
    for (int i = 0; i < tables.enumCount; ++i) {
      const EnumRow& row = tables.enums[i];
      Ref<Enum> type(new Enum());
      type->row_ = &row;
      type->name_ = String::intern(row.name);
      for (int k = 0; k < row.count; ++k) type->names_.push_back(String::intern(row.names[k]));
      r.enums[type->name_] = type;
      *row.slot = type;
    }
  }
  // Linking needs two more passes. A base class may come later in the tables than its derived
  // class, so all slots must be filled first, and link() reads the base's row_, so every row_ must
  // be set before the first call.
  for (auto [type, row] : fresh) type->row_ = row;
  for (auto [type, row] : fresh) type->link(row);
}

void Class::link(const ClassRow* row) {
  // A class may already be linked, because a derived class links its base first. A depth of 0 or
  // more shows that.
  if (depth_ >= 0) return;
  if (row->base && *row->base) {
    base_ = *row->base;
    base_->link(base_->row_);
    ancestors_ = base_->ancestors_;
    traces_ = base_->traces_;
  }
  // The depth is the class's own index in ancestors_, which extends() relies on. If C extends B
  // and B extends A, C gets the ancestors A, B, C and depth 2, and a test for A only compares
  // ancestors_[0].
  depth_ = static_cast<int>(ancestors_.size());
  ancestors_.push_back(this);
  if (row->trace) traces_.push_back(row->trace);
}

Class* Class::byName(const String& name) {
  linkAll();
  auto found = registry().classes.find(name);
  return found == registry().classes.end() ? nullptr : found->second.get();
}

std::vector<Class*> Class::withStaticVariables() {
  linkAll();
  std::vector<Class*> found;
  for (const auto& [name, type] : registry().classes) {
    const MemberRow* rows = type->row_->members;
    // A row with both a get function and an address is a static field: methods have no get
    // function, and instance fields have no address.
    if (std::any_of(rows, rows + type->row_->memberCount, [](const MemberRow& row) { return row.get && row.address; }))
      found.push_back(type.get());
  }
  return found;
}

Enum* Enum::byName(const String& name) {
  Class::linkAll();
  auto found = registry().enums.find(name);
  return found == registry().enums.end() ? nullptr : found->second.get();
}

// Returns the descriptor of a C++ class. Lambdas, private classes and classes of tests have no descriptor: for them,
// returns the descriptor of the nearest base class that has one.
Class* classOfType(const std::type_info& type) noexcept {
  Class::linkAll();
  auto& types = registry().types;
  auto found = types.find(type);
  if (found != types.end()) return found->second;
  Class* base = nullptr;
  // In the C++ ABI, this type describes a class with a single, public, non-virtual base. Classes
  // with other base lists use the second type, and only their first base is followed.
  if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
    base = classOfType(*single->__base_type);
  else if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
    base = classOfType(*several->__base_info[0].__base_type);
  if (base) types[type] = base;
  return base;
}

// Checks the interfaces of the class and of all its ancestors. The recursion also finds interfaces
// that are reached through another interface.
bool Class::implements(const Class* other) const {
  if (extends(other)) return true;
  for (const Class* type : ancestors_)
    if (type->row_->interfaces)
      for (Class** const* slot = type->row_->interfaces; *slot; ++slot)
        if (**slot && (**slot)->implements(other)) return true;
  return false;
}

Class::Members& Class::members() {
  if (members_) return *members_;
  auto fresh = std::make_unique<Members>();
  // Copies pointers, not members: an inherited member is shared until this class declares
  // something of the same name. Static members aren't inherited.
  if (base_) fresh->instance = base_->members().instance;

  // Returns this class's own Member for a name. An inherited one is copied first, so a class that
  // overrides only get_x keeps the inherited set_x, and the base class's Member doesn't change.
  auto entry = [&](const String& name, bool isStatic) {
    auto& names = isStatic ? fresh->statics : fresh->instance;
    const Member*& at = names[name];
    if (at && at->owner == this) return const_cast<Member*>(at);
    fresh->own.push_back(std::make_unique<Member>(at ? *at : Member()));
    Member* own = fresh->own.back().get();
    own->name = name;
    own->owner = this;
    at = own;
    return own;
  };
  std::unordered_set<String> listed, listedStatics;
  auto list = [&](const String& name, bool isStatic) {
    if ((isStatic ? listedStatics : listed).insert(name).second)
      (isStatic ? fresh->staticNames : fresh->names).push_back(name);
  };
  for (int i = 0; i < row_->memberCount; ++i) {
    const MemberRow& row = row_->members[i];
    String name = String::intern(row.name);
    bool isStatic = row.flags & MemberRow::kStatic;
    // A row without functions stands for a property: it only determines the property's position in the list of names,
    // or excludes it from the list.
    if (!row.get && !row.call) {
      if (row.flags & MemberRow::kUnlisted)
        listed.insert(name);
      else
        list(name, isStatic);
      continue;
    }
    entry(name, isStatic)->row = &row;
    if (!(row.flags & MemberRow::kUnlisted)) list(name, isStatic);
    if (!(row.flags & MemberRow::kMethod)) continue;
    // get_x without parameters and set_x with one parameter make up the property x. The arity
    // check keeps other methods with such names from becoming accessors.
    bool getter = name.view().starts_with("get_") && row.arity == 0;
    bool setter = name.view().starts_with("set_") && row.arity == 1;
    if (getter || setter) {
      Member* property = entry(String::intern(name.view().substr(4)), isStatic);
      // Without this test, overriding get_x would move an inherited x from the base class's names
      // to the front, among the own ones.
      if (!property->row && !property->getter && !property->setter) list(property->name, isStatic);
      (getter ? property->getter : property->setter) = &row;
    }
  }
  if (base_)
    for (const String& name : base_->members().names)
      if (listed.insert(name).second) fresh->names.push_back(name);
  // A row without functions may have listed a name for which no accessor followed. Such a name
  // can't be looked up, so it is dropped.
  std::erase_if(fresh->names, [&](const String& name) { return !fresh->instance.contains(name); });
  members_ = fresh.release();
  return *members_;
}

const Member* Class::member(const String& name) {
  auto& all = members().instance;
  auto found = all.find(name);
  return found == all.end() ? nullptr : found->second;
}

const Member* Class::staticMember(const String& name) {
  auto& all = members().statics;
  auto found = all.find(name);
  return found == all.end() ? nullptr : found->second;
}

const std::vector<String>& Class::memberNames() { return members().names; }
std::vector<String> Class::staticNames() { return members().staticNames; }

Value Class::create(const Value* arguments, int count) {
  if (!row_->allocate) {
    if (!row_->constructor) throwValue(name_ + " can't be made with new"_s);
    // For an Abstract type, the static function "construct" creates the value.
    return Member::call(*row_->constructor, {}, arguments, count);
  }
  Ref<Object> object(row_->allocate());
  // Set before the constructor runs, so that code called from the constructor already finds the
  // object's class.
  object->class_ = this;
  if (row_->constructor) Member::call(*row_->constructor, object, arguments, count);
  return object;
}

template <int N>
static Value callCompleted(const MemberRow& row, const Value& self, const Value* arguments, int count) {
  Value all[N];
  const Value* defaults = row.defaultCount ? row.defaults() : nullptr;
  // With 3 parameters, 2 of them with defaults, required is 1. The arguments (5, null) then become
  // 5, defaults[0], defaults[1]. A null for a required parameter stays null.
  int required = row.arity - row.defaultCount;
  for (int i = 0; i < row.arity; ++i) {
    if (i < count) all[i] = arguments[i];
    if (all[i].isNull() && i >= required) all[i] = defaults[i - required];
  }
  return row.call(self, all);
}

static Value callWithDefaults(const MemberRow& row, const Value& self, const Value* arguments, int count) {
  if (count >= row.arity) {
    // Only parameters with defaults need the check for null. If none of them is null, the caller's
    // array is passed on without a copy.
    int i = row.arity - row.defaultCount;
    while (i < row.arity && !arguments[i].isNull()) ++i;
    if (i == row.arity) return row.call(self, arguments);
  }
  // The small array spares most calls the construction of 255 values. No row can need more than
  // 255, because arity is a uint8_t.
  return row.arity <= 4 ? callCompleted<4>(row, self, arguments, count)
                        : callCompleted<255>(row, self, arguments, count);
}

Value Member::call(const MemberRow& row, const Value& self, const Value* arguments, int count) {
  if (!(row.flags & MemberRow::kSuper)) [[likely]]
    return callWithDefaults(row, self, arguments, count);
  struct ClearAtEnd {
    // Needed if an invalid argument throws before the call. Otherwise the called object clears superMethod.
    ~ClearAtEnd() { superMethod = nullptr; }
  } clearAtEnd;
  // Skips the prefix of 11 characters: "_HX_SUPER__update" gives "update". The pointer leads into
  // the row's own name, so nothing is allocated.
  superMethod = row.name + std::string_view("_HX_SUPER__").size();
  return callWithDefaults(row, self, arguments, count);
}

Value Member::read(const Value& self) const {
  if (!row) return getter ? getter->call(self, nullptr) : Value();  // a property without storage, like String's length
  if (!isMethod()) {
    if (row->flags & MemberRow::kConstant) {
      auto& constants = owner->members().constants;
      auto found = constants.find(row);
      return found == constants.end() ? row->get(row->field(self)) : found->second;
    }
    return row->get(row->field(self));
  }
  return boundMethod(self, this);
}

void Member::write(const Value& self, const Value& value) const {
  if (!row || isMethod()) throwValue("Invalid field:"_s + name);
  if (row->flags & MemberRow::kConstant) {
    // Converts the value to the type of the constant.
    Value was = row->get(row->field(self));
    // The native value decides the type, not an earlier assignment: a Float constant that is given
    // the Int 2 stores 2.0. For constants of other types, the value is stored as it is.
    owner->members().constants[row] = was.isInt()     ? Value(value.toInt())
                                      : was.isFloat() ? Value(value.toFloat())
                                      : was.isBool()  ? Value(value.toBool())
                                                      : value;
    return;
  }
  if (!row->set) throwValue("Invalid field:"_s + name);
  row->set(row->field(self), value);
}

Value Member::get(const Value& self) const { return getter ? getter->call(self, nullptr) : read(self); }

// Accessors are called directly, without completing arguments: members() accepts only getters
// without parameters and setters with exactly one.
void Member::set(const Value& self, const Value& value) const {
  if (setter)
    setter->call(self, &value);
  else
    write(self, value);
}

namespace {

// A method that a script has read from an object, bound to that object. If the script reads the method again, it gets
// an equal value.
class BoundMember final : public FunctionObject {
 public:
  void construct(const Value& self, const Member* member) {
    self_ = self;
    member_ = member;
  }
  Value call(const Value* arguments, int count) override {
    // The call may drop the last reference to this function value, which would destroy self_. The
    // copy keeps the object alive until the method returns.
    Value held = self_;
    return member_->call(held, arguments, count);
  }
  bool equals(const FunctionObject& other) const override {
    auto* same = dynamic_cast<const BoundMember*>(&other);
    return same && same->member_->row == member_->row && same->self_ == self_;
  }
  // An object that stores one of its own bound methods refers to itself through self_. Reporting
  // the reference lets the collector recognize such a cycle.
  void trace(Tracer& tracer) override { tracer(self_); }

 private:
  Value self_;
  // Not owned: it belongs to the Members of a class, whose descriptor the registry keeps.
  const Member* member_ = nullptr;
};

}  // namespace

Value boundMethod(const Value& self, const Member* member) { return make<BoundMember>(self, member); }

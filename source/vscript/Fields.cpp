// Reads, writes and calls fields by name, with inline caches (FieldCache).
#include "runtime/Reflect.h"
#include "vscript/CustomClassHandler.h"
#include "vscript/Interp.h"

namespace vscript {

namespace {

// Returns the key of the value's hooks in Interp::getRedirects and setRedirects: the name of its type or exact class.
String hookName(const Value& o) {
  if (o.isInt()) return "Int"_s;
  if (o.isFloat()) return "Float"_s;
  if (o.isBool()) return "Bool"_s;
  Class* type = Reflect::classOf(o);
  return type ? type->name() : String();
}

// Returns an empty Function if there are no hooks, the value has no class name or nothing is
// registered under it. Hooks of a base class are not searched.
Function hookOf(const Variables& hooks, const Value& o) {
  String name = hookName(o);
  return hooks && name ? hooks.get(name).to<Function>() : Function();
}

IVScriptCustomBehaviour* behaviourOf(const Value& o) { return objectAs<IVScriptCustomBehaviour>(o.object()); }
// Like behaviourOf(), without a type check, for an object of the class that the site has cached.
IVScriptCustomBehaviour* behaviourAt(Object* object, const FieldCache& site) {
  // The interface is a second base, so its address differs from the object's. The distance is the
  // same for all objects of one exact class, which is why the caller must have checked
  // site.knows() first.
  return reinterpret_cast<IVScriptCustomBehaviour*>(reinterpret_cast<char*>(object) + site.behaviour);
}

// Finds the field among the script's variables and caches its position, or -1 if no variable has this name. Returns
// false if hget or hset must be called, because there is an accessor or the variable is inherited.
bool findField(const ScriptScope& scope, FieldCache& site, const String& accessor) {
  // Must differ from -1, which lets the caller go on to the native member.
  constexpr int kAsk = -2;
  if (!scope.variables) return false;
  // The shape covers the own and the inherited map, so the search is repeated only after the names
  // in one of them change.
  if (uint64_t keys = scope.shape(); site.shape != keys) {
    site.shape = keys;
    site.position = scope.variables.object()->table().find(site.name);
    // For a read of "x", a variable at index 3 gives position 3, but if "get_x" exists too, the
    // result is kAsk. An inherited "x" also gives kAsk, because a position can only refer to the
    // object's own map.
    if (scope.findVariable(accessor + site.name) || (site.position < 0 && scope.findVariable(site.name)))
      site.position = kAsk;
  }
  return site.position != kAsk;
}

// Reads a property of the value; if it is null, the static property of the value's class.
Value propertyOf(const Value& o, const String& name) {
  // A property that exists but holds null is treated like a missing one.
  Value found = Reflect::getProperty(o, name);
  Class* type = found.isNull() ? Reflect::classOf(o) : nullptr;
  return type ? Reflect::getProperty(type, name) : found;
}

}  // namespace

// Looks up once what depends only on the class and the name, so that later accesses can skip it.
// Everything is cleared first, because the early returns below would otherwise leave pointers that
// belong to the previous class.
void Interp::fillCache(const Value& o, FieldCache& site) {
  site.kind = FieldCache::Unknown;
  site.member = site.fallback = nullptr;
  site.method = nullptr;
  site.get = nullptr;
  site.set = nullptr;
  Object* object = o.object();
  if (!object || object->kind() == Kind::Record || object->kind() == Kind::Enum) return;
  if (auto* type = objectAs<Class>(object)) {
    // For a class used as a value, site.type is that class itself. For an instance it is the class
    // of the object, and the kind tells the two cases apart.
    site.kind = FieldCache::Statics;
    site.type = type;
    site.member = type->staticMember(site.name);
  } else {
    site.type = object->getClass();
    if (!site.type) return;
    site.member = site.type->member(site.name);
    if (object->kind() <= Kind::Map) site.fallback = site.type->staticMember(site.name);
    site.kind = FieldCache::Instance;
    if (IVScriptCustomBehaviour* behaviour = behaviourOf(o)) {
      site.kind = FieldCache::Scripted;
      // Measured on this object and added back by behaviourAt().
      site.behaviour = reinterpret_cast<char*>(behaviour) - reinterpret_cast<char*>(object);
      // Leaves method, get and set empty. Direct native access would bypass the variables and
      // overrides of the script.
      return;
    }
  }
  if (!site.member) return;
  const MemberRow* row = site.member->row;
  // Comes before the check for a getter, so a property with both accessors still gets its setter
  // cached.
  if (site.member->setter) site.set = site.member->setter->call;
  if (!row || site.member->getter) return;
  if (row->flags & MemberRow::kMethod)
    site.method = row;
  else if (!row->address) {
    // Direct access is cached only for plain fields: members with a getter and methods have been
    // sorted out above.
    site.get = row->get;
    site.offset = row->offset;
  }
}

// Tries the cheapest route that is valid for the value: a table position for records, a variable
// or cached member for other objects, and reflection for the rest.
Value Interp::read(const Value& o, FieldCache& site) {
  if (o.isNull()) {
    if (site.safe) return {};
    error(ErrorDef::EInvalidAccess(site.name));
  }
  // The slow route leaves the cache alone. A hook comes first, then the object's own hget(), then
  // reflection.
  if (!readsPlainly()) {
    if (Function hook = hookOf(getRedirects, o)) return hook(o, site.name);
    if (IVScriptCustomBehaviour* behaviour = behaviourOf(o)) return behaviour->hget(site.name);
    Class* type = Reflect::classOf(o);
    // With isBypassAccessor, Reflect::field() is tried on the object and then on its class. Only
    // if both give null does propertyOf() run.
    Value found = isBypassAccessor ? Reflect::field(o, site.name) : Value();
    if (found.isNull() && isBypassAccessor && type) found = Reflect::field(type, site.name);
    return found.isNull() ? propertyOf(o, site.name) : found;
  }
  Object* object = o.object();
  if (!object) return propertyOf(o, site.name);
  if (object->kind() == Kind::Record) {
    const Table& table = static_cast<RecordObject*>(object)->table();
    // Records at the same site can differ in layout, so at() gets the key together with the
    // position. If "y" was at index 1 and the next record has it at index 0, find() searches
    // again.
    if (const Value* known = table.at(site.position, site.name.rep())) return *known;
    site.position = table.find(site.name);
    site.shape = 0;  // forces findField() to search again: the "position" that it had cached is overwritten
    return site.position < 0 ? Value() : table.entry(site.position).value;
  }
  if (!site.knows(object)) fillCache(o, site);
  if (site.kind == FieldCache::Scripted) {
    IVScriptCustomBehaviour* behaviour = behaviourAt(object, site);
    ScriptScope* scope = behaviour->scriptScope();
    if (!scope || !findField(*scope, site, "get_"_s)) return behaviour->hget(site.name);
    if (site.position >= 0) return scope->variables.object()->table().entry(site.position).value;
  } else if (site.kind == FieldCache::Unknown) {
    return Reflect::getProperty(o, site.name);
  }
  // Native objects and classes get here, and so do scripted objects whose position is -1, which
  // means that no script variable has the name.
  Value found = site.member ? site.member->get(o) : Value();
  return found.isNull() && site.fallback ? site.fallback->get(site.type) : found;
}

Value Interp::write(const Value& o, FieldCache& site, const Value& value) {
  if (o.isNull()) {
    if (site.safe) return {};
    error(ErrorDef::EInvalidAccess(site.name));
  }
  Object* object = o.object();
  // Values that aren't objects take this route even when there are no hooks.
  if (!object || !writesPlainly()) {
    // What the hook returns becomes the result of the assignment.
    if (Function hook = hookOf(setRedirects, o)) return hook(o, site.name, value);
    if (IVScriptCustomBehaviour* behaviour = behaviourOf(o)) return behaviour->hset(site.name, value);
    (isBypassAccessor ? Reflect::setField : Reflect::setProperty)(o, site.name, value);
    return value;
  }
  if (object->kind() == Kind::Record) {
    Table& table = static_cast<RecordObject*>(object)->table();
    // set() returns the index of the entry, so the next access with this site can start there.
    site.position = table.set(Value(site.name), value);
    site.shape = 0;
    return value;
  }
  if (!site.knows(object)) fillCache(o, site);
  if (site.kind == FieldCache::Scripted) {
    IVScriptCustomBehaviour* behaviour = behaviourAt(object, site);
    ScriptScope* scope = behaviour->scriptScope();
    if (!scope || !findField(*scope, site, "set_"_s)) return behaviour->hset(site.name, value);
    // Replaces only the value of an existing entry. The names stay as they are, so the cached
    // position remains valid.
    if (site.position >= 0) return scope->variables.object()->table().entry(site.position).value = value;
    if (!site.member) return behaviour->hset(site.name, value);
    site.member->set(o, value);
    // The result is what the member holds now, which can differ from "value" if a setter changed
    // it.
    return site.member->read(o);
  }
  if (site.member)
    site.member->set(o, value);
  else
    Reflect::setProperty(o, site.name, value);
  return value;
}

// Has two kinds of result. Either "row" is set and the caller calls the native method directly, or
// the returned value is the function to call. "o" is a reference because "super" is replaced by
// the object itself.
Value Interp::findMethod(Value& o, FieldCache& site, const MemberRow*& row) {
  // Must come first: staticHandler is an object as well, and the code below would search its own
  // class for the method.
  if (o.object() && o.object() == CustomClassHandler::staticHandler.get() && scriptObject.value.isObject()) {
    o = scriptObject.value;
    Class* type = o.rawObject()->getClass();
    // The separate kind keeps this entry apart from a normal call on the same class, which would
    // find the method that checks for overrides.
    if (site.kind != FieldCache::Super || site.type != type) {
      site.kind = FieldCache::Super;
      site.type = type;
      // For "super.update" this looks up "_HX_SUPER__update".
      site.member = type ? type->member("_HX_SUPER__"_s + site.name) : nullptr;
      site.method = site.member ? site.member->row : nullptr;
    }
    row = site.method;
    return {};
  }
  if (o.isString()) {
    const Member* member = Reflect::member(o, site.name);
    if (readsPlainly() && member && member->isMethod()) {
      row = member->row;
      return {};
    }
  }
  // Records are left out, since their functions are ordinary entries that read() finds.
  if (o.isObject() && o.rawObject()->kind() != Kind::Record && readsPlainly()) {
    if (!site.knows(o.rawObject())) fillCache(o, site);
    // Empty for scripted objects, so their calls go through read() and find the script's function.
    if (site.method) {
      row = site.method;
      return {};
    }
  }
  return read(o, site);
}

// Uses a new cache for each call, so nothing is reused, but the lookup rules are those of read().
Value Interp::get(const Value& o, const String& f) {
  FieldCache site;
  site.name = f;
  return read(o, site);
}

Value Interp::set(const Value& o, const String& f, const Value& v) {
  FieldCache site;
  site.name = f;
  return write(o, site, v);
}

Value Interp::fcall(const Value& o, const String& f, const Array<Value>& args) {
  FieldCache site;
  site.name = f;
  // A copy, because findMethod() may put the script's object in place of "super".
  Value receiver = o;
  const MemberRow* row = nullptr;
  Value function = findMethod(receiver, site, row);
  // A null list becomes an empty one, because its data pointer is taken below.
  Array<Value> arguments = args ? args : Array<Value>::make();
  return row ? Member::call(*row, receiver, arguments.object()->data(), arguments.length())
             : call(receiver, function, arguments);
}

Value Interp::call(const Value& o, const Value& f, const Array<Value>& args) {
  // Calling "super" itself does nothing: hnew() has already run the native constructor when it
  // created the object.
  if (f.object() && f.object() == CustomClassHandler::staticHandler.get()) return {};
  return Reflect::callMethod(o, f, args);
}

bool Interp::isMap(const Value& o) { return objectAs<MapObject>(o.object()); }

static MapObject& mapOf(const Value& value) {
  auto* map = objectAs<MapObject>(value.object());
  // Null also ends here, as it holds no map.
  if (!map) throwError("Invalid Cast");
  return *map;
}
Value Interp::getMapValue(const Value& map, const Value& key) { return mapOf(map).get(key); }
void Interp::setMapValue(const Value& map, const Value& key, const Value& value) { mapOf(map).set(key, value); }

// Returns the value itself if it has hasNext and next, else the result of its iterator(). If "keyValue" is set, tries
// its keyValueIterator() first.
Value Interp::makeIterator(const Value& value, bool keyValue) {
  auto iterates = [this](const Value& value) {
    // A null value raises an error at once instead of counting as "not an iterator".
    if (value.isNull()) throwNullReference();
    return !get(value, "hasNext"_s).isNull() && !get(value, "next"_s).isNull();
  };
  Value found = value;
  // If the call throws, "found" keeps its previous value, so the next attempt starts from the same
  // object.
  auto attempt = [&](const String& name) {
    try {
      found = fcall(found, name, nullptr);
    } catch (const Thrown&) {
    }
  };
  if (keyValue) attempt("keyValueIterator"_s);
  // Skipped if the value, or the result of keyValueIterator(), can already iterate.
  if (!iterates(found)) attempt("iterator"_s);
  if (!iterates(found)) error(ErrorDef::EInvalidIterator(found.toString()));
  return found;
}

}  // namespace vscript

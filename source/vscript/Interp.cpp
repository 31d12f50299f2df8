/*
 * Gives compiled scripts what they need besides registers: finding, assigning and declaring names,
 * creating objects, importing types and replacing operators. Instructions come in with a cache,
 * which locate() fills with the place of a name and which lookUp() and assign() then use. The
 * cache holds positions in tables, so it is valid only while shape() and the class of the attached
 * object stay the same. execute() and evaluate() go the other way: they have a syntax tree
 * compiled and hand the code to this thread's Machine. error() throws, with the position of the
 * running node.
 */
#include "vscript/Interp.h"

#include <algorithm>
#include <bit>

#include "runtime/Reflect.h"
#include "runtime/StringTools.h"
#include "runtime/Trace.h"
#include "vscript/Compiler.h"
#include "vscript/CustomClassHandler.h"
#include "vscript/Precedence.h"

namespace vscript {

namespace {

// The default trace(), which hosts may replace.
const Function& presetTrace() {
  // One function serves all interpreters, so it asks at each call which one is running. For
  // trace("a", 1, 2), shift() takes "a" as the message and leaves [1, 2] for customParams.
  static const Function function = variadic(Function([](Array<Value> values) {
    Interp* running = Machine::mine().running();
    Record position = running ? running->posInfos() : Record{{"fileName", "vscript"}, {"lineNumber", 0}};
    Value message = values.shift();
    if (values.length() > 0) position.set("customParams", values);
    traceOutput(message.toString(), position);
  }));
  return function;
}

// Function in Interp::binops (the map of replaceable operators) for an operator that no script has replaced.
class BuiltInOperator final : public FunctionObject {
 public:
  void construct(const Ref<Interp>& interp, const String& op) {
    interp_ = interp;
    op_ = op;
  }
  Value call(const Value* arguments, int count) override {
    if (count < 2) throwNullReference();
    // The operands arrive as syntax trees, not as values, so nothing has been evaluated yet. The
    // new node spans both operands but takes its file and line from the left one.
    auto left = arguments[0].to<Ref<Expr>>(), right = arguments[1].to<Ref<Expr>>();
    Ref<ExprDef> both = ExprDef::EBinop(op_, left, right);
    return interp_->evaluate(make<Expr>(both, left->pmin, right->pmax, left->origin, left->line), true, true);
  }
  // The interpreter's binops map holds this object, and this object holds the interpreter. The
  // collector must be told of the reference to see that cycle.
  void trace(Tracer& tracer) override { tracer(interp_); }

 private:
  Ref<Interp> interp_;
  String op_;
};

// An operator defined by assignOp(). It evaluates the target's parts only once: "a().b += c" calls a() once.
class CustomAssignment final : public FunctionObject {
 public:
  void construct(const Ref<Interp>& interp, const String& op, const Function& combine) {
    interp_ = interp;
    op_ = op;
    combine_ = combine;
  }
  Value call(const Value* arguments, int count) override {
    if (count < 2) throwNullReference();
    auto place = arguments[0].to<Ref<Expr>>(), right = arguments[1].to<Ref<Expr>>();
    // Keeps the original target in "at", because "place" is replaced below while new nodes still
    // need the old position.
    const auto node = [&, at = place](const Ref<ExprDef>& e) {
      return make<Expr>(e, at->pmin, right->pmax, at->origin, at->line);
    };
    const auto known = [&](const Value& value) { return node(ExprDef::EConst(Const::known(value))); };
    const Ref<ExprDef> e = place->e;
    if (e->kind() == ExprDef::Kind::EField) {
      const Value object = interp_->expr(e->expr(0));
      // For "a?.b += c" with a null "a", the result is null and "c" isn't evaluated. The rebuilt
      // field access can therefore be an ordinary one.
      if (object.isNull() && e->get<bool>(2)) return {};
      place = node(ExprDef::EField(known(object), e->get<String>(1), false));
    } else if (e->kind() == ExprDef::Kind::EArray) {
      const Ref<Expr> list = known(interp_->expr(e->expr(0)));
      // The list is evaluated before the index, in separate statements, because C++ doesn't fix
      // the order in which function arguments are evaluated.
      place = node(ExprDef::EArray(list, known(interp_->expr(e->expr(1)))));
    } else if (e->kind() != ExprDef::Kind::EIdent) {
      interp_->error(ErrorDef::EInvalidOp(op_));
    }
    // "a[i] += c" becomes "list[index] = combine(list[index], c)", where list and index are
    // constants that hold the values found above. A plain identifier is used twice as it is, since
    // reading it again repeats no call.
    const Ref<Expr> result = node(ExprDef::ECall(known(combine_), {place, right}));
    return interp_->evaluate(node(ExprDef::EBinop("="_s, place, result)), true, true);
  }
  void trace(Tracer& tracer) override {
    tracer(interp_);
    tracer(combine_);
  }

 private:
  Ref<Interp> interp_;
  String op_;
  Function combine_;
};

// The map must not be null. An empty scope is therefore represented by an empty map, such as
// "nothing" for inherited.
Table& tableOf(const Variables& map) { return map.object()->table(); }

}  // namespace

void Interp::construct() { resetVariables(); }

// Makes new maps instead of clearing the old ones, which other scripts may share. A host that
// shares publicVariables or staticVariables must set them again afterwards. The attached object
// and the replaced operators stay.
void Interp::resetVariables() {
  customClasses = Variables::make();
  variables = Variables{{"null"_s, Value()}, {"true"_s, true}, {"false"_s, false}, {"trace"_s, presetTrace()}};
  publicVariables = Variables::make();
  staticVariables = Variables::make();
  inherited = nothing;
}

// Merges the inherited variables into the map, because callers expect it to be complete. Leaves out those that the
// object's own public and static variables hide.
Variables Interp::get_variables() {
  // Emptying inherited first means that the merge happens once. Hidden names must be left out
  // because variables is searched before the public and static maps: a merged value would suddenly
  // win over them.
  for (auto [name, value] : std::exchange(inherited, nothing))
    if (!variables.exists(name) && !publicVariables.exists(name) && !staticVariables.exists(name))
      variables.set(name, value);
  return variables;
}

Variables Interp::set_variables(const Variables& value) {
  // Otherwise the next get_variables() would merge the old inherited values into the new map.
  inherited = nothing;
  return variables = value;
}

Value Interp::set_scriptObject(const Value& value) {
  // Null detaches the object. Any other value must have a class.
  if (!value.isNull() && !Reflect::classOf(value)) throwNullReference();
  return scriptObject.value = value;
}

Array<String> Interp::get___instanceFields() {
  auto names = Array<String>::make();
  if (Class* type = Reflect::classOf(scriptObject))
    for (const String& name : type->memberNames()) names.push(name);
  return names;
}

// ---- Position and local variables of the running code

Ref<Expr> Interp::get_curExpr() {
  // This is the innermost frame of this interpreter, not of the thread. While a function of
  // another script runs, the result is the node from which this script called it.
  const Frame* frame = Machine::mine().frameOf(this);
  return frame ? const_cast<Expr*>(frame->code->nodeAt(frame->at)) : nullptr;
}

Record Interp::posInfos() {
  Ref<Expr> node = curExpr;
  if (!node) return Record{{"fileName", "vscript"}, {"lineNumber", 0}};
  return Record{{"fileName", node->origin}, {"lineNumber", node->line}};
}

int Interp::get_depth() { return Machine::mine().depthOf(this); }

Variables Interp::get_locals() {
  auto all = Variables::make();
  const Frame* frame = Machine::mine().frameOf(this);
  if (!frame) return all;
  // The position becomes an offset in instruction words, the unit in which the ranges of local
  // variables are given.
  int depth = this->depth, at = static_cast<int>(frame->at - frame->code->words.data());
  // Skips slots marked as removed, which hold no value. A variable that lives in a Cell is read
  // through it, so the map gets its value and not the Cell.
  auto add = [&](const String& name, const Value& slot, bool cell) {
    if (slot.isRemoved()) return;
    all.set(name, Record{{"r", cell ? static_cast<Cell*>(slot.rawObject())->value : slot}, {"depth", depth}});
  };
  // Captured variables go in first, so that a local variable of the same name replaces them.
  if (auto* function = static_cast<ScriptFunction*>(frame->function.object()))
    for (size_t i = 0; i < function->captured.size(); ++i)
      add(frame->code->captures[i].name, function->captured[i], frame->code->captures[i].cell);
  // A register belongs to a variable only from "from" up to, but not including, "to". Outside that
  // range it may hold something else.
  for (const Code::Local& local : frame->code->locals)
    if (local.from <= at && at < local.to) add(local.name, frame->base[local.reg], local.cell);
  return all;
}

Ref<Error> Interp::positioned(const Ref<ErrorDef>& kind, const Ref<Expr>& otherwise) {
  Ref<Expr> node = curExpr;
  // Needed when this interpreter has no frame yet. Machine::tooFew(), for example, fails before
  // the called function gets one, and passes the function's own node.
  if (!node) node = otherwise;
  if (!node) return make<Error>(kind, 0, 0, "vscript"_s, 0);
  return make<Error>(kind, node->pmin, node->pmax, node->origin, node->line);
}

void Interp::error(const Ref<ErrorDef>& kind) { throwValue(positioned(kind)); }

// ---- Running

Value Interp::execute(const Ref<Expr>& expr) {
  return Machine::mine().run(this, [&] { return Compiler::script(expr, hasOperators()); }, expr);
}

// Runs an expression in the current scope. Its code can use only the registers of the innermost frame, so it sees local
// variables only if that frame belongs to this interpreter.
Value Interp::evaluate(const Ref<Expr>& expr, bool builtIn, bool raises) {
  Machine& machine = Machine::mine();
  // This empty Code hides the member of the same name, which is an empty map. It stands in for the
  // surrounding code if there is none.
  static const Ref<Code> nothing = make<Code>();
  const Frame* around = machine.running() == this ? machine.innermost() : nullptr;
  const Code& code = around ? *around->code : *nothing;
  auto compile = [&] {
    Ref<Code> compiled = Compiler::within(expr, code, around ? around->at : nullptr, hasOperators(), builtIn);
    // Machine::recover() doesn't report errors of code with this flag but passes them on to the
    // caller.
    compiled->raises = raises;
    return compiled;
  };
  // With "raises", compiling happens before runCode(), so its errors go straight to the caller,
  // too. The new frame shares the registers of "around", which is how the expression reaches the
  // local variables.
  return raises ? machine.runCode(this, compile(), around) : machine.run(this, compile, expr, around);
}

// ---- Operators

Variables Interp::get_binops() {
  // Reading binops has a lasting effect: hasOperators() is true from then on, and Machine::enter()
  // switches each function to code that checks for replacements.
  if (!binops_) initOps();
  return binops_;
}

void Interp::initOps() {
  // Makes a new map, so one that a host fetched earlier no longer has any effect.
  binops_ = Variables::make();
  for (const auto& [op, priority] : Precedence::priorities())
    if (priority >= 0 && op != "=>"_s && op != "->"_s)  // "=>" and "->" are syntax, not operations
      binops_.set(String::intern(op.view()), make<BuiltInOperator>(this, String::intern(op.view())));
}

void Interp::assignOp(const String& op, const Function& fop) {
  // Goes through get_binops(), because binops_ is null until its first use.
  get_binops().set(op, make<CustomAssignment>(this, op, fop));
}

Function Interp::ownOperator(const String& op) {
  const Value* entry = tableOf(binops_).get(op);
  if (!entry) error(ErrorDef::EInvalidOp(op));
  // A null result tells the Operator instruction to go on with the built-in code that follows it.
  // Otherwise it calls the function and jumps over that code.
  return dynamic_cast<BuiltInOperator*>(entry->object()) ? Function() : entry->to<Function>();
}

// ---- Names

// Combined shape id of all maps, for inline caches. The rotations differ, so that the id also changes if a key moves to
// another map.
uint64_t Interp::shape() const {
  return ScriptScope::shape() ^ std::rotl(tableOf(publicVariables).shape(), 13) ^
         std::rotl(tableOf(staticVariables).shape(), 29) ^ std::rotl(tableOf(customClasses).shape(), 47);
}

// Finds out what the name refers to, unless the cached result is still valid.
void Interp::locate(GlobalCache& site) {
  const Value& object = scriptObject.value;
  uint64_t keys = this->shape();
  Class* type = object.isObject() && object.rawObject()->kind() <= Kind::Map ? object.rawObject()->getClass() : nullptr;
  // A result of Nowhere is searched for again each time, because an attached record can gain a
  // field without a change to any of the maps.
  if (site.shape == keys && site.type == type && site.place != GlobalCache::Nowhere) return;
  site.shape = keys;
  site.type = type;
  // The order is both the search order and the order of the GlobalCache::Place values, since the
  // index is cast to one below. Change them together.
  const Variables* maps[] = {&variables, &publicVariables, &staticVariables, &inherited, &customClasses};
  for (int i = 0; i < 5; ++i) {
    site.position = tableOf(*maps[i]).find(site.name);
    if (site.position < 0) continue;
    site.place = static_cast<GlobalCache::Place>(i);
    // Table::at() compares keys by address, so a key that a host has set is replaced by the interned string.
    if (i == GlobalCache::Variables) tableOf(variables).entry(site.position).key = site.name;
    return;
  }
  site.member = type ? type->member(site.name) : nullptr;
  // An unlisted member isn't cached as a property. It ends as Nowhere, and lookUp() then asks the
  // object for it by name.
  bool listed = site.member && !(site.member->row && site.member->row->flags & MemberRow::kUnlisted);
  site.place = listed                                      ? GlobalCache::Property
               : site.name == "this"_s && !object.isNull() ? GlobalCache::This
                                                           : GlobalCache::Nowhere;
}

Value Interp::lookUp(GlobalCache& site, bool mustExist) {
  locate(site);
  const Value& object = scriptObject.value;
  switch (site.place) {
    case GlobalCache::Variables: return tableOf(variables).entry(site.position).value;
    case GlobalCache::Public: return tableOf(publicVariables).entry(site.position).value;
    case GlobalCache::Static: return tableOf(staticVariables).entry(site.position).value;
    case GlobalCache::Inherited: return tableOf(inherited).entry(site.position).value;
    case GlobalCache::Classes: return tableOf(customClasses).entry(site.position).value;
    case GlobalCache::Property: return site.member->get(object);
    case GlobalCache::This: return object;
    case GlobalCache::Nowhere:
      // Fields found by name have no cached place, so they are fetched through reflection at each
      // access.
      if (Reflect::hasField(object, site.name)) return Reflect::field(object, site.name);
  }
  if (mustExist) error(ErrorDef::EUnknownVariable(site.name));
  return {};
}

Value Interp::resolve(const String& id, bool mustExist) {
  if (id.isNull()) return {};
  GlobalCache site;
  // Keys are compared by address in Table::at(), so the name must be the interned string. Trimming
  // comes first, as " x" and "x" would be different strings.
  site.name = StringTools::trim(id).interned();
  // Each entry is a record around the value, so a local variable that is null is still found and
  // doesn't fall through to a global one.
  if (Value local = locals->get(site.name)) return Reflect::field(local, "r"_s);
  return lookUp(site, mustExist);
}

static Value* shared(const Variables& map, const String& name, bool allowed) {
  return allowed ? tableOf(map).get(name) : nullptr;
}

void Interp::setVar(const String& name, const Value& value) {
  // The pointer leads into the table, so an existing shared variable is overwritten for all
  // scripts that use the map. If the flags forbid it, the value goes to this script's variables
  // and hides the shared one from then on.
  Value* place = shared(staticVariables, name, allowStaticVariables);
  if (!place) place = shared(publicVariables, name, allowPublicVariables);
  if (place)
    *place = value;
  else
    variables.object()->table().set(Value(name), value);
}

// Assigns to the variable or member that lookUp() finds. Read-only variables, such as inherited ones, aren't changed:
// setVar() creates a new variable that shadows them.
void Interp::assign(GlobalCache& site, const Value& value) {
  locate(site);
  if (site.place == GlobalCache::Variables) {
    tableOf(variables).entry(site.position).value = value;
  } else if (site.place == GlobalCache::Property) {
    // Only members with a row can be written directly. Others go through set() even if accessors
    // are bypassed.
    bool plain = isBypassAccessor && site.member->row;
    plain ? site.member->write(scriptObject, value) : site.member->set(scriptObject, value);
  } else if (site.place == GlobalCache::Nowhere && objectAs<RecordObject>(scriptObject.value.object())) {
    // An unknown name becomes a field of the attached object if that is a record. With any other
    // object, or none, "x = 1" creates a script variable.
    Reflect::setField(scriptObject, site.name, value);
  } else {
    setVar(site.name, value);
  }
}

void Interp::declare(const GlobalCache& site, const Value& value) {
  if (site.isStatic) {
    // The first declaration wins: a script that runs again, or a second one with the same static
    // variable, keeps the current value.
    if (tableOf(staticVariables).find(site.name) < 0) staticVariables.set(site.name, value);
  } else {
    (site.isPublic ? publicVariables : variables).set(site.name, value);
  }
}

void Interp::declareFunction(const GlobalCache& site, const Value& value) {
  // Static comes before public, and a modifier that isn't allowed is ignored. A static public
  // function goes to publicVariables if only those are allowed. Unlike a static variable, a
  // function replaces an earlier one of its name.
  Variables& map = site.isStatic && allowStaticVariables   ? staticVariables
                   : site.isPublic && allowPublicVariables ? publicVariables
                                                           : variables;
  map.set(site.name, value);
}

// ---- Classes

void Interp::declareClass(const ExprDef& e) {
  String name = e.get<String>(0);
  if (customClasses.exists(name)) error(ErrorDef::EAlreadyExistingClass(name));
  // The full name of an imported class; other names are returned unchanged.
  auto full = [&](const String& name) {
    // After "import a.b.Base", the variable Base holds the class, so "extends Base" is stored as
    // a.b.Base. A missing base class has a null name, which stays null.
    const Value* known = name ? findVariable(name) : nullptr;
    auto* type = known ? objectAs<Class>(known->object()) : nullptr;
    return type ? type->name() : name;
  };
  auto interfaces = Array<String>::make();
  if (auto names = e.get<Array<String>>(3))
    for (const String& one : names) interfaces.push(full(one));
  customClasses.set(name, make<CustomClassHandler>(this, name, e.exprs(1), full(e.get<String>(2)), interfaces));
}

Value Interp::cnew(const String& cl, const Array<Value>& args) {
  Array<Value> arguments = args ? args : Array<Value>::make();
  return create(resolve(cl), cl, arguments.object()->data(), arguments.length());
}

Value Interp::create(const Value& type, const String& name, const Value* arguments, int count) {
  // Only a null "type" falls back to the engine class of that name. A variable that holds
  // something else is never overruled by it.
  auto* known = type.isNull() ? Class::byName(name) : objectAs<Class>(type.object());
  if (known) return known->create(arguments, count);
  if (auto* handler = objectAs<IVScriptCustomConstructor>(type.object())) {
    // The arguments may lie in the machine's registers, so the handler gets them in an array of
    // its own.
    auto all = Array<Value>::make();
    for (int i = 0; i < count; ++i) all.push(arguments[i]);
    return handler->hnew(all);
  }
  // Neither a variable nor an engine class was found: the result is null, not an error.
  if (type.isNull()) return {};
  throwError("Invalid class");
}

// Record with the constructors of an enum: values, or functions for constructors with arguments.
static Value constructorsOf(Enum* type) {
  Record all = Record::make();
  for (int i = 0; i < type->count(); ++i) all.set(type->constructorName(i), type->constructor(i));
  return all;
}

void Interp::import(const ExprDef& e) {
  if (!importEnabled) return;
  auto parts = Array<String>::make();
  for (const String& part : e.get<String>(0).split("."_s)) parts.push(StringTools::trim(part));
  // The second attempt removes a part, but importFailedCallback must get the name as it was
  // written.
  auto written = parts.copy();
  String alias = e.get<String>(1), target = alias ? alias : parts.last();
  // An existing variable wins, so importing twice does nothing, and a host can put its own value
  // in place of a type.
  if (findVariable(target)) return;

  Value found;
  for (int attempt = 0; attempt < 2 && !found; ++attempt) {
    // A type may be named through the module that declares it: a.b.Module.Type is a.b.Type.
    if (attempt == 1) {
      if (parts.length() < 2) break;
      // Removes the last part but one: Module.Type becomes Type. A name with a single part has no
      // module, so the loop ends before this.
      parts.removeAt(parts.length() - 2);
    }
    String name = parts.join("."_s);
    // Checked before the lookup and for both spellings, so blocking a.b.Type also stops
    // a.b.Module.Type. A blocked import ends silently and leaves the name undefined.
    if (importBlocklist && importBlocklist.contains(name)) return;
    if (Enum* type = Enum::byName(name))
      found = constructorsOf(type);
    else if (Class* type = Class::byName(name))
      found = type;
    else
      found = Class::byName(name + "_HSC"_s);
  }
  if (!found) {
    if (importFailedCallback && importFailedCallback(written).toBool()) return;
    error(ErrorDef::EInvalidClass(e.get<String>(0)));
  }
  // The key is interned because Table::at() compares addresses.
  variables.set(target.interned(), found);
}

}  // namespace vscript

#include "vscript/CustomClassHandler.h"

#include "runtime/Advice.h"
#include "runtime/Reflect.h"
#include "vscript/Compiler.h"
#include "vscript/Nodes.h"

namespace vscript {

// Whether objects of the class may inherit a script's variable with this name: their own members take precedence.
static bool mayInherit(Class* type, const Value& name) {
  const Member* member = type->member(String(name.rawString()));
  return !member || (member->row && member->row->flags & MemberRow::kUnlisted);
}

void CustomClassHandler::construct(const Ref<Interp>& ogInterp, const String& name, const Array<Ref<Expr>>& fields,
                                   const String& extend, const Array<String>& interfaces) {
  this->ogInterp = ogInterp;
  this->name = name;
  this->fields = fields;
  this->extend = extend;
  this->interfaces = interfaces;
}

Value CustomClassHandler::hnew(const Array<Value>& args) {
  Machine::mine().checkNative();
  Class* type = extend ? Class::byName(extend + "_HSX"_s) : classOf<TemplateClass>();
  if (!type) {
    advise(Class::byName(extend) ? "Scripts can't extend "_s + extend
                                 : extend + " needs an import in the file that declares "_s + name +
                                       ". Only engine classes can be extended"_s);
    ogInterp->error(ErrorDef::EInvalidClass(extend));
  }
  auto interp = make<Interp>();
  interp->errorHandler = ogInterp->errorHandler;
  interp->scriptClass = this;
  if (body_.empty())
    for (const Ref<Expr>& field : fields) {
      body_.push_back(Compiler::script(field));
      collectNames(field);
    }

  // The base class's constructor runs before the object has its interpreter, so it never calls a script's overrides.
  Array<Value> arguments = args ? args : Array<Value>::make();
  Value object = type->create(arguments.object()->data(), arguments.length());
  interp->variables = Variables::make();
  const Variables inherited = known(type);
  interp->inherited = withTopLevelNames(inherited, type);
  for (const Ref<Code>& code : body_) Machine::mine().run(interp, [&] { return code; });

  interp->inherited = inherited;
  interp->variables.set("super"_s, staticHandler);
  Reflect::setField(object, "__interp"_s, interp);
  interp->scriptObject = object;
  if (Value constructor = interp->variables.get("new"_s)) Reflect::callMethod(nullptr, constructor, arguments);
  return object;
}

Value CustomClassHandler::recreate(Object* object) {
  auto* scripted = dynamic_cast<IVScriptCustomBehaviour*>(object);
  auto* interp = scripted ? dynamic_cast<Interp*>(scripted->scriptScope()) : nullptr;
  Ref<CustomClassHandler> handler = interp ? interp->scriptClass : nullptr;
  if (!handler) return {};
  auto now = handler->ogInterp->customClasses.get(handler->name).to<Ref<CustomClassHandler>>();
  return (now ? now : handler)->hnew(Array<Value>::make());
}

void CustomClassHandler::collectNames(const Ref<Expr>& node) {
  Machine::mine().checkNative();
  const ExprDef& e = *node->e;
  if (e.kind() == ExprDef::Kind::EIdent || e.kind() == ExprDef::Kind::ENew) names_.insert(e.get<String>(0));
  if (e.kind() == ExprDef::Kind::EField) names_.insert(e.get<String>(1));
  eachChild(e, [this](const Ref<Expr>& child) { collectNames(child); });
}

// Returns the variables that a new object inherits from the script. Leaves out variables with the name of one of the
// object's members. Also leaves out variables that the class's code never uses (except functions and classes): a script
// may store its objects in an array, and if each new object inherited that array, it would keep all earlier objects
// alive. Objects that are created while the script's variables don't change share one map.
const Variables& CustomClassHandler::known(Class* type) {
  const Table& now = ogInterp->variables.object()->table();
  bool same = known_ && shape_ == now.shape();
  for (size_t i = 0; same && i < seen_.size(); ++i) {
    const auto& [position, before] = seen_[i];
    const Value& value = now.entry(position).value;
    same = before.tag() == value.tag() && before == value;
  }
  if (same) return known_;
  known_ = Variables::make();
  shape_ = now.shape();
  seen_.clear();
  auto inherit = [&](const Value& name, const Value& value) {
    Object* object = value.object();
    bool lasting = value.isNull() || (object && object->kind() >= Kind::Function);
    if (!lasting && !names_.count(String(name.rawString()))) return false;
    if (mayInherit(type, name)) known_.object()->table().set(name, value);
    return true;
  };
  // The variables that ogInterp has inherited itself: it belongs to an object if a method declares the class.
  for (const auto& [name, value] : ogInterp->inherited) inherit(name, value);
  for (int i = now.next(-1); i >= 0; i = now.next(i)) {
    const Table::Entry& entry = now.entry(i);
    if (inherit(entry.key, entry.value)) seen_.push_back({i, entry.value});
  }
  return known_;
}

// Adds the local variables of the script's top level, and its public variables, if an object is created there: the
// initial values of its variables may use them.
Variables CustomClassHandler::withTopLevelNames(const Variables& inherited, Class* type) const {
  const Frame* frame = Machine::mine().innermost();
  if (frame->interp != ogInterp || !frame->code->top) return inherited;
  Variables all = inherited.copy();
  auto add = [&](const String& name, const Value& value) {
    if (!all.exists(name) && mayInherit(type, name)) all.set(name, value);
  };
  for (auto [name, local] : ogInterp->locals) add(name, Reflect::field(local, "r"_s));
  for (auto [name, value] : ogInterp->publicVariables) add(name, value);
  return all;
}

}  // namespace vscript

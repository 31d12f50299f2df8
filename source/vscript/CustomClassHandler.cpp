#include "vscript/CustomClassHandler.h"

#include "runtime/Reflect.h"
#include "vscript/Compiler.h"

namespace vscript {

void CustomClassHandler::construct(const Ref<Interp>& ogInterp, const String& name,
                                   const Array<Ref<Expr>>& fields, const String& extend,
                                   const Array<String>& interfaces) {
  this->ogInterp = ogInterp;
  this->name = name;
  this->fields = fields;
  this->extend = extend;
  this->interfaces = interfaces;
}

Value CustomClassHandler::hnew(const Array<Value>& args) {
  Machine::mine().checkNative();
  Class* type = extend ? Class::byName(extend + "_HSX"_s) : classOf<TemplateClass>();
  if (!type) ogInterp->error(ErrorDef::EInvalidClass(extend));
  auto interp = make<Interp>();
  interp->errorHandler = ogInterp->errorHandler;

  // The base's constructor runs before there is a script side: what it calls is all compiled.
  Array<Value> arguments = args ? args : Array<Value>::make();
  Value object = type->create(arguments.object()->data(), arguments.length());
  std::vector<Value> borrowed = seed(*interp, type);
  if (body_.empty())
    for (const Ref<Expr>& field : fields) body_.push_back(Compiler::script(field));
  for (const Ref<Code>& code : body_) Machine::mine().run(interp, [&] { return code; });

  for (const Value& name : borrowed) interp->variables.object()->remove(name);
  interp->variables.set("super"_s, staticHandler);
  Reflect::setField(object, "__interp"_s, interp);
  interp->scriptObject = object;
  if (Value constructor = interp->variables.get("new"_s)) Reflect::callMethod(nullptr, constructor, arguments);
  return object;
}

// The new interpreter knows what the script knows, except where the object has a member of that name.
// What only the script's top level sees is known while the class body runs: those names are the result.
std::vector<Value> CustomClassHandler::seed(Interp& interp, Class* type) {
  const Table& known = ogInterp->variables.object()->table();
  Table& own = interp.variables.object()->table();
  auto isFree = [&](const Value& name) {
    const Member* member = type->member(String(name.rawString()));
    return !member || (member->row && member->row->flags & MemberRow::kUnlisted);
  };
  for (int i = known.next(-1); i >= 0; i = known.next(i))
    if (const Value& name = known.entry(i).key; isFree(name)) own.set(name, known.entry(i).value);
  std::vector<Value> borrowed;
  const Frame* frame = Machine::mine().innermost();
  if (frame->interp != ogInterp || !frame->code->top) return borrowed;
  auto borrow = [&](const String& name, const Value& value) {
    if (own.find(name) >= 0 || !isFree(name)) return;
    own.set(name, value);
    borrowed.push_back(name);
  };
  for (auto [name, local] : ogInterp->locals) borrow(name, Reflect::field(local, "r"_s));
  for (auto [name, value] : ogInterp->publicVariables) borrow(name, value);
  return borrowed;
}

}  // namespace vscript

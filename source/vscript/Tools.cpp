#include "vscript/Tools.h"

namespace vscript {

namespace {

// Returns an argument of an ExprDef, with each node in it replaced by the result of f. An argument is a node, a list, a
// name, a flag or a type. Lists contain nodes, except those of EFunction, EObject and ESwitch.
Value mapped(const ExprDef& def, int argument, const Function& f) {
  const Value& value = def[argument];
  Object* object = value.object();
  if (!object || object->kind() == Kind::EnumValue) return value;
  auto child = [&](const Value& node) { return f(node.to<Ref<Expr>>()).to<Ref<Expr>>(); };
  auto* list = objectAs<ArrayObject>(object);
  if (!list) return child(value);

  switch (def.kind()) {
    case ExprDef::Kind::EFunction: return value;
    case ExprDef::Kind::EObject: {
      auto fields = Array<Ref<ObjectField>>::make();
      for (const Ref<ObjectField>& field : def.get<Array<Ref<ObjectField>>>(argument))
        fields.push(make<ObjectField>(field->name, child(field->e)));
      return fields;
    }
    case ExprDef::Kind::ESwitch: {
      auto cases = Array<Ref<SwitchCase>>::make();
      for (const Ref<SwitchCase>& one : def.get<Array<Ref<SwitchCase>>>(argument)) {
        auto values = Array<Ref<Expr>>::make();
        for (const Ref<Expr>& each : one->values) values.push(child(each));
        cases.push(make<SwitchCase>(values, child(one->expr)));
      }
      return cases;
    }
    default: {
      auto items = Array<Value>::make();
      for (const Value& item : Array<Value>(Ref(list))) items.push(item.isObject() ? Value(child(item)) : item);
      return items;
    }
  }
}

}  // namespace

void Tools::iter(const Ref<Expr>& e, const Function& f) {
  map(e, [&](const Ref<Expr>& child) {
    f(child);
    return child;
  });
}

Ref<Expr> Tools::map(const Ref<Expr>& e, const Function& f) {
  const ExprDef& def = *e->e;
  bool leaf = true;
  Value arguments[8];
  for (int i = 0; i < def.count(); ++i) {
    arguments[i] = mapped(def, i, f);
    leaf = leaf && (!def[i].isObject() || def[i].object()->kind() == Kind::EnumValue);
  }
  return mk(leaf ? e->e : def.type()->create(def.index(), arguments, def.count()).to<Ref<ExprDef>>(), e);
}

Ref<ExprDef> Tools::expr(const Ref<Expr>& e) { return e->e; }

Ref<Expr> Tools::mk(const Ref<ExprDef>& e, const Ref<Expr>& p) {
  return make<Expr>(e, p->pmin, p->pmax, p->origin, p->line);
}

}  // namespace vscript

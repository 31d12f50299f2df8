// The interpreter of one script, or of one object of a script class: its variables, the object it is
// attached to, and what becomes of its errors. Scripts run as code for the Machine; here is what that
// code needs beyond registers, and what hosts and other scripts call.
//
// Nobody walks the tree, so there are none of the methods that such a walk consists of (assign, increment,
// checkIsType): another meaning for an operator goes into binops.
//
// A name is looked for among the locals, then in variables, publicVariables, staticVariables and
// customClasses, then on the attached object.
#pragma once

#include "vscript/Error.h"
#include "vscript/Extension.h"
#include "vscript/Machine.h"

namespace vscript {

class CustomClassHandler;
using Variables = Map<String, Value>;

class Interp : public ScriptScope {
 public:
  using Self = Interp;
  PROPERTY(Value, scriptObject);
  Variables customClasses;
  Variables publicVariables;           // hosts share this map among the scripts of a group,
  Variables staticVariables;           // and this one among all
  PROPERTY_READER(Variables, locals);  // as they are: name to {r: value, depth: of functions}
  PROPERTY_READER(Variables, binops);  // functions of two nodes, by operator; replaceable
  PROPERTY_READER(int, depth);
  bool isBypassAccessor = false;  // reads and writes get past accessors
  bool importEnabled = true;
  bool allowStaticVariables = false;
  bool allowPublicVariables = false;
  Array<String> importBlocklist = Array<String>::make();
  PROPERTY_READER(Array<String>, __instanceFields);
  PROPERTY_READER(Ref<Expr>, curExpr);         // what runs; null when nothing does
  Function errorHandler;                       // takes every Error; without it they go to the caller
  Function importFailedCallback;               // takes the parts of a name, returns whether it has provided it
  HIDDEN Ref<CustomClassHandler> scriptClass;  // whose object this is the script side of; null for a script
  // Hooks (object, name) and (object, name, value) for the class that a value is exactly of.
  static inline Variables getRedirects = Variables::make();
  static inline Variables setRedirects = Variables::make();

  void construct();
  void resetVariables();
  Variables get_variables();
  Variables set_variables(const Variables& value);
  Value set_scriptObject(const Value& value);
  Variables get_locals();
  int get_depth();
  Variables get_binops();
  void initOps();  // all as they were
  // An operator that combines the value of a place with another one and stores the result there, like "+=".
  void assignOp(const String& op, const Function& fop);
  Array<String> get___instanceFields();
  Ref<Expr> get_curExpr();
  Record posInfos();

  Value execute(const Ref<Expr>& expr);     // a whole script
  Value exprReturn(const Ref<Expr>& expr);  // in the middle of what runs, whose locals it sees
  Value expr(const Ref<Expr>& expr) { return exprReturn(expr); }
  Value resolve(const String& id, bool mustExist = true);
  void setVar(const String& name, const Value& value);
  virtual Value get(const Value& o, const String& f);
  virtual Value set(const Value& o, const String& f, const Value& v);
  Value fcall(const Value& o, const String& f, const Array<Value>& args);
  Value call(const Value& o, const Value& f, const Array<Value>& args);
  Value cnew(const String& cl, const Array<Value>& args);
  static bool isMap(const Value& o);
  static Value getMapValue(const Value& map, const Value& key);
  static void setMapValue(const Value& map, const Value& key, const Value& value);
  Value makeIterator(const Value& value, bool keyValue = false);
  [[noreturn]] void error(const Ref<ErrorDef>& kind);

  // For the machine. Each site belongs to one place in the code and learns what it meets there.
  HIDDEN Value lookUp(GlobalCache& site, bool mustExist = true);
  HIDDEN void assign(GlobalCache& site, const Value& value);  // "=" on a name that is no local
  HIDDEN void declare(const GlobalCache& site, const Value& value);
  HIDDEN void declareFunction(const GlobalCache& site, const Value& value);
  HIDDEN void declareClass(const ExprDef& e);
  HIDDEN void import(const ExprDef& e);
  HIDDEN Value create(GlobalCache& site, const Value* arguments, int count);

  HIDDEN Value read(const Value& o, FieldCache& site);
  HIDDEN Value write(const Value& o, FieldCache& site, const Value& value);
  // What a call of a field has to run: a row of the object's class ("super" stands for the attached
  // object), or else the function value that is returned.
  HIDDEN Value method(Value& o, FieldCache& site, const MemberRow*& row);
  HIDDEN bool hasOperators() const { return static_cast<bool>(binops_); }
  // What a script has put in the place of an operator; null when it is as it was.
  HIDDEN Function ownOperator(const String& op);
  HIDDEN Value evaluate(const Ref<Expr>& expr, bool builtIn);
  // Whether fields can be read, or written, without looking left or right.
  HIDDEN bool readsPlainly() const { return !isBypassAccessor && isEmpty(getRedirects); }
  HIDDEN bool writesPlainly() const { return !isBypassAccessor && isEmpty(setRedirects); }
  // An error at what runs, or at the other node when nothing does.
  HIDDEN Ref<Error> positioned(const Ref<ErrorDef>& kind, const Ref<Expr>& otherwise = {});

 private:
  uint64_t shape() const;
  void locate(GlobalCache& site);
  static bool isEmpty(const Variables& map) { return !map.object() || !map.object().get()->table().shape(); }
  static void fillCache(const Value& o, FieldCache& site);

  Variables binops_;  // null until somebody wants to see it: then operators ask it
};

}  // namespace vscript

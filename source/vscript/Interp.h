// The interpreter of one script, or of one object of a script class: its variables, the object it is attached to
// (scriptObject) and its error handling. The Machine runs the compiled code. This class provides what that code needs
// besides registers, and the functions that the interpreter's owner ("host") and other scripts call.
//
// There are no methods for single kinds of syntax tree nodes (assign, increment, checkIsType), because the tree is
// compiled. To change what an operator does, replace it in binops.
//
// A name is looked up in this order: local variables, variables, publicVariables, staticVariables, inherited,
// customClasses, members of the attached object.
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
  Variables publicVariables;           // shared by a group of scripts; set by the host
  Variables staticVariables;           // shared by all scripts; set by the host
  PROPERTY_READER(Variables, locals);  // a copy: name -> {r: value, depth: get_depth()}
  PROPERTY_READER(Variables, binops);  // operator -> function of two Expr, which scripts may replace
  PROPERTY_READER(int, depth);
  bool isBypassAccessor = false;  // fields are accessed without get_x and set_x
  bool importEnabled = true;
  bool allowStaticVariables = false;
  bool allowPublicVariables = false;
  Array<String> importBlocklist = Array<String>::make();
  PROPERTY_READER(Array<String>, __instanceFields);
  PROPERTY_READER(Ref<Expr>, curExpr);         // the syntax tree node that is running; null if none is
  Function errorHandler;                       // called with each Error; if null, errors are thrown to the caller
  Function importFailedCallback;               // gets the parts of the name; returns true if it did the import
  HIDDEN Ref<CustomClassHandler> scriptClass;  // of the object that owns this interpreter; null for a script
  // Hooks that replace reads (object, name) and writes (object, name, value) of fields, by exact class name.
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
  void initOps();  // restores the built-in operators
  // Defines an assignment operator like "+=". fop gets the old value and the right operand and returns the new value.
  void assignOp(const String& op, const Function& fop);
  Array<String> get___instanceFields();
  Ref<Expr> get_curExpr();
  Record posInfos();

  Value execute(const Ref<Expr>& expr);  // runs a whole script
  // Run an expression in the current scope, with its local variables. exprReturn() reports an error and returns null,
  // expr() throws it to the caller.
  Value exprReturn(const Ref<Expr>& expr) { return evaluate(expr, false, false); }
  Value expr(const Ref<Expr>& expr) { return evaluate(expr, false, true); }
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
  [[noreturn]] void rethrow(const Value& value) { throwValue(value); }

  // The next functions are for the Machine. A site is the inline cache of one instruction.
  HIDDEN Value lookUp(GlobalCache& site, bool mustExist = true);
  HIDDEN void assign(GlobalCache& site, const Value& value);  // "=" on a name other than a local variable
  HIDDEN void declare(const GlobalCache& site, const Value& value);
  HIDDEN void declareFunction(const GlobalCache& site, const Value& value);
  HIDDEN void declareClass(const ExprDef& e);
  HIDDEN void import(const ExprDef& e);
  // Runs "new name(...)". "type" is the value of that variable; if it is null, uses the engine class "name".
  HIDDEN Value create(const Value& type, const String& name, const Value* arguments, int count);

  HIDDEN Value read(const Value& o, FieldCache& site);
  HIDDEN Value write(const Value& o, FieldCache& site, const Value& value);
  // Finds the method for a call: sets "row" if it is a native one, else returns the function. If "o" is "super", it is
  // replaced by the attached object.
  HIDDEN Value findMethod(Value& o, FieldCache& site, const MemberRow*& row);
  HIDDEN bool hasOperators() const { return static_cast<bool>(binops_); }
  // The script's replacement for an operator; null if it is the built-in one. Throws if a script has removed it.
  HIDDEN Function ownOperator(const String& op);
  HIDDEN Value evaluate(const Ref<Expr>& expr, bool builtIn, bool raises);
  // Whether fields can be read, or written, directly: there are no hooks, and accessors aren't bypassed.
  HIDDEN bool readsPlainly() const { return !isBypassAccessor && isEmpty(getRedirects); }
  HIDDEN bool writesPlainly() const { return !isBypassAccessor && isEmpty(setRedirects); }
  // An Error with the position of the running node, or of "otherwise" if nothing runs.
  HIDDEN Ref<Error> positioned(const Ref<ErrorDef>& kind, const Ref<Expr>& otherwise = {});

 private:
  uint64_t shape() const;
  void locate(GlobalCache& site);
  static bool isEmpty(const Variables& map) { return !map.object() || !map.object().get()->table().shape(); }
  static void fillCache(const Value& o, FieldCache& site);

  Variables binops_;  // null until binops is first read; from then on, each operator checks this map for a replacement
};

}  // namespace vscript

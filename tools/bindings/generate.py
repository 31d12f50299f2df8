#!/usr/bin/python3
"""Generates the script bindings of every class from the headers.

Reads all headers below the --source folders with libclang. For each class derived from Object or
Abstract, it writes a class descriptor: the public fields, methods and statics in order of declaration,
and a function that reports the object's references to the garbage collector. For each class in
extensible.txt, it also writes a subclass whose virtual methods call the script's overrides. Members
with types that a Value can't hold are left out: only C++ can use them.

CMake passes the names of the output files, called groups: one per folder below jivo/, because those
headers change often, and a fixed number for the frameworks, whose classes are distributed evenly. A file
is only written if its text has changed, so that a build compiles no more than necessary.
"""
import argparse
import os
import sys
import zlib
from concurrent.futures import ProcessPoolExecutor
from multiprocessing import get_context

import clang.cindex as ci
from clang.cindex import AccessSpecifier, CursorKind as K, ExceptionSpecificationKind, TypeKind as T

SPREAD = 10  # number of output files for the frameworks, as in cmake/bindings.cmake
KEYWORDS = set(
    "alignas alignof and asm auto bool break case catch char class compl const constexpr continue "
    "default delete do double else enum explicit export extern false float for friend goto if inline "
    "int long mutable namespace new not operator or private protected public register return short "
    "signed sizeof static struct switch template this throw true try typedef typename typeof union unsigned "
    "using virtual void volatile while xor HIDDEN NULL BIG_ENDIAN "
    "LITTLE_ENDIAN".split())
HANDLES = {"String", "Value", "Function", "Record"}
TEMPLATES = {"Ref", "Lazy", "Array", "Map", "optional"}
ARITHMETIC = {T.BOOL, T.CHAR_U, T.UCHAR, T.USHORT, T.UINT, T.ULONG, T.ULONGLONG, T.CHAR_S, T.SCHAR,
              T.SHORT, T.INT, T.LONG, T.LONGLONG, T.FLOAT, T.DOUBLE}


def group_of(header):
    """Name of the output file for the classes of a header, without ".cpp"."""
    folder = os.path.dirname(header)
    if folder.startswith("jivo"):
        return folder.replace("/", "_")
    return f"framework_{zlib.crc32(header.encode()) % SPREAD}"


def script_name(name):
    """Removes the underscore from names like int_: scripts can use "int", which is a keyword in C++."""
    return name[:-1] if name.endswith("_") and name[:-1] in KEYWORDS else name


def is_marked(cursor, mark):
    return any(c.kind == K.ANNOTATE_ATTR and c.spelling == mark for c in cursor.get_children())


def is_tracing(member):
    """Whether a member is trace(Tracer&), which a class has if it reports its references itself."""
    return (member.kind == K.CXX_METHOD and member.spelling == "trace"
            and "Tracer" in "".join(a.type.spelling for a in member.get_arguments()))


def scope_of(cursor):
    """Namespaces and classes around a declaration."""
    names = []
    parent = cursor.semantic_parent
    while parent and parent.kind != K.TRANSLATION_UNIT:
        if parent.spelling:
            names.append(parent.spelling)
        parent = parent.semantic_parent
    return names[::-1]


def ancestors(cursor):
    """All direct and indirect base classes, each before its own bases."""
    for child in cursor.get_children():
        if child.kind == K.CXX_BASE_SPECIFIER:
            base = child.type.get_canonical().get_declaration().get_definition()
            if base is not None:
                yield base
                yield from ancestors(base)


class Class:
    def __init__(self, cursor, header):
        self.cursor = cursor
        self.header = header
        self.scope = scope_of(cursor)
        self.cpp = "::" + "::".join(self.scope + [cursor.spelling])
        notes = [c.spelling for c in cursor.get_children() if c.kind == K.ANNOTATE_ATTR]
        named = [n[5:] for n in notes if n.startswith("name:")]
        self.hidden = "hidden" in notes
        self.name = ".".join(self.scope + [named[0] if named else cursor.spelling])
        self.final = any(c.kind == K.CXX_FINAL_ATTR for c in cursor.get_children())
        self.bases = [c.type.get_canonical().get_declaration().get_definition()
                      for c in cursor.get_children() if c.kind == K.CXX_BASE_SPECIFIER]


class Generator:
    def __init__(self, roots):
        self.roots = [os.path.realpath(r) + "/" for r in roots]
        self.classes = {}
        self.enums = []
        self.extensible = {}  # class name: inherited methods that scripts may override, too
        self.kinds = {}
        self.uses = set()
        self.default_functions = {}  # functions that return default arguments, by the source text of these

    def own_header(self, cursor):
        file = cursor.location.file
        if not file:
            return None
        for root in self.roots:
            if file.name.startswith(root):
                return file.name[len(root):]
        return None

    # Kind of a class, by its bases: "object", "enum" (derived from EnumValue), "abstract" or None.
    def kind(self, cursor):
        if cursor is None:
            return None
        usr = cursor.get_usr()
        if usr not in self.kinds:
            name = "::".join(scope_of(cursor) + [cursor.spelling])
            if name in ("Object", "String"):
                found = "object"
            elif name == "EnumValue":
                found = "enum"
            elif name == "Abstract":
                found = "abstract"
            else:
                found = None
                for child in cursor.get_children():
                    if child.kind == K.CXX_BASE_SPECIFIER:
                        base = child.type.get_canonical().get_declaration()
                        found = found or self.kind(base.get_definition() or base)
            self.kinds[usr] = found
        return self.kinds[usr]

    def collect(self, cursor):
        for child in cursor.get_children():
            if child.kind == K.NAMESPACE:
                if child.spelling and (cursor.kind != K.TRANSLATION_UNIT or child.spelling != "std"):
                    self.collect(child)
                continue
            if child.kind not in (K.CLASS_DECL, K.STRUCT_DECL, K.ENUM_DECL) or not child.is_definition():
                continue
            header = self.own_header(child)
            if not header:
                continue
            if child.kind == K.ENUM_DECL:
                if child.is_scoped_enum() and not is_marked(child, "hidden"):
                    self.enums.append((child, header))
                continue
            kind = self.kind(child)
            interface = child.spelling[:1] == "I" and child.spelling[1:2].isupper() and kind is None
            if (kind or interface) and child.spelling != "Abstract":
                found = Class(child, header)
                if not found.hidden:
                    self.classes[child.get_usr()] = found

    # Whether a Value can hold the type. Adds the headers that the conversion needs to "uses".
    def bindable(self, type, outer=True):
        type = type.get_canonical()
        if type.kind == T.LVALUEREFERENCE:
            if not type.get_pointee().is_const_qualified():
                return False
            type = type.get_pointee()
        elif type.kind == T.RVALUEREFERENCE:
            type = type.get_pointee()
        if type.kind == T.POINTER:
            return self.is_object_type(type.get_pointee())
        if type.kind in ARITHMETIC:
            return True
        declaration = type.get_declaration()
        if type.kind == T.ENUM:
            self.need(declaration)
            return True
        if type.kind != T.RECORD:
            return False
        name = declaration.spelling
        if name in HANDLES and not scope_of(declaration):
            return True
        if self.is_view(declaration):
            self.need(declaration)
            return True
        if name not in TEMPLATES:
            return False
        arguments = [type.get_template_argument_type(i) for i in range(type.get_num_template_arguments())]
        if name in ("Ref", "Lazy"):
            return self.is_object_type(arguments[0])
        return all(self.bindable(a, False) for a in arguments)

    def is_view(self, declaration):
        """Whether this is a typed view of a record: a class derived from Record."""
        definition = declaration.get_definition()
        return definition is not None and any(
            c.spelling == "Record" and not scope_of(c) for c in ancestors(definition))

    def is_object_type(self, type):
        declaration = type.get_declaration()
        definition = declaration.get_definition()
        if definition is None or not (self.kind(definition) or definition.get_usr() in self.classes):
            return False
        self.need(definition)
        return not type.is_const_qualified()

    def need(self, declaration):
        header = self.own_header(declaration)
        if header:
            self.uses.add(header)

    def members(self, cls):
        """Each field, static variable and method, and whether scripts may use it: public and not HIDDEN."""
        for child in cls.cursor.get_children():
            if child.kind not in (K.FIELD_DECL, K.VAR_DECL, K.CXX_METHOD) or not child.spelling:
                continue
            hidden = is_marked(child, "hidden")
            public = child.access_specifier in (AccessSpecifier.PUBLIC, AccessSpecifier.INVALID)
            yield child, public and not hidden

    def default_text(self, parameter):
        """Source text of the default argument, with full names, so that it compiles outside of the class."""
        if not any(child.kind.is_expression() for child in parameter.get_children()):
            return None  # in a macro, the tokens may include later code, and so a wrong "="
        tokens = list(parameter.get_tokens())
        at = next((i for i, t in enumerate(tokens) if t.spelling == "="), None)
        if at is None:
            return None
        references = {}
        for node in parameter.walk_preorder():
            if node.kind in (K.DECL_REF_EXPR, K.TYPE_REF) and node.referenced:
                references[node.location.offset] = node.referenced
        words = []
        for token in tokens[at + 1:]:
            word = token.spelling
            target = references.get(token.location.offset)
            if target is not None and words[-1:] not in (["."], ["->"]) and target.spelling == word:
                while words[-1:] == ["::"]:  # drop the qualifier: it may be valid only in the header
                    del words[-2:]
                word = "::" + "::".join(scope_of(target) + [word])
                self.need(target)
            words.append(word)
        text = ""
        for word in words:
            text += (" " if text and word[0].isalnum() and text[-1].isalnum() else "") + word
        return text

    def rows(self, cls, out, suffix):
        rows = []
        seen = set()
        methods = {m.spelling for m, visible in self.members(cls) if visible and m.kind == K.CXX_METHOD}
        guarded = any(is_marked(c, "guarded") for c in (cls.cursor, *ancestors(cls.cursor)))
        for member, visible in self.members(cls):
            name = member.spelling
            if not visible and member.kind == K.FIELD_DECL and f"get_{name}" in methods:
                rows.append(self.property_row(name, "MemberRow::kUnlisted"))
            if not visible or name in seen or name.startswith("operator") or name == "construct":
                continue
            target = f"&{cls.cpp}::{name}"
            if member.kind == K.CXX_METHOD:
                row = self.method_row(member, out, f"{suffix}_{len(rows)}")
                if row is None:
                    continue
                rows.append(row)
            elif self.property_type(member.type.get_canonical()) == "none":
                rows.append(self.property_row(name, "0" if member.kind == K.FIELD_DECL else "MemberRow::kStatic"))
            elif member.kind == K.FIELD_DECL:
                type = member.type.get_canonical()
                stored = self.property_type(type)
                if not self.bindable(stored or type):
                    continue
                part = f"{name}.value" if stored else name
                rows.append(self.field_row(script_name(name), "0", f"offsetof({cls.cpp}, {part})", "nullptr",
                                           stored or type, guarded and not is_marked(member, "optional")))
            else:
                if not self.bindable(member.type):
                    continue
                flags = "MemberRow::kStatic"
                if member.type.is_const_qualified():
                    flags += " | MemberRow::kConstant"
                rows.append(self.field_row(script_name(name), flags, "0", target, member.type.get_canonical(),
                                           guarded and not is_marked(member, "optional")))
            seen.add(name)
        if any("offsetof" in row for row in rows):  # offsets count from Object, so it must be the first base
            out.append(f"static_assert(offsetof({cls.cpp}, refs_) == offsetof(::Object, refs_));")
        return rows

    def property_row(self, name, flags):
        """A row that gives a property its index in the list of names, or hides it there. Accessors have their own."""
        return f'{{"{script_name(name)}", {flags}, 0, 0, 0, nullptr, nullptr, nullptr, nullptr, nullptr}}'

    def field_row(self, name, flags, offset, address, type, guarded=False):
        plain = type.spelling
        write = f"&{'GuardedField' if guarded else 'BindField'}<{plain}>::set"
        if type.is_const_qualified():
            plain = plain.removeprefix("const ")
            write = "nullptr"
        return f'{{"{name}", {flags}, 0, 0, {offset}, {address}, &BindField<{plain}>::get, {write}, nullptr, nullptr}}'

    def property_type(self, type):
        """Type of a stored property; "none" for one without storage; None for a plain field."""
        name = type.get_declaration().spelling
        if name == "StoredProperty":
            return type.get_template_argument_type(1)
        return "none" if name == "ComputedProperty" else None

    def defaults(self, parameters, out, suffix):
        """Number of parameters with default arguments, and the generated function that returns these."""
        texts = [self.default_text(p) for p in parameters]
        texts = texts[next((i for i, t in enumerate(texts) if t is not None), len(texts)):]
        if not texts:
            return 0, "nullptr"
        values = []
        for text, parameter in zip(texts, parameters[-len(texts):]):
            type = f"std::remove_cvref_t<{parameter.type.get_canonical().spelling}>"
            values.append(f"Value({type}{{}})" if text == "{}" else f"Value(static_cast<{type}>({text}))")
        values = ", ".join(values)
        if values not in self.default_functions:  # many methods share the same few
            self.default_functions[values] = f"&defaults_{suffix}"
            out.append(f"const Value* defaults_{suffix}() {{ static const Value all[] = {{{values}}}; return all; }}")
        return len(texts), self.default_functions[values]

    def non_null_mask(self, parameters, defaults):
        """Bit mask: bit i is set if parameter i is a pointer that must not be null."""
        return sum(1 << i for i, p in enumerate(parameters[:len(parameters) - defaults])
                   if p.type.get_canonical().kind == T.POINTER
                   and not any(c.kind == K.ANNOTATE_ATTR for c in p.get_children()))

    def callable(self, method):
        """Whether a Value can hold each argument and the result."""
        result = method.result_type
        return ((result.get_canonical().kind == T.VOID or self.bindable(result))
                and all(self.bindable(p.type) for p in method.get_arguments()))

    def method_row(self, member, out, suffix, name=None, marks=""):
        if not self.callable(member):
            return None
        parameters = list(member.get_arguments())
        # Names the class that declares the method, so that all classes that inherit it share one template instance.
        owner = "::" + "::".join(scope_of(member))
        target = f"&{owner}::{member.spelling}"
        flags = "MemberRow::kMethod" + marks
        defaults, table = self.defaults(parameters, out, suffix)
        mask = self.non_null_mask(parameters, defaults)
        # The full signature selects one of several overloads: scripts get the first, the others are for C++.
        spelled = ", ".join(p.type.get_canonical().spelling for p in parameters)
        result = member.result_type.get_canonical().spelling
        if member.is_static_method():
            flags += " | MemberRow::kStatic"
            bind = f"BindFunction<static_cast<{result} (*)({spelled})>({target}), {mask}>"
        else:
            const = " const" if member.is_const_method() else ""
            bind = f"BindMethod<{owner}, static_cast<{result} ({owner}::*)({spelled}){const}>({target}), {mask}>"
        return (f'{{"{name or script_name(member.spelling)}", {flags}, {len(parameters)}, {defaults}, '
                f"0, nullptr, nullptr, nullptr, &{bind}::call, {table}}}")

    def constructor(self, cursor):
        """The nearest "construct", own or inherited."""
        return next((child for scope in (cursor, *ancestors(cursor)) for child in scope.get_children()
                     if child.kind == K.CXX_METHOD and child.spelling == "construct"), None)

    def emit_constructor(self, cls, out, suffix):
        construct = self.constructor(cls.cursor)
        row = construct and self.method_row(construct, out, f"{suffix}_new", "new")
        if not row:
            return "nullptr"
        out.append(f"const MemberRow construct_{suffix} = {row};")
        return f"&construct_{suffix}"

    def references(self, type):
        """Whether a field of this type can hold references."""
        type = type.get_canonical()
        stored = self.property_type(type)
        if stored == "none":
            return False
        if stored is not None:
            type = stored.get_canonical()
        if type.kind != T.RECORD:
            return False
        name = type.get_declaration().spelling
        if name in ("Ref", "Lazy"):
            target = type.get_template_argument_type(0)
            if target.get_declaration().get_definition() is None:
                return False  # defined in a .cpp file: can't be traced, so this counts as a reference from outside
            self.is_object_type(target)  # includes the target's header, because tracing needs the complete class
        if name in ("Value", "Function", "Record", "Ref", "Lazy", "Array", "Map"):
            return True
        if self.is_view(type.get_declaration()):
            return True
        if name in ("vector", "deque", "pair"):
            return any(self.references(type.get_template_argument_type(i))
                       for i in range(min(2, type.get_num_template_arguments())))
        return False

    def trace(self, cls):
        fields = []
        for child in cls.cursor.get_children():
            if is_tracing(child):
                overrides = any(c.kind == K.CXX_OVERRIDE_ATTR for c in child.get_children())
                return None if overrides else "o.trace(t);"  # the base's descriptor calls an override
            if child.kind == K.FIELD_DECL and self.references(child.type):
                fields.append(f"t(o.{child.spelling});")
        return " ".join(fields) or None

    def emit_class(self, cls, out, classes):
        kind = self.kind(cls.cursor)
        self.need(cls.cursor)
        suffix = str(len(classes))
        rows = self.rows(cls, out, suffix)
        name = cls.name + ("_HSC" if kind == "abstract" else "")
        allocate = constructor = trace = "nullptr"
        if kind == "abstract":
            constructor = self.emit_constructor(cls, out, suffix)
        elif kind in ("object", "enum") and cls.name not in ("String", "Object"):
            if kind == "object" and cls.name not in ("Class", "Enum") and not cls.cursor.is_abstract_record():
                allocate = f"[]() -> Object* {{ return new {cls.cpp}(); }}"
                constructor = self.emit_constructor(cls, out, suffix)
            body = self.trace(cls)
            if body:
                trace = (f"[](Object* object, Tracer& t) {{ auto& o = static_cast<{cls.cpp}&>(*object); "
                         f"{body} }}")
        self.finish(cls, out, classes, suffix, name, rows, allocate, constructor, trace,
                    kind != "abstract")

    def finish(self, cls, out, classes, suffix, name, rows, allocate, constructor, trace, typed,
               cpp=None, bases=None):
        cpp = cpp or cls.cpp
        members = "nullptr"
        if rows:
            members = f"members_{suffix}"
            out.append(f"const MemberRow {members}[] = {{\n  " + ",\n  ".join(rows) + "};")
        base = "nullptr"
        interfaces = []
        for one in bases if bases is not None else cls.bases:
            if one is None:
                continue
            if self.kind(one) in ("object", "enum"):
                base = f"&ClassSlot<::{'::'.join(scope_of(one) + [one.spelling])}>::slot"
            elif one.get_usr() in self.classes:
                interfaces.append(f"&ClassSlot<{self.classes[one.get_usr()].cpp}>::slot")
        table = "nullptr"
        if interfaces:
            table = f"interfaces_{suffix}"
            out.append(f"Class** const {table}[] = {{{', '.join(interfaces)}, nullptr}};")
        type = f"&typeid({cpp})" if typed else "nullptr"
        classes.append(f'{{"{name}", {type}, &ClassSlot<{cpp}>::slot, {base}, {table}, {members}, {len(rows)}, '
                       f"{allocate}, {constructor}, {trace}}}")

    def overridable(self, cls):
        """The methods that a script may override, and whether the class already has hget and hset."""
        members = [m for m in cls.cursor.get_children() if m.kind == K.CXX_METHOD]
        known = {m.spelling for m in members}
        # Scripts may override these in all classes, even if the class only inherits them.
        expected = self.extensible[cls.name] | {"create", "update", "draw", "destroy"}
        for base in ancestors(cls.cursor):
            methods = [m for m in base.get_children() if m.kind == K.CXX_METHOD]
            members += [m for m in methods if m.spelling in expected - known]
            known |= {m.spelling for m in methods}
        has_own_access = "hget" in known
        # Leaves out protected methods, because a script's method that happens to have the same name must not replace
        # one, and noexcept methods, because a script's override may throw.
        return [m for m in members if m.is_virtual_method() and not is_tracing(m)
                and m.access_specifier == AccessSpecifier.PUBLIC
                and m.exception_specification_kind != ExceptionSpecificationKind.BASIC_NOEXCEPT
                and not any(c.kind in (K.CXX_FINAL_ATTR, K.ANNOTATE_ATTR) for c in m.get_children())
                and not (has_own_access and m.spelling in ("hget", "hset")) and self.callable(m)], has_own_access

    def emit_extension(self, cls, out, classes):
        """Writes the subclass through which a script extends a native class."""
        suffix = str(len(classes))
        name = cls.cursor.spelling
        members, has_own_access = self.overridable(cls)
        code, rows = [], []
        extension = f"{cls.cpp}_HSX"
        for member in members:
            method, shown = member.spelling, script_name(member.spelling)
            result = member.result_type.get_canonical().spelling
            types = [p.type.get_canonical().spelling for p in member.get_arguments()]
            const = " const" if member.is_const_method() else ""
            declared = ", ".join(f"{t} a{i}" for i, t in enumerate(types))
            passed = ", ".join(f"a{i}" if t.endswith("&") else f"static_cast<{t}&&>(a{i})" for i, t in enumerate(types))
            plain = "".join(f", a{i}" for i in range(len(types)))
            pure = member.is_pure_virtual_method()
            base = "throwError(\"Null Function Pointer\");" if pure else f"return {cls.cpp}::{method}({passed});"
            code.append(f"  {result} {method}({declared}){const} override {{ "
                        f'if (auto* f = vscript::overrideOf(__interp, "{shown}"_s)) '
                        f"return vscript::answerOf<{result}>(f{plain}); {base} }}")
            if not pure:
                rows.append(self.method_row(member, out, f"{suffix}_{len(rows)}", f"_HX_SUPER__{shown}",
                                            " | MemberRow::kUnlisted | MemberRow::kSuper"))
        if has_own_access:
            interface = ""
            code.append("  Ref<vscript::ScriptScope> __interp;")
        else:
            interface = ", public vscript::ScriptMade"
            code.append(f"  {name}_HSX() : vscript::ScriptMade(this) {{}}")
            behaviour = "vscript::IVScriptCustomBehaviour"
            for method, arity in (("hset", 2), ("hget", 1)):
                rows.append(f'{{"{method}", MemberRow::kMethod | MemberRow::kUnlisted, {arity}, 0, 0, nullptr, nullptr, '
                            f"nullptr, &BindMethod<{behaviour}, &{behaviour}::{method}>::call, nullptr}}")
        scope = "BindField<Ref<vscript::ScriptScope>>"
        rows.insert(0, f'{{"__interp", 0, 0, 0, offsetof({extension}, __interp), nullptr, &{scope}::get, '
                       f"&{scope}::set, nullptr, nullptr}}")
        space = "::".join(cls.scope)
        opening, closing = (f"namespace {space} {{", "}") if space else ("", "")
        out.append(f"}}  // namespace\n{opening}\nclass {name}_HSX final : public {cls.cpp}{interface} {{\n public:\n"
                   + "\n".join(code) + f"\n}};\n{closing}\nnamespace {{")
        constructor = self.emit_constructor(cls, out, suffix)
        trace = f"[](Object* o, Tracer& t) {{ t(static_cast<{extension}*>(o)->__interp); }}"
        bases = [cls.cursor]
        if not has_own_access:
            bases += [c.cursor for c in self.classes.values() if c.name == "vscript.IVScriptCustomBehaviour"]
        self.finish(cls, out, classes, suffix, cls.name + "_HSX", rows,
                    f"[]() -> Object* {{ return new {extension}(); }}", constructor, trace, True, extension, bases)

    def emit_enum_class(self, cursor, out, enums):
        self.need(cursor)
        cpp = "::" + "::".join(scope_of(cursor) + [cursor.spelling])
        names = [c.spelling for c in cursor.get_children() if c.kind == K.ENUM_CONSTANT_DECL]
        out.append(f"const char* const names_e{len(enums)}[] = {{"
                   + ", ".join(f'"{script_name(n)}"' for n in names) + ", nullptr};")
        enums.append(f'{{"{".".join(scope_of(cursor) + [cursor.spelling])}", &EnumSlot<{cpp}>::slot, '
                     f"names_e{len(enums)}, nullptr, {len(names)}}}")

    def emit_enum_value(self, cls, out, enums):
        """Writes a class derived from EnumValue. Its enum constructors are the static functions that return it."""
        suffix = f"e{len(enums)}"
        names, rows = [], []
        for member, visible in self.members(cls):
            if not visible or member.kind != K.CXX_METHOD or not member.is_static_method():
                continue
            result = member.result_type.get_canonical()
            if result.get_declaration().spelling != "Ref" or \
                    result.get_template_argument_type(0).get_declaration().get_usr() != cls.cursor.get_usr():
                continue
            row = self.method_row(member, out, f"{suffix}_e{len(rows)}")
            if row is None:
                sys.exit(f"{cls.name}.{member.spelling}: an enum constructor with types that scripts can't have")
            names.append(script_name(member.spelling))
            rows.append(row)
        if not rows:
            return
        out.append(f"const char* const names_{suffix}[] = {{" + ", ".join(f'"{n}"' for n in names) + "};")
        out.append(f"const MemberRow constructors_{suffix}[] = {{\n  " + ",\n  ".join(rows) + "};")
        enums.append(f'{{"{cls.name}", &EnumSlot<{cls.cpp}>::slot, names_{suffix}, constructors_{suffix}, '
                     f"{len(rows)}}}")


shared_input = None  # (generator, groups, output folder): the processes that write the files inherit it by fork


def write(group):
    generator, groups, folder = shared_input
    out, classes, enums = [], [], []
    generator.uses, generator.default_functions = {"runtime/Bind.h", "vscript/Extension.h"}, {}
    for cls in sorted(groups[group], key=lambda c: c.name):
        kind = generator.kind(cls.cursor)
        if kind == "enum" and cls.name != "EnumValue":
            generator.emit_enum_value(cls, out, enums)
        generator.emit_class(cls, out, classes)
        if cls.name in generator.extensible and kind == "object" and not cls.final:
            generator.emit_extension(cls, out, classes)
    for cursor, header in generator.enums:
        if group_of(header) == group:
            generator.emit_enum_class(cursor, out, enums)
    text = "// Written by tools/bindings from the headers.\n"
    text += "".join(f'#include "{h}"\n' for h in sorted(generator.uses))
    text += "namespace {\n" + "\n".join(out) + "\n"
    if classes or enums:
        text += "const ClassRow classes[] = {\n" + "".join(c + ",\n" for c in classes) + "{}};\n"
        text += "const EnumRow enums[] = {\n" + "".join(e + ",\n" for e in enums) + "{}};\n"
        # Runs before static objects are created, because make() needs their class descriptors.
        text += (f"[[gnu::constructor(101)]] void define() {{ Class::define(classes, {len(classes)}, enums, "
                 f"{len(enums)}); }}\n")
    text += "}  // namespace\n"
    path = os.path.join(folder, f"{group}.cpp")
    if not os.path.exists(path) or open(path).read() != text:
        with open(path, "w") as file:
            file.write(text)


def main():
    parser = argparse.ArgumentParser()
    parser.add_argument("--source", action="append", required=True)
    parser.add_argument("--out", required=True)
    parser.add_argument("--group", action="append", required=True, help="an output file")
    parser.add_argument("flags", nargs="*", help="for the compiler")
    options = parser.parse_args()
    here = os.path.dirname(os.path.abspath(__file__))

    headers = []
    for root in options.source:
        for folder, _, files in os.walk(root):
            headers += [os.path.relpath(os.path.join(folder, f), root) for f in files if f.endswith(".h")]
    headers = sorted(h for h in headers if not h.endswith("Bind.h"))
    umbrella = "".join(f'#include "{h}"\n' for h in headers)

    generator = Generator(options.source)
    flags = ["-x", "c++", "-std=c++20", "-DBINDINGS_PARSER", "-Wno-everything"]
    flags += [f"-I{os.path.realpath(r)}" for r in options.source] + options.flags
    unit = ci.Index.create().parse("all.cpp", flags, [("all.cpp", umbrella)],
                                   ci.TranslationUnit.PARSE_SKIP_FUNCTION_BODIES)
    errors = [d for d in unit.diagnostics if d.severity >= ci.Diagnostic.Error]
    for error in errors[:20]:
        print(f"{error.location.file}:{error.location.line}: error: {error.spelling}", file=sys.stderr)
    if errors:
        sys.exit(1)
    generator.collect(unit.cursor)

    extensible = generator.extensible
    for folder in [here] + options.source:  # the tests have a list of their own
        path = os.path.join(folder, "extensible.txt")
        if os.path.exists(path):
            with open(path) as file:
                for line in file:
                    if line.strip() and not line.startswith("#"):
                        package, names = line.split(":")
                        for name, *inherited in (entry.split("+") for entry in names.split()):
                            extensible[f"{package}.{name}"] = set(inherited)
    # Renaming or moving such a class would break all mods that extend it.
    if missing := sorted(extensible.keys() - {cls.name for cls in generator.classes.values()}):
        sys.exit(f"extensible.txt names classes that no header has: {', '.join(missing)}")

    os.makedirs(options.out, exist_ok=True)
    groups = {name: [] for name in options.group}
    for cls in generator.classes.values():
        groups[group_of(cls.header)].append(cls)
    global shared_input
    shared_input = generator, groups, options.out
    with ProcessPoolExecutor(mp_context=get_context("fork")) as pool:
        list(pool.map(write, groups))


if __name__ == "__main__":
    main()

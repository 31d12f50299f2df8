// Base class of everything that is shared by reference, and Ref, its reference-counted pointer.
//
// Objects are created in two steps: make<T>(args...) runs the C++ constructor, which only sets defaults, then
// construct(args...), which does the work. In construct, virtual calls reach overrides, and Ref(this) is safe. A
// class's construct must itself call the construct of its base class, at any point.
//
// Object must be the first, non-virtual base of every class. So a Ref can count references to a class that is only
// declared, and headers need no more than forward declarations.
#pragma once

#include <concepts>
#include <cstddef>
#include <string_view>
#include <type_traits>
#include <utility>

#include "runtime/Annotations.h"
#include "runtime/Error.h"
#include "runtime/Value.h"

class Class;

// Kinds of objects, for fast type checks: the runtime has to distinguish these very often.
enum class HIDDEN Kind : uint8_t { Instance, Array, Map, Record, Function, EnumValue, Class, Enum };

class Object {
 public:
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // The object's class at run time. If the C++ class has no descriptor, returns its nearest base that has one.
  HIDDEN Class* getClass() const noexcept { return class_ ? class_ : resolveClass(); }
  HIDDEN Kind kind() const noexcept { return kind_; }
  // Text form; by default the class name.
  virtual String toString();

  HIDDEN void retain() const noexcept { ++refs_; }
  HIDDEN void release() const noexcept {
    if (--refs_ == 0) const_cast<Object*>(this)->unreferenced();
  }
  HIDDEN uint32_t references() const noexcept { return refs_; }

  static void* operator new(size_t size);
  static void operator delete(void* memory, size_t size);

 protected:
  explicit Object(Kind kind = Kind::Instance);
  virtual ~Object();
  // Delays freeing this object to the end of the frame in which it loses its last reference. Game objects need that,
  // because their own methods may drop them: a note deletes itself in its update.
  void freeAfterFrame() noexcept { flags_ |= kDeferred; }
  // Excludes this object from incremental collection. For objects that must keep working although nothing refers to
  // them, such as listeners to frame events, which C++ calls through a raw pointer. Only a full collection frees such
  // an object; its destructor must remove the raw pointer.
  void skipIncremental() noexcept { flags_ |= kSkipIncremental; }
  // Finalizer, for cleanup that needs the object's fields: the collector clears the fields before the destructor runs.
  // The destructor must call finalize(), too, for objects that are freed by reference counting. So finalize() may run
  // twice.
  virtual void finalize() noexcept {}

 private:
  friend class Heap;
  friend class Tracer;
  friend class EnumValue;
  template <class T, class... Args>
  friend Ref<T> make(Args&&... args);
  friend class Class;
  template <class T>
  friend class Lazy;

  static constexpr uint8_t kDeferred = 1;         // freed at the end of the frame
  static constexpr uint8_t kWaiting = 2;          // in the list that Heap::endFrame() frees
  static constexpr uint8_t kSharedDefault = 4;    // the default object of a Lazy member
  static constexpr uint8_t kSkipIncremental = 8;  // see skipIncremental
  static constexpr uint8_t kListed = 16;          // in the list State::listed of Collector.cpp, at index internalRefs_
  static constexpr uint8_t kPartlyScanned = 32;   // the collector has scanned a part of the object
  void unreferenced() noexcept;
  Class* resolveClass() const noexcept;

  mutable uint32_t refs_ = 0;          // must directly follow the vtable pointer: Value accesses it at this offset
  mutable uint32_t internalRefs_ = 0;  // references counted by the collector; while kListed: index in State::listed
  mutable Class* class_ = nullptr;
  uint32_t index_ = 0;  // index in the list of all objects (State::all in Collector.cpp)
  uint8_t flags_ = 0;
  uint8_t mark_;  // the collector's mark: see Mark in Collector.cpp
  const Kind kind_;
};

// Like std::convertible_to, but without further templates, so it compiles faster: every file checks it hundreds of
// times.
template <class From, class To>
concept Becomes = requires(From from, void (&take)(To)) { take(from); };

// Intrusive reference-counted pointer. Using a null Ref throws "Null Object Reference", which scripts can catch.
template <class T>
class Ref {
 public:
  using Type = T;
  constexpr Ref() noexcept : pointer_(nullptr) {}
  constexpr Ref(std::nullptr_t) noexcept : pointer_(nullptr) {}
  Ref(T* pointer) noexcept : pointer_(pointer) { retain(); }
  Ref(const Ref& other) noexcept : pointer_(other.pointer_) { retain(); }
  Ref(Ref&& other) noexcept : pointer_(other.pointer_) { other.pointer_ = nullptr; }
  template <class U>
    requires(Becomes<U*, T*> && !std::same_as<U, T>)
  Ref(const Ref<U>& other) noexcept : pointer_(other.get()) {
    retain();
  }
  ~Ref() {
    if (pointer_) base()->release();
  }
  Ref& operator=(const Ref& other) noexcept {
    Ref copy(other);
    std::swap(pointer_, copy.pointer_);
    return *this;
  }
  Ref& operator=(Ref&& other) noexcept {
    Ref taken(std::move(other));
    std::swap(pointer_, taken.pointer_);
    return *this;
  }

  T* get() const noexcept { return pointer_; }
  T* operator->() const {
    if (!pointer_) [[unlikely]]
      throwNullReference();
    return pointer_;
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const noexcept { return pointer_ != nullptr; }
  operator T*() const noexcept { return pointer_; }
  // Cast to another class or interface; null if the object is of another type.
  template <class U>
  Ref<U> as() const {
    return dynamic_cast<U*>(pointer_);
  }

 private:
  friend class Tracer;
  // Object is every class's first base, so the address is the same even where T is only declared.
  Object* base() const noexcept { return reinterpret_cast<Object*>(pointer_); }
  void retain() const noexcept {
    if (pointer_) base()->retain();
  }
  T* pointer_;
};
template <class T>
Ref(T*) -> Ref<T>;

template <class T>
struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const noexcept { return std::hash<T*>()(ref.get()); }
};

// The kind of a C++ class's objects. Classes of kind Instance are distinguished by their descriptors.
template <class T>
struct KindOf {
  static constexpr Kind kind = Kind::Instance;
};

// Descriptor of a C++ class, set by Class::linkAll(). If a class has no descriptor, classOf() stores the descriptor of
// its nearest base class here.
template <class T>
struct ClassSlot {
  static inline Class* slot = nullptr;
};
Class* classOfType(const std::type_info& type) noexcept;
template <class T>
Class* classOf() noexcept {
  Class*& slot = ClassSlot<std::remove_const_t<T>>::slot;
  if (!slot) slot = classOfType(typeid(T));
  return slot;
}

template <class T, class... Args>
Ref<T> make(Args&&... args) {
  static_assert(std::derived_from<T, Object>);
  Ref<T> object(new T());
  object.get()->class_ = classOf<T>();
  if constexpr (sizeof...(Args) > 0 || requires(T& t) { t.construct(); })
    object.get()->construct(std::forward<Args>(args)...);
  return object;
}

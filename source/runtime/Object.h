// Base of everything that is shared by reference, and the Ref that counts the references.
//
// Two steps make an object: make<T>(args...) runs a C++ constructor that only sets defaults, then
// construct(args...), which does the work. There virtual calls reach overrides and Ref(this) is
// safe. A class calls its base's construct itself, wherever in its own it needs it.
//
// Every class has Object as its first base and inherits it plainly (not "virtual"), so a Ref can
// count without knowing the class: headers get by with forward declarations.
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

// The few kinds of objects that the runtime itself tells apart all the time.
enum class Kind : uint8_t { Instance, Array, Map, Record, Function, EnumValue, Class, Enum };

class Object {
 public:
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // The run-time class; for a C++ class without descriptor the nearest base that has one.
  HIDDEN Class* getClass() const noexcept { return class_ ? class_ : resolveClass(); }
  HIDDEN Kind kind() const noexcept { return kind_; }
  // Text form. The plain one is the class name.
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
  // Game objects are dropped in the middle of their own methods (a note deletes itself in its
  // update): one that called this lives until the frame is over, whoever lets go of it.
  void freeAfterFrame() noexcept { flags_ |= kDeferred; }
  // Somebody calls it by a plain pointer, so it must not fall silent in the middle of a screen: only a full
  // collection takes it.
  void skipIncremental() noexcept { flags_ |= kCalled; }
  // The collector clears the fields of what it frees, so a destructor no longer finds others that it should
  // tell. This comes before that; the destructor calls it too, for objects that go by themselves.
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

  static constexpr uint8_t kDeferred = 1;  // freed at the end of the frame
  static constexpr uint8_t kWaiting = 2;   // in the list of those
  static constexpr uint8_t kPattern = 4;   // stands for what nobody asked for yet: see Lazy.h
  static constexpr uint8_t kCalled = 8;    // see skipIncremental
  static constexpr uint8_t kListed = 16;   // in the collector's list, at "explained_"
  static constexpr uint8_t kOpen = 32;     // the collector is looking into it
  void unreferenced() noexcept;
  Class* resolveClass() const noexcept;

  mutable uint32_t refs_ = 0;       // right behind the vtable pointer: Value relies on it
  mutable uint32_t explained_ = 0;  // references that the running collection can account for
  mutable Class* class_ = nullptr;
  uint32_t index_ = 0;  // in the heap's list
  uint8_t flags_ = 0;
  uint8_t reached_;  // how far the collector is with it
  const Kind kind_;
};

// std::convertible_to means the same, but goes through templates of its own, and every file asks it hundreds of times.
template <class From, class To>
concept Becomes = requires(From from, void (&take)(To)) { take(from); };

// Counted reference. Using a null one throws "Null Object Reference", which scripts can catch.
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
  // The same object as another class or interface, null when it is none.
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

// The C++ class behind a kind; other classes are told apart by their descriptors.
template <class T>
struct KindOf {
  static constexpr Kind kind = Kind::Instance;
};

// The descriptor of a class; generated code fills it.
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

// Recursion guard for the text form of arrays, maps and records. A container that contains itself, directly or through
// other containers, is written as "..." where it occurs again.
//
//   RecursionGuard guard(this);
//   if (guard.isRecursive()) return "..."_s;
#pragma once

class RecursionGuard {
 public:
  explicit RecursionGuard(const void* who) noexcept
      : who_(who), outer_(innermost_), depth_(outer_ ? outer_->depth_ + 1 : 0) {
    innermost_ = this;
  }
  ~RecursionGuard() { innermost_ = outer_; }
  RecursionGuard(const RecursionGuard&) = delete;

  bool isRecursive() const noexcept {
    for (const RecursionGuard* other = outer_; other; other = other->outer_)
      if (other->who_ == who_) return true;
    return depth_ > 20;  // containers nested more deeply are written as "...", too: nobody reads them
  }

 private:
  static inline thread_local const RecursionGuard* innermost_ = nullptr;
  const void* who_;
  const RecursionGuard* outer_;
  int depth_;
};

// Texts of what holds others: lists, maps, records. One that holds itself, also by way of others, shows as "..."
// where it comes again.
//
//   Printing turn(this);
//   if (turn.again()) return "..."_s;
#pragma once

class Printing {
 public:
  explicit Printing(const void* who) noexcept : who_(who), outer_(innermost_), depth_(outer_ ? outer_->depth_ + 1 : 0) {
    innermost_ = this;
  }
  ~Printing() { innermost_ = outer_; }
  Printing(const Printing&) = delete;

  bool again() const noexcept {
    for (const Printing* other = outer_; other; other = other->outer_)
      if (other->who_ == who_) return true;
    return depth_ > 20;  // nobody reads that far
  }

 private:
  static inline thread_local const Printing* innermost_ = nullptr;
  const void* who_;
  const Printing* outer_;
  int depth_;
};

// Walks through a sorted list, of which a frame needs only the part around the present. Elements may come and go
// meanwhile, also by what the walk itself calls: none is left out or met twice. Walks may nest.
//
//   walks_.down(members.length(), [&](int at) {      // the earliest note stands last
//     if (timeOf(at) > now + limit) return false;    // so this ends the walk
//     ...
//   });
//   ...
//   members.removeAt(at);
//   walks_.removed(at);
//
// SortedArrayUtil sorts such a list, and finds where a part of it begins.
#pragma once

namespace jivo::backend::utils {

class Walks {
 public:
  // Visits the elements from "begin" to before "end", the last one first, until "visit" answers false.
  template <class Visit>
  void down(int end, Visit visit, int begin = 0) {
    for (Walk walk(*this, begin, end); walk.begin < walk.end;)
      if (!visit(--walk.end)) return;
  }
  template <class Visit>
  void up(int begin, int end, Visit visit) {
    for (Walk walk(*this, begin, end); walk.begin < walk.end;)
      if (!visit(walk.begin++)) return;
  }

  // For whoever changes the list: an element has left, or come to, that place.
  void removed(int at) {
    for (Walk* walk = innermost_; walk; walk = walk->outer) {
      if (at < walk->begin) --walk->begin;
      if (at < walk->end) --walk->end;
    }
  }
  void inserted(int at) {
    for (Walk* walk = innermost_; walk; walk = walk->outer) {
      if (at < walk->begin) ++walk->begin;
      if (at < walk->end) ++walk->end;
    }
  }

  bool running() const { return innermost_; }
  // What the innermost walk has yet to visit: from the first to before the second.
  int begin() const { return innermost_ ? innermost_->begin : 0; }
  int end() const { return innermost_ ? innermost_->end : 0; }

 private:
  struct Walk {
    Walk(Walks& walks, int begin, int end) : walks(walks), begin(begin), end(end), outer(walks.innermost_) {
      walks.innermost_ = this;
    }
    ~Walk() { walks.innermost_ = outer; }
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;
    Walks& walks;
    int begin, end;
    Walk* outer;
  };
  Walk* innermost_ = nullptr;
};

}  // namespace jivo::backend::utils

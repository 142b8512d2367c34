#pragma once

#include <cstddef>
#include <span>

namespace Orvo {

// Some records of a table, in load order; a light view that is passed by value. It holds until the table
// loads more. "None found" is an empty list.
template <class T>
class RecordList {
public:
  class Iterator {
  public:
    using value_type = T;
    using difference_type = std::ptrdiff_t;
    explicit Iterator(void* const* at = nullptr) : _at(at) {}
    T& operator*() const { return *static_cast<T*>(*_at); }
    T* operator->() const { return static_cast<T*>(*_at); }
    Iterator& operator++() { return ++_at, *this; }
    Iterator operator++(int) { return Iterator(_at++); }
    bool operator==(const Iterator&) const = default;

  private:
    void* const* _at;
  };

  RecordList() = default;
  explicit RecordList(std::span<void* const> records) : _records(records) {}

  bool IsEmpty() const { return _records.empty(); }
  int Count() const { return static_cast<int>(_records.size()); }
  T& operator[](int index) const { return *static_cast<T*>(_records[static_cast<std::size_t>(index)]); }
  T* First() const { return IsEmpty() ? nullptr : &(*this)[0]; }
  T* Last() const { return IsEmpty() ? nullptr : &(*this)[Count() - 1]; }
  Iterator begin() const { return Iterator(_records.data()); }
  Iterator end() const { return Iterator(_records.data() + _records.size()); }

private:
  std::span<void* const> _records;
};

}  // namespace Orvo

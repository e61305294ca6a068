#pragma once
#include <memory>
#include <utility>

// An optional value on the heap. Its type may be incomplete where the member is declared, so a change in that type
// recompiles only the files that use it. Copies are deep. Reading an absent value gives a default-constructed one;
// writing to it has no effect.
template <class T>
class HeapOptional {
 public:
  HeapOptional() = default;
  HeapOptional(T value) : _value(std::make_shared<T>(std::move(value))), _copy(&Copy) {}
  HeapOptional(const HeapOptional& other) : _value(other ? other._copy(*other._value) : nullptr), _copy(other._copy) {}
  HeapOptional(HeapOptional&&) noexcept = default;
  HeapOptional& operator=(HeapOptional other) noexcept {
    return std::swap(_value, other._value), std::swap(_copy, other._copy), *this;
  }

  explicit operator bool() const { return _value != nullptr; }
  T& operator*() { return _value ? *_value : Blank(); }
  const T& operator*() const { return _value ? *_value : Blank(); }
  T* operator->() { return &**this; }
  const T* operator->() const { return &**this; }

  T& emplace() { return *(*this = HeapOptional(T())); }
  void reset() { _value.reset(); }
  T value_or(T other) const { return _value ? *_value : std::move(other); }

 private:
  static std::shared_ptr<T> Copy(const T& value) { return std::make_shared<T>(value); }
  static T& Blank() {
    static thread_local T blank;
    return blank = T();
  }

  std::shared_ptr<T> _value;
  std::shared_ptr<T> (*_copy)(const T&) = nullptr;  // set where T is complete
};

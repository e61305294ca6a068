// A non-owning reference. It becomes null when the object is destroyed.
#pragma once
#include <optional>

#include "engine/base/owner.h"

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(T* object) : _object(object) {
    if (object) _life = object->Alive();
  }
  Ref(T& object) : Ref(&object) {}
  T* Get() const { return _object && !_life->Over() ? _object : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get(); }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

 private:
  T* _object = nullptr;
  std::optional<LifetimeFlag> _life;
};

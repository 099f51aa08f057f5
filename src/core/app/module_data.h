#pragma once

#include <memory>

#include "core/fwd.h"
#include "engine/fields/mapping.h"
#include "engine/world/world.h"

namespace ZRV::Modules {

// The settings that ship with a module: a record with a field table, stored in
// assets/modules/CLASS.json. On a phone, CLASS_Android.json or CLASS_iOS.json comes first.
class ModuleData {
 public:
  virtual ~ModuleData() = default;

  // The part that the remote configuration may replace.
  virtual Json ConfigObject() const { return {}; }

  // Null without a file, and for one that cannot be read, which is logged.
  template <class T>
  static std::shared_ptr<T> Load() {
    auto data = std::make_shared<T>();
    return Read(PlainName(TypeName<T>()), TypeOf<T>(), data.get()) ? data : nullptr;
  }

  // The world's instance. It holds the class's defaults until a load succeeds.
  template <class T>
  static T& Shared() {
    Slot<T>& slot = Service<Slot<T>>();
    if (slot.loaded) return slot.data;
    if (const std::shared_ptr<T> data = Load<T>()) slot = {std::move(*data), true};
    return slot.data;
  }

 private:
  template <class T>
  struct Slot {
    T data;
    bool loaded = false;
  };

  static bool Read(std::string_view className, const Type& type, void* data);
};

}  // namespace ZRV::Modules

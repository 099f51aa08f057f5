/*
 * Manages the anchor through which weak references see their object; it is created on first need.
 */
#include "engine/world/ref.h"

#include "engine/base/error.h"
#include "engine/base/type_name.h"

namespace engine {

Tracked::~Tracked() {
  if (!_anchor) return;
  _anchor->object = nullptr;
  if (--_anchor->holders == 0) delete _anchor;
}

void Tracked::Retire() { Anchor()->object = nullptr; }

RefAnchor* Tracked::Anchor() const {
  // The object counts as the first holder, so whichever lets go last deletes the anchor.
  if (!_anchor) _anchor = new RefAnchor{const_cast<Tracked*>(this), 1};
  return _anchor;
}

void AnyRef::ThrowEmpty(const std::type_info& pointerType) {
  throw NullReferenceError(
      fmt::format("The {} is not set, or was destroyed", TypeName(pointerType)));
}

}  // namespace engine

// Components that do nothing in the game. Scenes and templates may carry them for their authors'
// tools.

#include "core/fwd.h"
#include "engine/math/color.h"
#include "engine/world/component_class.h"

namespace Framework {
class CombineChildren final : public Component {};
}  // namespace Framework

namespace MeshPainter {
class SplatmapPaint final : public Component {};
}  // namespace MeshPainter

namespace Snapshot {
class PoseController final : public Component {};
}  // namespace Snapshot

class DrawTransformGizmo final : public Component {
 public:
  struct Info {
    float _size = 1;
    Color _color = Color::Rgb(0x0000FF);
    bool _fill = false;
    FIELDS(_size, _color, _fill)
  };

  bool _draw = false;
  Info gizmosInfo;
  FIELDS(_draw, gizmosInfo)
};

REGISTER_COMPONENT(Framework::CombineChildren);
REGISTER_COMPONENT(MeshPainter::SplatmapPaint);
REGISTER_COMPONENT(Snapshot::PoseController);
REGISTER_COMPONENT(DrawTransformGizmo);

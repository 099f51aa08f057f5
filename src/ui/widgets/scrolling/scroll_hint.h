#pragma once

#include "engine/canvas/graphics/graphic.h"
#include "ui/fwd.h"

namespace ui {

// On a scroll view or a list: shows that there is more. The builder adds it to every view.
class ScrollHint final : public Component {
 private:
  void OnLateFrame() override;

  std::optional<uint32_t> _seenRevision;
};

// What `ScrollHint` draws over the view: a shade at each edge behind which more content lies, and a
// thin bar that tells the position.
class ScrollShade final : public Graphic {
 public:
  // How far the content reaches beyond each edge of the view.
  void SetHidden(Padding hidden) { Change(_hidden, hidden); }

 private:
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;

  Padding _hidden;
};

}  // namespace ui

#pragma once

#include <memory>

#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/canvas/events/pointer_handlers.h"
#include "engine/math/color.h"
#include "ui/widget.h"

namespace engine {
class RawImage;
}

// A tank or a drone that turns inside a window, and that the player can turn himself. Only one
// window at a time may show a model.
class ModelPreview final : public ui::Widget, public IDragHandler {
 public:
  // The tank wears these customs; empty ids stand for none.
  void ShowTank(const std::shared_ptr<TankItem>& tank, UniqueId decal = {}, UniqueId pattern = {},
                UniqueId trail = {});
  void ShowDrone(const std::shared_ptr<DroneItem>& drone);
  // Call it when the window closes; being switched off does the same.
  void Hide();

 private:
  void OnDisabled() override { Hide(); }
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void Open(const Asset<Sprite>& picture);

  bool _open = false;
  Ref<Image> _picture;  // Shown if there is no display.
  Ref<engine::RawImage> _view;
  FIELDS(_picture, _view)
};

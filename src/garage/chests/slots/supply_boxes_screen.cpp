/*
 * Shows the supply boxes through the camera, either one slot or all of them. `ViewBox` and
 * `Overview` record the wanted slot in `_slot` and append the window if it isn't active. `Show`,
 * and a `ViewBox` on the open window, call `Focus`, which drives the camera. When the camera has
 * arrived, `_slot` decides which event is raised.
 */
#include "garage/chests/slots/supply_boxes_screen.h"

#include "app/managers.h"
#include "app/services.h"
#include "core/analytics/events/tutorial.h"
#include "engine/world/component_class.h"
#include "garage/cameras/supply_box_camera.h"
#include "garage/chests/slots/chest_item_ui.h"
#include "garage/chests/slots/chests_controller.h"
#include "garage/garage_controllers.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(SupplyBoxesScreen);

namespace {

SupplyBoxCamera* BoxCamera() {
  const GarageControllers* garage = GarageControllers::Instance();
  return garage ? garage->SupplyBoxCamera() : nullptr;
}

}  // namespace

void SupplyBoxesScreen::OnCreated() {
  Window::OnCreated();
  auto* controller = App::Find<ChestsController>();
  if (!controller) return;
  controller->Attach(_chests);
  _onFinishCameraFocus.Bind(controller, &ChestsController::ShowChestPopUp);
}

void SupplyBoxesScreen::Show() {
  _screenActive = true;
  // The position is stored before `Focus` moves the camera; afterwards it would be that of the box
  // view.
  if (SupplyBoxCamera* camera = BoxCamera()) camera->StoreCameraInitialPosition();
  Window::Show();
  Focus();
}

void SupplyBoxesScreen::Dismiss() {
  if (SupplyBoxCamera* camera = BoxCamera()) camera->CancelView();
  _screenActive = false;
  Window::Dismiss();
}

void SupplyBoxesScreen::Focus() {
  SupplyBoxCamera* camera = BoxCamera();
  if (!camera) return;
  camera->CancelView();
  // `_slot` is read on arrival, not at the start: -1 raises the overview event, 2 raises the slot
  // event with 2. The `Ref` is tested because the window may be gone by then.
  camera->ViewSupplyBoxes([self = Ref(this)] {
    if (self)
      (self->_slot < 0 ? self->_onFinishOverviewFocus : self->_onFinishCameraFocus)
          .Raise(self->_slot);
  });
}

void SupplyBoxesScreen::ViewBox(int box) {
  ui::Sounds().PlayBottomBarButtons();
  _slot = box;
  if (_screenActive) {
    ui::Sounds().PlayScrollLists();
    Focus();
  } else {
    App::ScreenManager()->AppendWindow(this);
  }
  if (box == 0 && ChestsController::IsAfterFirstBattle()) Analytics::FinishClickChestSlot();
}

void SupplyBoxesScreen::Overview() {
  _slot = -1;
  if (!_screenActive) App::ScreenManager()->AppendWindow(this);
}

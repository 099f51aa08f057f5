#pragma once

#include "ui/popups/popup_builder.h"

// Messages and questions:
//   PopUp::Build().WithNoYes(_titleKey, _questionKey, [] { App::LeaveClan();
//   }).Destructive().Show();
// An action may run long after its caller has gone, so it captures `Ref`s and never a bare `this`.
namespace PopUp {

// Hidden until its `Show`.
PopUpBuilder& Build();

// The first entry of `Displayers`. Without one, popups are simply switched on and off.
IPopUpDisplayer& Displayer();
std::vector<Ref<IPopUpDisplayer>>& Displayers();

// Asks whether to spend that many points.
void PurchaseConfirmationPop(int64_t cost, PopUpAction buyAction);

}  // namespace PopUp

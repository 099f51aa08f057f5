#pragma once

#include "app/overlays.h"
#include "tutorial/windows/hostess_window.h"
#include "ui/build.h"

namespace App {

// The guide's popup. It lies on the application's canvas, so that it can be shown in every scene.
inline ::HostessPopup& HostessPopup() {
  auto* built = OverlayCanvas().GetComponentInChildren<::HostessPopup>(Search::IncludeInactive);
  return built ? *built : ui::Build<::HostessPopup>(&OverlayCanvas());
}

}  // namespace App

// The managers that the application makes only when they are first asked for; services.h has those
// that start with it. The look-ups are templates so that only their callers need the manager's
// header.
#pragma once

#include "app/overlays.h"
#include "app/session.h"
#include "core/fwd.h"
#include "engine/world/component.h"
#include "engine/world/world.h"
#include "ui/build.h"

class BattlePackManager;
class CameraAuthorization;
class CommanderPVEBattleManager;
class DescriptionPopupManage;
class GameEventsController;
class HostessPopup;
class NotificationManager;
class OffersStatsController;
class ProcessDeepLinkJumpController;
class Quality;
class QuellarnController;
class ServerAcknowledger;
class TankSlotBuildFactoryManager;
class TowerOfFortuneManager;

namespace App {

// The application object's component of this class. A manager may use any other in its `OnCreated`.
template <class T>
T& Manager() {
  Ref<T>& known = Service<Ref<T>>();
  if (!known) known = &GetInstance().Object().GetOrAddComponent<T>();
  return *known;
}

#define LOOK_UP(Name, Class)   \
  template <class T = ::Class> \
  T& Name() {                  \
    return Manager<T>();       \
  }
LOOK_UP(BattlePackManager, BattlePackManager)
LOOK_UP(CameraAuth, CameraAuthorization)
LOOK_UP(CommanderPVEBattleManager, CommanderPVEBattleManager)
LOOK_UP(DescriptionPopupManage, DescriptionPopupManage)
LOOK_UP(GameEventsController, GameEventsController)
LOOK_UP(NotificationManager, NotificationManager)
LOOK_UP(OffersStats, OffersStatsController)
LOOK_UP(ProcessDeepLinkJumpManager, ProcessDeepLinkJumpController)
LOOK_UP(Quality, Quality)
LOOK_UP(QuellarnController, QuellarnController)
LOOK_UP(ServerAcknowledger, ServerAcknowledger)
LOOK_UP(TankSlotBuildFactoryManager, TankSlotBuildFactoryManager)
LOOK_UP(TowerOfFortuneManager, TowerOfFortuneManager)
#undef LOOK_UP

// The guide's popup, on the application's canvas.
template <class T = ::HostessPopup>
T& HostessPopup() {
  T* built = GetInstance().Object().GetComponentInChildren<T>(Search::IncludeInactive);
  return built ? *built : ui::Build<T>(&OverlayCanvas());
}

}  // namespace App

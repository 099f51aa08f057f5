#pragma once

#include "core/app/singleton.h"
#include "engine/graphics/camera.h"

class AnnouncementController;
class BattleInvitesMessageController;
class BotDetectorController;
class ChampionshipController;
class ChatController;
class CheckInRewardsManager;
class ChestDeliveredByPushController;
class ChestsController;
class ClanWarChat;
class ClanWarController;
class CommanderController;
class DebtController;
class DiscountOffersController;
class DoubleActivityController;
class DroneDataController;
class FullLevelTankController;
class GarageCamera;
class GarageFocusManager;
class GarageHomeClaimRewardController;
class GarageSceneController;
class GarageTankSelectControllerList;
class GashaponController;
class GiftController;
class ImprovementsAdvisorManager;
class InboxMessageController;
class LeagueController;
class LevelSelectController;
class MessagesController;
class NotificationPermissionController;
class ProcessDeepLinkJumpController;
class RatingController;
class RewardCouponClaimer;
class ScreenshotManager;
class ShowMultipleChestsViewController;
class SpecialOfferController;
class SpecialRemoteOfferController;
class StartBattleController;
class StoreWarningsController;
class SupplyBoxCamera;
class TeamLobbyController;
class TierOfferRewardsDeliverController;
class TowerOfFortuneController;
class TowerOfFortuneRewardsController;
class TrailDataController;
class TutorialController;
class UIModelController;
class UnlimitedEnergyController;
class UpgradeCamera;
class UserOfferController;
class VipLoginPointsManager;
class XmasEventManager;

// The garage's registry. Its controllers are components of this object, or of the main camera's;
// one that the scene lacks is null. The look-ups are templates so that only their callers need the
// controller's header.
class GarageControllers final : public Framework::Singleton<GarageControllers> {
 public:
  explicit GarageControllers(Camera& mainCamera) : _mainCamera(&mainCamera) {}

  Camera& MainCamera() const { return *_mainCamera; }
  // Of the views that draw a model of their own.
  Ref<Camera> PiggyBankCamera, StoreChestCamera, BattlePackCamera, OpenChestCamera;
  Ref<SceneObject> OpenChestTransform;

#define LOOK_UP(holder, Name)                  \
  template <class T = ::Name>                  \
  T* Name() const {                            \
    return holder->template GetComponent<T>(); \
  }
  LOOK_UP(this, AnnouncementController)
  LOOK_UP(this, BattleInvitesMessageController)
  LOOK_UP(this, BotDetectorController)
  LOOK_UP(this, ChampionshipController)
  LOOK_UP(this, ChatController)
  LOOK_UP(this, CheckInRewardsManager)
  LOOK_UP(this, ChestDeliveredByPushController)
  LOOK_UP(this, ChestsController)
  LOOK_UP(this, ClanWarChat)
  LOOK_UP(this, ClanWarController)
  LOOK_UP(this, CommanderController)
  LOOK_UP(this, DebtController)
  LOOK_UP(this, DiscountOffersController)
  LOOK_UP(this, DoubleActivityController)
  LOOK_UP(this, DroneDataController)
  LOOK_UP(this, FullLevelTankController)
  LOOK_UP(this, GarageHomeClaimRewardController)
  LOOK_UP(this, GarageSceneController)
  LOOK_UP(this, GashaponController)
  LOOK_UP(this, GiftController)
  LOOK_UP(this, ImprovementsAdvisorManager)
  LOOK_UP(this, InboxMessageController)
  LOOK_UP(this, LeagueController)
  LOOK_UP(this, LevelSelectController)
  LOOK_UP(this, MessagesController)
  LOOK_UP(this, NotificationPermissionController)
  LOOK_UP(this, ProcessDeepLinkJumpController)
  LOOK_UP(this, RatingController)
  LOOK_UP(this, RewardCouponClaimer)
  LOOK_UP(this, ScreenshotManager)
  LOOK_UP(this, ShowMultipleChestsViewController)
  LOOK_UP(this, SpecialOfferController)
  LOOK_UP(this, SpecialRemoteOfferController)
  LOOK_UP(this, StartBattleController)
  LOOK_UP(this, StoreWarningsController)
  LOOK_UP(this, TeamLobbyController)
  LOOK_UP(this, TierOfferRewardsDeliverController)
  LOOK_UP(this, TowerOfFortuneController)
  LOOK_UP(this, TowerOfFortuneRewardsController)
  LOOK_UP(this, TrailDataController)
  LOOK_UP(this, TutorialController)
  LOOK_UP(this, UIModelController)
  LOOK_UP(this, UnlimitedEnergyController)
  LOOK_UP(this, UserOfferController)
  LOOK_UP(this, VipLoginPointsManager)
  LOOK_UP(this, XmasEventManager)
  LOOK_UP(_mainCamera, UpgradeCamera)
  LOOK_UP(_mainCamera, SupplyBoxCamera)
  LOOK_UP(_mainCamera, GarageCamera)
  LOOK_UP(_mainCamera, GarageFocusManager)
#undef LOOK_UP

  // The troop's slot whose tank is being chosen, and its selector.
  int SelectIndex = 0;
  template <class List = GarageTankSelectControllerList>
  auto* GarageTankSelectController() const {
    return GetComponent<List>()->GetGarageTankSelectControllerForIndex(SelectIndex);
  }

 private:
  Ref<Camera> _mainCamera;
};

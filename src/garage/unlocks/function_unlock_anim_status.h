#pragma once

#include "engine/canvas/fwd.h"
#include "engine/world/component.h"

// The names are the keys under which the device notes that an unlock has been shown.
enum class UnlockType {
  BuyUpgrades,
  Painting,
  Sticker,
  Vip,
  Task,
  Warehouse,
  Vault,
  Ads,
  legion,
  Tech,
  Rank,
  League,
  SegmentCompetition,
  Chest,
  UnlockSlot1,
  UnlockSlot2,
  UnlockSlot3,
  VictoryGift,
  TowerOfFortune,
  PassPort,
  Formation,
  Gashapon,
  IntegralShop,
  Commander
};

// Keeps a feature's button invisible for a new player until the unlock's animation reaches it. It
// fades the `CanvasGroup` of its own object, and does nothing without one.
class FunctionUnlockAnimStatus final : public Component {
 public:
  // The tutorial raises this when the flying icon of a feature arrives.
  static Event<UnlockType>& TargetAppears();

  // Puts the component and its group on a feature's button.
  static void AddTo(SceneObject& button, UnlockType type);

  UnlockType _unlockType = UnlockType::BuyUpgrades;

 private:
  void OnStart() override;
  void HideUntilAnnounced();
  void Change();

  bool _decided = false;

  FIELDS(_unlockType)
};

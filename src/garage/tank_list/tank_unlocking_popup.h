#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/price_button.h"
#include "ui/window.h"

class HardTankShareBuyItem;

// An activity that gives a tank away, with the button that leads there while it runs.
class TankUnlockingActivityItem final : public ui::Widget {
 public:
  void Setup(const Def<ActivityData>& data);

 private:
  void Wire(Wiring& w) override;
  void OpenActivity() const;

  Def<ActivityData> _data;

  Ref<Image> _icon;
  Ref<Text> _descriptionText, _buttonText;
  Ref<Button> _button;
  LocalizationKey _openKey = "unlocking.go", _closeKey = "unlocking.over";
  FIELDS(_icon, _descriptionText, _buttonText, _button, _openKey, _closeKey)
};

// A rank, a medal or VIP that an item asks for, and whether the player has it.
class TankUnlockingCondition final : public ui::Widget {
 public:
  Event<> GoTapped;

  void Show(Asset<Sprite> picture, const std::string& title, bool isMet);

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _picture;
  Ref<Text> _title;
  Ref<SceneObject> _accordWith, _notAccordWith;
  Ref<Button> _goButton;
  FIELDS(_picture, _title, _accordWith, _notAccordWith, _goButton)
};

// Tells what a locked tank or item requires, and leads to where each requirement is met. The price
// is there too, so that the player can save for the tank before it opens.
class TankUnlockingPopup final : public GameScreen::Window {
 public:
  // Before the popup is appended.
  void UnlockingInfo(const std::shared_ptr<IBuyable>& buyable);

  void ShowPremiumPopup();
  void ShowRankWindow();
  void ShowBadge(const Def<MedalData>& medal);
  void ShowTournamentPlayers();

 private:
  static constexpr size_t kBadges = 4;

  void Defaults() override { _badges.resize(kBadges); }
  void Wire(Wiring& w) override;
  void ShowBadges(const std::vector<Def<MedalData>>& medals);
  void ShowActivities(const std::vector<Def<ActivityData>>& activities);

  Def<RankData> _currentLockedRank;
  std::vector<Def<MedalData>> _requiredMedals;
  std::vector<Ref<TankUnlockingActivityItem>> _tankUnlockingActivityItems;

  Ref<SceneObject> _stage;
  Ref<Image> _tankPicture;
  Ref<ui::CurrencyPill> _price;
  Ref<HardTankShareBuyItem> _shredPrice;
  Ref<Text> _titleText;
  Ref<TankUnlockingCondition> _rankCondition, _vipCondition;
  std::vector<Ref<TankUnlockingCondition>> _badges;
  Ref<SceneObject> _content;
  Template<TankUnlockingActivityItem> _activityItemTemplate;
  LocalizationKey _titleKey1 = "unlocking.requires", _titleKey2 = "unlocking.activities";
  FIELDS_AND(GameScreen::Window, _stage, _tankPicture, _price, _shredPrice, _titleText,
             _rankCondition, _vipCondition, _badges, _content, _activityItemTemplate, _titleKey1,
             _titleKey2)
};

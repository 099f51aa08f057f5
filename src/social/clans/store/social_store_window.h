#pragma once

#include <array>

#include "core/definitions/def.h"
#include "core/types/late_period.h"
#include "data/fwd.h"
#include "metagame/records/clans/clan_store.h"
#include "platform/localization/localization_key.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class BuyModeUiController;
class SocialDiscountCell;
class SocialLimitItemData;
class SocialPackItemData;
class SocialStoreCardItemCell;
class SocialStoreItemCell;
class SocialStoreLimitItemCell;
enum class ClanPackType;
namespace ui {
class Meter;
class TimerChip;
}  // namespace ui

// The clan's store, a tab of the clan's page: packs that share a gift with the clan, cards for
// tanks, and shells. The bar shows how far the clan's purchases have brought the prices down.
class SocialStoreWindow final : public GameScreen::Window {
 public:
  enum class Page { GiftPackageForGroupMembers, ExclusiveProps, Ammo };

  void Show() override;
  void Dismiss() override;

  void GiftPackageForGroupMembersOn() { ActivePage(Page::GiftPackageForGroupMembers); }
  void ExclusivePropsOn() { ActivePage(Page::ExclusiveProps); }
  void AmmoOn() { ActivePage(Page::Ammo); }
  void SetStoreRuleStatus();
  // Scrolls to the item that brings these shells.
  void JumpCurrentLevel(UniqueId ammoId);
  // Opens the store, and scrolls to the card as soon as it is listed.
  void JumpToClanCard(UniqueId cardId);

  // Explains the box that a pack of this kind opens for the clan.
  void SetBuyPackRewardTips(bool active, ClanPackType kind);
  // False if they were closed already.
  bool CloseTips();
  void BuyItem(SocialStoreItemCell& cell);
  void BuyCardItem(SocialStoreCardItemCell& cell);
  void BuyLimitItem(SocialStoreLimitItemCell& cell);

 private:
  // Exactly one of the three is set.
  struct StoreItem {
    Def<SocialPackItemData> PackData;
    Def<SocialCardItemData> CardData;
    Def<SocialLimitItemData> LimitData;
  };
  struct Section {
    Ref<Button> button;
    Ref<SceneObject> on;
    FIELDS(button, on)
  };

  void Defaults() override { _sections.resize(3); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;

  void Refresh();
  Routine RefreshTask();
  void ClanUpdated();
  void Redraw();
  void InitDatas();
  void RefreshDiscounts();
  void RefreshStore();
  void OnPeriodEnded();
  void SetPage(Page page);
  void ActivePage(Page page);
  void ScrollToIndex(int index);
  void OnScrolled();
  void JumpTo(int index);
  void BuyItemFinisehd(const Def<SocialPackItemData>& pack, const std::shared_ptr<PackItem>& item);

  ui::BoundList<StoreItem> _items;
  std::array<int, 3> _sectionIndices{};
  std::vector<Ref<SocialDiscountCell>> _discountCells;
  DateTime _resetTime;
  LatePeriod _latePeriod;
  RoutineHandle _refreshing;
  bool _scrollMoving = false;
  UniqueId jumpCardId;

  Ref<Text> _contributionText, _myContributionText;
  Ref<ui::TimerChip> _refreshTime;
  Ref<ui::Meter> _contributionSlider;
  Ref<SceneObject> _alert, _loading, _discountCellParent;
  Template<SocialDiscountCell> _discountCell;
  Ref<ListView> _scroller;
  Template<SocialStoreItemCell> _storeItemCell;
  Template<SocialStoreCardItemCell> _storeCardItemCell;
  Template<SocialStoreLimitItemCell> _storeLimitItemCell;
  std::vector<Section> _sections;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<Button> _recordButton, _rankingButton, _ruleButton;
  Ref<SceneObject> _buyPackRewardChestTipsGo;
  Ref<Text> _buyPackTipText;
  int _widthChangeValue = 100;
  LocalizationKey _buyCardTitleKey = "clanStore.shortCard",
                  _buyCardMessageKey = "clanStore.shortCardQuestion",
                  _buyPackTipCommonKey = "clanStore.commonTip",
                  _buyPackTipAssistanceKey = "clanStore.assistanceTip";
  FIELDS_AND(GameScreen::Window, _contributionText, _myContributionText, _refreshTime,
             _contributionSlider, _alert, _loading, _discountCellParent, _discountCell, _scroller,
             _storeItemCell, _storeCardItemCell, _storeLimitItemCell, _sections,
             _buyModeUiController, _recordButton, _rankingButton, _ruleButton,
             _buyPackRewardChestTipsGo, _buyPackTipText, _widthChangeValue, _buyCardTitleKey,
             _buyCardMessageKey, _buyPackTipCommonKey, _buyPackTipAssistanceKey)
};

#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "events/championship/championship_data.h"
#include "ui/kit/reward_tile.h"
#include "ui/widget.h"

namespace ui {
class DiscountRibbon;
class PriceButton;
}  // namespace ui

// One championship on offer: its tier, the prizes of the first place, and the way in.
class ChampionshipSubscriptionCellView final : public ui::Cell {
 public:
  // With the cell's index, and with the championship to join.
  Event<int> OnClickEvent;
  Event<std::shared_ptr<ChampionshipData>> JoinNowButtonClicked;

  int CellIndex() const { return _cellIndex; }
  void Setup(std::shared_ptr<ChampionshipData> info, int cellIndex, float cellSize,
             float scrollPosition, float cellSpacing);
  // The cells beside the middle of the list are smaller.
  void UpdateCell(float scrollPosition);
  void Select();
  void Deselect();

  void OnClick() { OnClickEvent.Raise(_cellIndex); }
  void OnJoinNowButtonClicked();
  void OnStartsInButtonClicked();
  void OpenRulesTab();
  void OpenReward();

 private:
  static constexpr size_t kTiles = 10;

  void Defaults() override { _prizes.resize(kTiles); }
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowButtons(bool signable);

  std::shared_ptr<ChampionshipData> _championship;
  int _cellIndex = 0;
  float _cellSize = 0, _cellOrigin = 0;
  std::optional<bool> _signable;

  Ref<Text> _titleTier, _dayText, _playerCount, _customPrize;
  Ref<Image> _flagBadge;
  Ref<SceneObject> _deselected;
  std::vector<Ref<ui::RewardTile>> _prizes;
  Ref<ui::PriceButton> _joinNowButton, _startsInButton;
  Ref<ui::DiscountRibbon> _discount;
  Ref<Button> _cellButton;
  Ref<Text> _startsInButtonText;
  LocalizationKey _waitToJoinText = "championship.waitToJoin";
  float _minSize = 0.93f;
  FIELDS_AND(ListCell, _titleTier, _dayText, _playerCount, _customPrize, _flagBadge, _deselected,
             _prizes, _joinNowButton, _discount, _startsInButton, _cellButton, _startsInButtonText,
             _waitToJoinText, _minSize)
};

#pragma once

#include <functional>
#include <optional>

#include "engine/canvas/scrolling/list_view.h"
#include "garage/modes/mode_entry.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class ModeItem;

// The row of cards on which the player picks a kind of battle, with the tabs that scroll it.
class ModeSelectWindow final : public GameScreen::Window, private IListSource {
 public:
  using ModeType = ModeTab;

  void Show() override;
  void Dismiss() override;

  // The entries (mode_select_window.cpp). The look-ups answer null for a mode without an entry.
  const std::vector<ModeEntryPtr>& ModeDatas();
  ModeEntryPtr GetModeItemData(ModeCardType type);
  ModeEntryPtr GetModeItemData(const Def<ModeData>& mode);
  const ModeEntryPtr& CurrentSelectedData() const { return _currentSelectedData; }
  void SetCurrentSelectedData(ModeEntryPtr data) { _currentSelectedData = std::move(data); }
  // Stores the entry as the one that is selected at the next opening.
  void SetSaveModeIndex(const ModeEntryPtr& mode);
  // Marks the new modes as seen. Leaving the window calls it.
  void UpdateModeItemNewTips();

  // Where the cards lead (mode_routes.cpp).
  void OpenChampionship();
  void OpenRankingsPopup();

  // The tabs, and the jumps by which other screens open the window on a mode (mode_tabs.cpp).
  void ShowMode(ModeTab tab);
  void ShowRandomMode() { ShowMode(ModeTab::Random); }
  void ShowLegionMode() { ShowMode(ModeTab::Legion); }
  void ShowChallengeMode() { ShowMode(ModeTab::Challenge); }
  void ShowChampionshipMode() { ShowMode(ModeTab::Championship); }
  void ShowPvpMode() { ShowMode(ModeTab::Pvp); }
  void SetModeToSelectMode(ModeCardType type) { selectModeType = type; }
  // Selects the entry of `selectModeType`, and scrolls to its tab.
  void ShowChallengeModeToSelect();
  void LaterShowIntegralWar();
  void LaterShowBountyWar();
  // True has a hand point at the team battle's card, once for each player.
  void SetKillTaskBattle(bool fromKillTask);

  // For the tutorial. `GetModeItem` scrolls the row if the card is out of view.
  // `Cards` lists those in view.
  std::vector<ModeItem*> Cards() const;
  ModeItem* GetModeItem(ModeCardType type);
  RectTransform& Container() const;
  void SetScrollerCanvasGroupAlpha(float alpha);
  void SetScrollRectEnabled(bool enabled);
  void AniFinishEvent() { isFinishAni = true; }

  ModeCardType selectModeType{};
  bool isFinishAni = false;
  // The card of this type shows the tutorial's marker. Every opening clears it.
  std::optional<ModeCardType> ModeTypeIndex;

 private:
  struct Tab {
    Ref<Button> button;
    Ref<SceneObject> on, running, news;
    FIELDS(button, on, running, news)
  };

  void Defaults() override { _tabs.resize(5); }
  void Wire(Wiring& w) override;
  int GetNumberOfCells(ListView& list) override;
  float GetCellViewSize(ListView& list, int dataIndex) override;
  ListCell* GetCellView(ListView& list, int dataIndex, int cellIndex) override;
  void ListCards();
  void RestoreSavedChoice();
  void AddTeamMatchOpenTimeRuleKey();
  void OnCardSelected(ModeItem& card);

  // mode_routes.cpp
  void OnSelect(const ModeEntry& entry);
  void OpenRankingsPopupAction();

  // mode_tabs.cpp. A tab without cards has no start.
  std::optional<int> StartOf(ModeTab tab) const;
  void ActiveTopPanel(ModeTab tab);
  void JunpToDataIndex(ModeTab tab);
  void ScrollerScrolled();
  void ShowMarkers();
  void CheckBountyWarPlayerSigned();
  void SetCommanderNewStr();
  Routine JumpFromBattleView(ModeTab tab);
  Routine LaterShowLegionMode();
  Routine JumpToTabOf(ModeEntryPtr entry);

  std::vector<ModeEntryPtr> _datas;
  std::vector<ModeEntryPtr> _cards;  // The entries that are available, in the row's order.
  ModeEntryPtr _currentSelectedData;
  std::optional<ModeTab> _lastModeType;
  bool _showKillTaskHandTip = false, _scrollMoving = false, _hasOpenTimeRule = false;
  bool _awaitsRankings = false;

  std::vector<Tab> _tabs;
  Ref<Button> _rankingsButton;
  Ref<ListView> _scroller;
  Template<ModeItem> _modeItemTemplate;
  FIELDS_AND(GameScreen::Window, _tabs, _rankingsButton, _scroller, _modeItemTemplate)
};

namespace Screens {
inline const ui::ScreenKey SelectionMode{
    "SelectionMode", ui::Windows<ModeSelectWindow>(), {.title = "modes.title", .fullScreen = true}};
}

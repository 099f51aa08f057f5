#pragma once

#include "metagame/records/clans/clan_rankings.h"
#include "platform/localization/localization_key.h"
#include "platform/remote_config/remote_config.h"
#include "ui/tabs/tab_controller.h"
#include "ui/widgets/scrolling/bound_list.h"

class ClanRankingCell;
namespace ui {
class ListStatus;
}

// A tab of the panel below, which names the leader of its ranking.
class ClanRankingTab final : public Game::Scripts::Util::TabObject {
 public:
  void ActivateRaw() override;
  void DeactivateRaw() override;
  // Hides the name while nobody has a score. Null for an empty ranking.
  void SetTopPlayer(const HandlerResponses::ClanRankingEntry* entry);

 private:
  Ref<Text> _subtitle, _playerName;
  Color _onTextColor = Color::White(), _offTextColor = Color::Rgb(0xC4D0DC);
  FIELDS_AND(TabObject, _subtitle, _playerName, _onTextColor, _offTextColor)
};

// The members of the clan by what they have done in wars, for the missions and as helpers.
class ClanRankingsPanel final : public ui::Widget {
 public:
  static constexpr std::string_view WARS_KEY = "Wars", MISSIONS_KEY = "Missions",
                                    HELPS_KEY = "Helps", NUM_LAST_EVENTS = "3";

  static ZRV::Modules::BasicEnabledRemoteConfig GetConfig();
  void LoadRankings();
  void ShowRanking(const std::string& key);

 private:
  using Entry = HandlerResponses::ClanRankingEntry;

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void ShowActive(bool fromStart);
  void CheckFixedCell();

  std::optional<HandlerResponses::ClanRankings> _rankings;
  std::string _activeKey{WARS_KEY};
  ui::BoundList<Entry> _data;

  std::vector<Ref<ClanRankingTab>> _rankingTabs;
  Ref<ListView> _scroller;
  Template<ClanRankingCell> _cellTemplate;
  Ref<Text> _headerCurrent, _headerLast;
  Ref<ClanRankingCell> _currentPlayerCell;
  Ref<ui::ListStatus> _loadingPanel;
  void Defaults() override { _rankingTabs.resize(3); }
  FIELDS(_rankingTabs, _scroller, _cellTemplate, _headerCurrent, _headerLast, _currentPlayerCell,
         _loadingPanel)
};

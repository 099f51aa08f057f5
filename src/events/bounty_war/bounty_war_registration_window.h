#pragma once

#include "app/menus/first_visit.h"
#include "events/bounty_war/bounty_war_prizes.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"

class JackpotItem;
namespace ui {
class DiscountRibbon;
class PriceButton;
}  // namespace ui

// The page of the current bounty war: its pool, its prizes and its calendar. The player signs up
// here, and later goes on to the battles.
class BountyWarRegistrationWindow final : public GameScreen::Window,
                                          public ITopBarPage,
                                          public App::FirstVisit<BountyWarRegistrationWindow> {
 public:
  static constexpr char kSeenKey[] = "BountyWarRegistrationWindowNotNew";

  // If fewer minutes than this are left for the sign-up, the question shows a countdown.
  static constexpr int MINUTES_TO_ALERT = 60;

  // Shows the page, or the results of a war that is over for the player.
  static void Open();
  // Goes on from the results of a war to the sign-up for the next one, and closes the page before.
  static void OpenNext(GameScreen::Window& results);

  void Setup(std::shared_ptr<ChampionshipData> championshipData);
  void Show() override;
  void ShowRule();
  // The lights on the best prizes. They rest while something lies over them.
  void ShowEffectLight(bool isShow);
  void GoToBattle();

  std::optional<bool> HasRules() override { return true; }
  void ShowRules() override { ShowRule(); }

  // For the garage's button: whether a prize waits.
  static bool HasFreeReward();

 private:
  // What the page shows now: the words, the end of the clock, and one of the three buttons.
  struct Stage {
    const char* title = nullptr;
    DateTime end;
    bool operator==(const Stage&) const = default;
  };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void OnJoinNowButtonClicked();
  void OnStartsInButtonClicked();
  void ShowIntroduce();
  void ShowLastRankPopup();
  void OpenBountyWarRewardDisplayPopup();
  void SignUpOnChampionship(const std::shared_ptr<ChampionshipData>& war);
  void DoSignUp(const std::shared_ptr<ChampionshipData>& war);
  void InitCommanderInfo();
  void ShowStage(const Stage& stage, int players);
  void TryClose();
  static std::optional<Stage> StageOf(const ChampionshipEntryData& entry);

  std::shared_ptr<ChampionshipData> _championship;
  std::optional<Stage> _shownStage;
  int _shownPlayers = -1;
  bool _isLit = true;
  ui::BoundList<BountyWar::BracketPair> _rewards;

  Ref<JackpotItem> _jackpotItemt;
  Ref<Text> _playerCountText, _countDownTitleText, _startsInTimeText, _gotoBattleText;
  Ref<ui::PriceButton> _joinNowButton, _startsInButton;
  Ref<ui::DiscountRibbon> _joinNowButtonDiscount;
  Ref<Button> _gotoBattleButton, _historyRankButton;
  Ref<ListView> _scroller;
  Template<BountyWarRewardCellView> _template;
  Ref<Image> _CommandPoster, _CommandIcon;
  Ref<Text> _commandName, _commandDescribe;
  FIELDS_AND(GameScreen::Window, _gotoBattleText, _jackpotItemt, _playerCountText,
             _countDownTitleText, _startsInTimeText, _joinNowButton, _joinNowButtonDiscount,
             _startsInButton, _gotoBattleButton, _historyRankButton, _scroller, _template,
             _CommandPoster, _CommandIcon, _commandName, _commandDescribe)
};

namespace Screens {
inline const ui::ScreenKey BountyWarRegistrationScreen{"BountyWarRegistrationScreen",
                                                       ui::Windows<BountyWarRegistrationWindow>(),
                                                       {.title = "bountyWar.title"}};
}

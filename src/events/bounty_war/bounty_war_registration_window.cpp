/*
 * Runs the sign-up page of a bounty war: the pool, the prizes, the stage with its countdown, and
 * the way into battle. Setup fills in what belongs to one war and forgets the shown stage, after
 * which OnFrame works out the stage from the manager, shows the fitting button and closes the page
 * when there is no stage. Signing up goes from the button through a question and a balance check
 * to the manager, whose callback leads on to the battle.
 */
#include "events/bounty_war/bounty_war_registration_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "core/text/amount_texts.h"
#include "core/utils/prices.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_results.h"
#include "events/bounty_war/jackpot_item.h"
#include "events/championship/sign_up/sign_up_question.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_rule_popup.h"
#include "garage/modes/mode_select_window.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarRegistrationWindow);

namespace {

Asset<Sprite> PosterOf(FragmentType type) {
  switch (type) {
    case FragmentType::CommanderSoyalaFragment:
      return "sprites/commanders/ilsabet";
    case FragmentType::CommanderAaronFragment:
      return "sprites/commanders/torvek";
    case FragmentType::CommanderAleahFragment:
      return "sprites/commanders/nemi";
    case FragmentType::CommanderDragonLuFragment:
      return "sprites/commanders/jorun";
    // Other fragments have no poster here and get an empty sprite.
    default:
      return {};
  }
}

}  // namespace

void BountyWarRegistrationWindow::Open() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  // A result that waits to be displayed goes before the page of the current war. OpenNext is the
  // way on from it.
  if (championships.BountyWarResultDisplay())
    return App::ScreenManager()->ShowScreen(Screens::BountyWarFinalResultDisplayScreen);
  const auto war = championships.BountyWarChampionship();
  if (!war) return;
  ui::Get<BountyWarRegistrationWindow>()->Setup(war);
  App::ScreenManager()->ShowScreen(Screens::BountyWarRegistrationScreen);
}

void BountyWarRegistrationWindow::OpenNext(GameScreen::Window& results) {
  // The manager has to move on before Open, which asks it again for a result to display and could
  // otherwise lead back to the screen just closed.
  App::ChampionshipManager().GoToNextBountyWar();
  App::ScreenManager()->Close(&results);
  Open();
}

bool BountyWarRegistrationWindow::HasFreeReward() {
  return App::ChampionshipManager().BountyWarPlayerHasPrizesToClaim();
}

void BountyWarRegistrationWindow::Wire(Wiring& w) {
  using Self = BountyWarRegistrationWindow;
  w.Click(_joinNowButton, &Self::OnJoinNowButtonClicked);
  w.Click(_startsInButton, &Self::OnStartsInButtonClicked);
  w.Click(_gotoBattleButton, &Self::GoToBattle);
  w.Click(_historyRankButton, &Self::ShowLastRankPopup);
  w.Control("Pool", &Self::ShowIntroduce);
  w.Control("Prizes", &Self::OpenBountyWarRewardDisplayPopup);
  w.StartsHidden(_joinNowButton, _startsInButton, _gotoBattleButton);
}

void BountyWarRegistrationWindow::OnCreated() {
  Window::OnCreated();
  _rewards.Bind(_scroller, _template, [this](BountyWarRewardCellView& cell, const auto& pair) {
    cell.Setup(pair, true);
    cell.ShowEffectLight(_isLit);
  });
  // Each refresh makes new records.
  App::ChampionshipManager().ChampionshipsRefreshed.Bind(this, [this] {
    ChampionshipManager& championships = App::ChampionshipManager();
    // A hidden page can skip the refresh, because Show runs Setup with the current war when it
    // opens.
    if (!ActiveInHierarchy()) return;
    // The result of the last war, which may come in now, must not push aside the one on the page.
    if (const auto next = championships.NextBountyWar();
        next && _championship && next->id == _championship->id)
      championships.GoToNextBountyWar();
    if (const auto war = championships.BountyWarChampionship()) Setup(war);
  });
}

void BountyWarRegistrationWindow::Setup(std::shared_ptr<ChampionshipData> championshipData) {
  _championship = std::move(championshipData);
  if (!_championship) return;
  // One look serves both buttons: the join button takes it first, then the caption and style are
  // changed for the button of a war that has not begun. The amount comes from EntryCost, while the
  // bare entryCost field supplies the old amount.
  ui::PriceLook price{.currency = _championship->EntryCurrency(),
                      .amount = _championship->EntryCost(),
                      .oldAmount = _championship->entryCost,
                      .caption = LocalizationKey("championship.join").GetLocalized()};
  _joinNowButton->Show(price);
  price.caption = LocalizationKey("bountyWar.soon").GetLocalized();
  price.secondary = price.quoted = true;
  _startsInButton->Show(price);
  const float factor = _championship->EntryDiscount();
  // A factor of 1 or more is no discount, and a player who has signed up is offered none, so in
  // both cases the tag gets 0.
  const bool isCheaper = factor < 1 && !App::ChampionshipManager().IsBountyWarPlayerSigned();
  _joinNowButtonDiscount->ShowPercent(isCheaper ? Utils::DiscountPercent(factor) : 0);
  _jackpotItemt->Setup(_championship->costPool);
  std::vector<BountyWar::BracketPair> shares = BountyWar::GetRewards(_championship->Rewards());
  // The list is cut at the first pair whose better place has no proportion, along with all that
  // follow, so places with one must come first. Proportions of 50, 30, 0 and 0 leave two rows; if
  // none is zero, the whole list stays.
  const auto end =
      std::ranges::find_if(shares, [](const auto& pair) { return pair.first.proportion <= 0; });
  shares.erase(end, shares.end());
  _rewards.SetRows(std::move(shares));
  _historyRankButton->SetActive(_championship->historyRank &&
                                !_championship->historyRank->rank.empty());
  InitCommanderInfo();
  // Makes ShowStage write its texts and start its countdown again in the next frame, even if the
  // new war is at the same stage as the old one.
  _shownStage.reset();
}

void BountyWarRegistrationWindow::Show() {
  Window::Show();
  Entered();
  Setup(App::ChampionshipManager().BountyWarChampionship());
}

void BountyWarRegistrationWindow::InitCommanderInfo() {
  const auto fragment = _championship->RewardCommanderFragment().As<CommanderFragmentData>();
  if (!fragment) return;
  _CommandPoster->SetSprite(PosterOf(fragment->RoleFragmentType()));
  _CommandIcon->SetSprite(fragment->Thumbnail());
  _commandName->SetText(fragment->CommanderName());
  _commandDescribe->SetText(
      LocalizationKey("bountyWar.commander").GetLocalized(fragment->CommanderName()));
}

// Null for a war that has nothing more to show.
std::optional<BountyWarRegistrationWindow::Stage> BountyWarRegistrationWindow::StageOf(
    const ChampionshipEntryData& entry) {
  using enum ChampionshipPhase;
  // The entry must hold a war, as it is read without a check.
  const ChampionshipData& war = *entry.championship;
  const ChampionshipRoundData& second = war.round2;
  const bool isFirst = entry.round.type == ChampionshipRoundType::Round1;
  switch (entry.Phase()) {
    case Out:
      // A player who is out follows the second round from outside: the countdown runs to its
      // start, then to its end, then to the limit for its results. After that he gets the closing
      // stage below.
      if (!second.Started()) return Stage{"out", second.startDate};
      if (second.Active()) return Stage{"running", second.endDate};
      if (second.WaitingResults()) return Stage{"counting", second.limitDate};
      break;
    case Through:
      return Stage{"through", second.startDate};
    case Before:
      // An entry in the first round waits for that round's start, and any other for the start of
      // the second.
      return Stage{"nextRound", isFirst ? entry.round.startDate : second.startDate};
    case Running:
      return Stage{isFirst ? "qualifier" : "running", entry.round.endDate};
    case Settling:
      // After the first round the count ends when the second begins. After the second there is no
      // next round, so the round's own limit is used.
      return Stage{"counting", isFirst ? second.startDate : entry.round.limitDate};
    case Results:
      break;
  }
  // Reached with the results in, or by a player who is out once the second round is past its last
  // wait. Without a stage, OnFrame closes the page.
  if (!war.Displayable()) return std::nullopt;
  return Stage{"over", war.removalDate};
}

void BountyWarRegistrationWindow::OnFrame() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto war = championships.BountyWarChampionship();
  const auto entry = championships.SignedEntry(ChampionshipManager::Kind::BountyWar);
  std::optional<Stage> stage;
  // An entry decides the stage by itself. Without one, the player must have championships unlocked
  // and the first round must not be over: sign-up runs while that round does, and before it the
  // page counts down to its start.
  if (entry)
    stage = StageOf(*entry);
  else if (war && App::UserProfile().UnlockedChampionship() && !war->round1.Finished())
    stage = war->round1.Started() ? Stage{"signUp", war->round1.endDate}
                                  : Stage{"soon", war->round1.startDate};
  // From here on, a missing entry means that there is a war, as only the branch that tests it
  // could have set the stage. The reads of war below rely on that.
  if (!stage) return TryClose();
  const bool open = !entry && war->round1.Started();
  // Exactly one button is shown: battle with an entry, join without one once the first round has
  // started, and the waiting button before that.
  for (const auto& [button, shown] :
       {std::pair<Component*, bool>(_gotoBattleButton.Get(), entry != nullptr),
        std::pair<Component*, bool>(_joinNowButton.Get(), open),
        std::pair<Component*, bool>(_startsInButton.Get(), !entry && !open)}) {
    // This runs in each frame, so a button is touched only when its state changes.
    if (button->ActiveSelf() != shown) button->SetActive(shown);
  }
  ShowStage(*stage, entry ? entry->championship->signUpNumber : open ? war->signUpNumber : 0);
}

void BountyWarRegistrationWindow::ShowStage(const Stage& stage, int players) {
  // The exchange stores the new number and returns the old one, so the text is rebuilt only after
  // a change.
  if (std::exchange(_shownPlayers, players) != players)
    _playerCountText->SetText(LocalizationKey("championship.players").GetLocalized(players));
  // An unchanged stage ends here, which keeps the countdown from starting anew in each frame.
  if (_shownStage == stage) return;
  _shownStage = stage;
  // Outside a running round, the button only shows the standings.
  const bool fights =
      std::string_view(stage.title) == "qualifier" ||
      (std::string_view(stage.title) == "running" &&
       App::ChampionshipManager().BountyWarPlayerRound() == ChampionshipRoundType::Round2);
  // StageOf also returns "running" to a player who is out while others fight the second round.
  // That is why his own round is tested above, and why he reads the text for the standings.
  _gotoBattleText->SetText(
      LocalizationKey(fights ? "levelSelect.battle" : "bountyWar.standing").GetLocalized());
  _countDownTitleText->SetText(
      LocalizationKey(fmt::format("bountyWar.stage.{}", stage.title)).GetLocalized());
  ui::StartCountdown(_startsInTimeText, stage.end);
}

void BountyWarRegistrationWindow::TryClose() {
  // Under another window the page stays open, and OnFrame tries again in the next frame.
  if (App::ScreenManager()->IsOnTop(this)) App::ScreenManager()->Close(this);
}

void BountyWarRegistrationWindow::OnJoinNowButtonClicked() {
  // Asked at the tap, since the war may have stopped taking players while the page was open.
  if (_championship && _championship->Signable()) SignUpOnChampionship(_championship);
}

void BountyWarRegistrationWindow::OnStartsInButtonClicked() {
  App::GameEventsController().PlainTextPrompt(
      LocalizationKey("bountyWar.waitToJoin").GetLocalized());
}

void BountyWarRegistrationWindow::SignUpOnChampionship(
    const std::shared_ptr<ChampionshipData>& war) {
  // The answer comes later, so the callback checks that the page still exists. It holds the war
  // itself, so the player joins the one he was asked about even if a refresh has replaced
  // _championship.
  AskToSignUp(war, LocalizationKey("championship.join").GetLocalized(),
              LocalizationKey("bountyWar.join.text")
                  .GetLocalized(Utils::FormatNumber(war->EntryCost()), war->tier),
              MINUTES_TO_ALERT, [self = Ref(this), war] {
                if (self) self->DoSignUp(war);
              });
}

void BountyWarRegistrationWindow::DoSignUp(const std::shared_ptr<ChampionshipData>& war) {
  const Currency currency = war->EntryCurrency();
  // Read again after the question, as the cost may have changed since it was asked.
  const int price = war->EntryCost();
  const User::LocalProfile& player = App::UserProfile();
  // Any currency but Hard is checked against the soft balance. Holding exactly the price is
  // enough: with 100 against 100 the test fails and the sign-up goes on. A shortage ends here,
  // before the manager is asked.
  if ((currency == Currency::Hard ? player.HardCurrency() : player.SoftCurrency()) < price)
    return App::ShowShortage(currency, price, "BountyWarRegistrationWindow");
  App::ChampionshipManager().SignUpPlayerInChampionship(war, [self = Ref(this)] {
    // If the player has left the page by the time the reply comes, he stays where he is.
    if (self && self->ActiveInHierarchy()) self->GoToBattle();
  });
}

void BountyWarRegistrationWindow::GoToBattle() {
  if (!App::ChampionshipManager().IsBountyWarPlayerSigned()) return;
  App::ScreenManager()->Close(this);
  // The bounty war becomes the saved mode before level selection opens, provided that the mode
  // list has an item for it.
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  if (const auto entry = modes->GetModeItemData(ModeCardType::BountyWar))
    modes->SetSaveModeIndex(entry);
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  ui::Get<LevelSelectController>()->BountyWarChampionshipSelected();
}

void BountyWarRegistrationWindow::ShowRule() {
  ui::Sounds().PlayPopUpOpen();
  ModeRulePopup::Open({"modes.bountyWar.rule1", "modes.bountyWar.rule2", "modes.bountyWar.rule3",
                       "modes.bountyWar.rule4", "modes.bountyWar.rule5"},
                      LocalizationKey("bountyWar.title").GetLocalized());
}

void BountyWarRegistrationWindow::ShowIntroduce() { BountyWar::ExplainPool(); }

void BountyWarRegistrationWindow::ShowEffectLight(bool isShow) {
  // The state is kept as well as passed on, because cells bound later, such as rows that scroll
  // into view, take it from _isLit in OnCreated.
  _isLit = isShow;
  // The cast is unchecked. It relies on the list holding the cells that OnCreated binds, which are
  // of this type.
  for (ListCell* cell : _scroller->ActiveCells())
    static_cast<BountyWarRewardCellView*>(cell)->ShowEffectLight(isShow);
}

void BountyWarRegistrationWindow::OpenBountyWarRewardDisplayPopup() {
  // The popup's Dismiss turns the glow on again, so the two calls belong together.
  ShowEffectLight(false);
  App::ScreenManager()->AppendWindow(ui::Get<BountyWarRewardDisplayPopup>());
}

void BountyWarRegistrationWindow::ShowLastRankPopup() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<BountyWarHistoryRankingPopup>());
}

/*
 * Ranks the commanders for the lists, answers questions about their state and fragments, and
 * watches the loans. Most answers are derived on demand from the manager's next step or card
 * state, so nothing is cached here that could grow stale. The watch is a repeating call that runs
 * only while there are loans: Refresh starts it after a change of metadata, and the check itself
 * stops it.
 */
#include "garage/commanders/commander_controller.h"

#include "app/clock.h"
#include "app/session.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/commanders/commander_manager.h"
#include "profile/local_profile.h"

LIVES_WITH_GARAGE(CommanderController);

namespace {

constexpr char kExpiryWatch[] = "CheckExpiringExperienceCards";

const auto& AllCommanders() { return User::Profile::Data().CommanderDatas(); }

// A commander's fragment is known by the token that his first star costs. Without stars or such a
// cost, the id is empty.
UniqueId FragmentOf(const CommanderData& commander) {
  if (commander.StarList().empty()) return {};
  const auto cost = commander.StarList()[0].BaseStoreInfo().TokenCost();
  return cost ? cost->id : UniqueId();
}

}  // namespace

void CommanderController::OnCreated() {
  App::CommanderManager().MetadataRefreshed.Bind(this, &CommanderController::Refresh);
  Refresh();
}

void CommanderController::Refresh() {
  // The metadata may be refreshed many times, and the test for a running watch keeps a second one
  // from being started.
  if (!IsInvoking(kExpiryWatch) && !App::CommanderManager().ExperienceRoleList().empty())
    InvokeRepeating(kExpiryWatch, 0, 0.5f, [this] { CheckExpiringExperienceCards(); });
}

void CommanderController::CheckExpiringExperienceCards() {
  std::vector<UniqueId> ended;
  const auto loans = App::CommanderManager().ExperienceRoleList();
  for (const Role& loan : loans) {
    if (*loan.expiresAt < App::ServerTime()) ended.push_back(loan.roleId);
  }
  // If 2 of 2 loans have ended, nothing is left to watch. An empty list stops the watch as well,
  // since 0 equals 0.
  if (ended.size() == loans.size()) CancelInvoke(kExpiryWatch);
  App::CommanderManager().RemoveExperienceRole(ended);
}

int CommanderController::Sort(const Def<CommanderData>& commander) const {
  if (!commander->Enable()) return 7;
  const NextCommanderStep step = App::CommanderManager().NextStepOf(commander);
  // A commander still to be activated ranks 0 if he can be paid for or has an order, and otherwise
  // 6. This is settled before loans are looked at.
  if (step.kind == NextCommanderStep::Activate) return step.affordable || step.order ? 0 : 6;
  if (step.IsOrdered(OrderState::PendingDelivery) || step.IsOrdered(OrderState::Delivered))
    return 1;
  if (step.affordable && !step.order) return step.kind == NextCommanderStep::Star ? 2 : 3;
  return IsValidExperienceRole(App::CommanderManager().GetExperienceRoleResult(IdOf(commander)))
             ? 4
             : 0;
}

int CommanderController::FragmentCountSort(const Def<CommanderData>& commander) const {
  return App::UserProfile().GetTokenDataAmount(FragmentOf(*commander));
}

std::vector<Def<CommanderData>> CommanderController::AllRole() const {
  std::vector<std::pair<std::pair<int, int>, Def<CommanderData>>> sorted;
  // The count is negated so that more fragments come first within a rank: 40 and 15 fragments at
  // rank 2 give the keys (2, -40) and (2, -15). Being stable, the sort leaves equal keys in the
  // order of the profile data.
  for (const Def<CommanderData>& commander : AllCommanders())
    sorted.push_back({{Sort(commander), -FragmentCountSort(commander)}, commander});
  std::ranges::stable_sort(sorted, {}, [](const auto& entry) { return entry.first; });
  const auto commanders = sorted | std::views::values;
  return {commanders.begin(), commanders.end()};
}

bool CommanderController::Locked() const { return App::CommanderManager().isLocked(); }

bool CommanderController::HasNotificitionByRoleId(UniqueId commanderId) const {
  // This depends on the enum's order, in which the states up to CanUpLevel call for attention.
  return !Locked() &&
         App::CommanderManager().GetCommanderState(commanderId) <= CommanderCardState::CanUpLevel;
}

bool CommanderController::HasNotificition() const {
  return !Locked() && std::ranges::any_of(AllCommanders(), [this](const auto& commander) {
    return HasNotificitionByRoleId(IdOf(commander));
  });
}

bool CommanderController::IsValidExperienceRole(const Role* loan) {
  // The end itself no longer counts as valid. A null loan or one without an end is not valid
  // either.
  return loan && loan->expiresAt && App::ServerTime() < *loan->expiresAt;
}

Def<CommanderData> CommanderController::GetRole(const Def<CommanderFragmentData>& fragment) const {
  for (const Def<CommanderData>& commander : AllCommanders()) {
    if (fragment && FragmentOf(*commander) == IdOf(fragment)) return commander;
  }
  return {};
}

bool CommanderController::IsFullLevelByFragment(const Def<CommanderFragmentData>& fragment) const {
  // Only an exclusive fragment belongs to one commander, so for other kinds the answer is no.
  if (!fragment || fragment->FragmentType() != CommanderFragmentType::Exclusive) return false;
  const Def<CommanderData> commander = GetRole(fragment);
  return commander &&
         App::CommanderManager().NextStepOf(commander).kind == NextCommanderStep::Complete;
}

OrderPtr CommanderController::GetCurrUpgradeOrder(const Def<CommanderData>& commander) const {
  return App::CommanderManager().NextStepOf(commander).order;
}

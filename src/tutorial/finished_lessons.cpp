#include "tutorial/finished_lessons.h"

#include <set>

#include "app/per_world.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "data/tanks/tank_item.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

REFRESH_AFTER_SYNC(Last, App::FinishLessons);

namespace {

using User::LocalProfile;

struct Lesson {
  bool (LocalProfile::*isDone)() const;
  void (LocalProfile::*finish)(bool);
  void (LocalProfile::*keep)(bool);  // Sets the flag without a report.
  bool (*isOver)();
};

template <TutorialType kType, int kLastStep>
bool Ends() {
  return App::IsTutorialStepRecorded(kType, kLastStep);
}

// Only the results of the second battle teach this. Who has not seen them to the end never will.
bool KnowsVipClub() {
  return Ends<TutorialType::VIPTutorial, 2>() || App::UserProfile().Stats().Battles > 2;
}

bool OwnsSecondTank() { return App::UserProfile().Inventory().Items<TankItem>().size() > 1; }

// The inventory, the research panels and the daily login set the flags of their own lessons.
const std::vector<Lesson>& Lessons() {
  using enum TutorialType;
#define LESSON(Name, ...)                                                                          \
  Lesson {                                                                                         \
    &LocalProfile::Name##Done, &LocalProfile::Set##Name##Done, &LocalProfile::Set##Name##Finished, \
        __VA_ARGS__                                                                                \
  }
  static const std::vector<Lesson> kLessons{
      LESSON(NoviceTutorial, Ends<TutorialRewards, 1>),
      LESSON(BattleTutorial, Ends<OfflineCombat, 5>),
      LESSON(ChestsTutorial, Ends<TutorialChestRewars, 4>),
      LESSON(BattlePackTutorial, Ends<Resources, 1>),
      LESSON(PowerUpsTutorial, Ends<EquipmentProps, 6>),
      LESSON(VipClubTutorial, KnowsVipClub),
      LESSON(EditUserTutorial, Ends<Rename, 2>),
      LESSON(GameModelTutorial, Ends<TeamModel, 1>),
      LESSON(BuyTankTutorial, OwnsSecondTank),
      LESSON(TanksTutorial, Ends<EquipTank, 3>),
      LESSON(BattleFieldTutorial, Ends<BattleField, 1>),
      LESSON(AmmoTutorial, Ends<AmmoSlot1, 1>),
      LESSON(PatternTutorial, Ends<PatternSecondEffectDisplay, 1>),
      LESSON(CustomsTutorial, Ends<PatternSecondEffectDisplay, 2>),
      LESSON(TechUnLockTutorial, Ends<TechTree, 1>),
      LESSON(TechTreeTutorial, Ends<TechTree, 3>),
      LESSON(LegionTutorial, Ends<Legion, 3>),
      LESSON(MilitaryMeritTutorial, Ends<MilitaryRank, 3>),
      LESSON(LeagueTutorial, Ends<League, 5>),
      LESSON(TournamentTutorial, Ends<SegmentCompetition, 5>),
  };
#undef LESSON
  return kLessons;
}

using Reports = std::set<std::pair<UniqueId, const Lesson*>>;
Reports& Reported() { return App::PerWorld<Reported>(); }

}  // namespace

// Whoever skips the tutorial has had all flags from the beginning. A refused report leads to
// another connect and back here, so each is sent once in a run of the program.
void App::FinishLessons() {
  LocalProfile& profile = UserProfile();
  if (profile.Tutorials().contains("skipTutorials")) return;
  for (const Lesson& lesson : Lessons()) {
    if ((profile.*lesson.isDone)() || !lesson.isOver()) continue;
    const bool isNew = Reported().emplace(profile.Id(), &lesson).second;
    (profile.*(isNew ? lesson.finish : lesson.keep))(true);
  }
}

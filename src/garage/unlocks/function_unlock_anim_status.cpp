/*
 * Makes a feature's button transparent for a new player and fades it in when the shared event
 * names its feature. The first profile with an id decides, once per component, whether the button
 * is hidden. All components of a world listen to the same event, and each one answers only to its
 * own type.
 */
#include "garage/unlocks/function_unlock_anim_status.h"

#include "app/menus/follow_profile.h"
#include "app/per_world.h"
#include "app/requests/tutorial_records.h"
#include "app/session.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas_group.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

REGISTER_COMPONENT(FunctionUnlockAnimStatus);

Event<UnlockType>& FunctionUnlockAnimStatus::TargetAppears() {
  return App::PerWorld<TargetAppears>();
}

void FunctionUnlockAnimStatus::AddTo(SceneObject& button, UnlockType type) {
  if (!button.GetComponent<CanvasGroup>()) button.AddComponent<CanvasGroup>();
  button.AddComponent<FunctionUnlockAnimStatus>()._unlockType = type;
}

// The placeholder before the first connect has no battles, so it would pass for a new player.
void FunctionUnlockAnimStatus::OnStart() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The id is tested first, so a placeholder does not use up the single decision.
    if (!profile.Id().IsEmpty() && !std::exchange(_decided, true)) HideUntilAnnounced();
  });
}

void FunctionUnlockAnimStatus::HideUntilAnnounced() {
  constexpr int kLastBattleOfNewPlayer = 4;
  CanvasGroup* group = GetComponent<CanvasGroup>();
  // For a player who skips the tutorial, nothing would reveal the button.
  if (!group || App::UserProfile().Tutorials().contains("skipTutorials")) return;
  const bool unseen = App::IsEnableTutorial(EnumName(_unlockType));
  // With 4 battles an unseen button is still hidden; with 5 it stays visible from the start.
  if (unseen && App::UserProfile().Stats().Battles <= kLastBattleOfNewPlayer) {
    group->SetAlpha(0);
    TargetAppears().Bind(this, [this](UnlockType type) {
      if (type == _unlockType) Change();
    });
  }
  // This type does not wait for the event if it has been seen or its first step is recorded. On a
  // button that was never hidden, the fade runs from 1 to 1 and shows nothing.
  if (_unlockType == UnlockType::VictoryGift &&
      (!unseen || App::GetTutorialsDate(TutorialType::VictoryGift, 1))) {
    Change();
  }
}

void FunctionUnlockAnimStatus::Change() {
  constexpr float kFadeSeconds = 0.15f;
  CanvasGroup* group = GetComponent<CanvasGroup>();
  TweenFloat(*group, group->Alpha(), 1, kFadeSeconds, [group](float a) { group->SetAlpha(a); });
}

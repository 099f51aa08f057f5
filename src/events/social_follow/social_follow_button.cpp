// The right panel's button for the reward of the social page.
#include "app/services.h"
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "engine/world/component_class.h"
#include "events/social_follow/follow_fackbook_popup.h"
#include "garage/right_panel/right_bar_button.h"
#include "profile/local_profile.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

class SocialFollowButton final : public RightBarButton {
  void Wire(Wiring& w) override {
    w.OwnClick([] { App::ScreenManager()->AppendWindow(ui::Get<FollowFackbookPopup>()); });
  }
  // No event announces the start and the end of the offer, so this is checked in every frame.
  void Step() override {
    if (CanShow() != App::CanShowFaceBookButton()) Refresh();
  }
  void OnBackAtHome() override { Refresh(); }
  bool HasNews() override { return CanShow() && FollowFackbookPopup::IsNew(); }

  void Refresh() override {
    SetCanShow(App::CanShowFaceBookButton());
    if (!CanShow()) return;
    _faceBookTimer->CountTo(App::UserProfile().ConcernFbRewardEndDate());
    _faceBookAlert->SetActive(FollowFackbookPopup::IsNew());
  }

  Ref<ui::TimerChip> _faceBookTimer;
  Ref<SceneObject> _faceBookAlert;
  FIELDS_AND(RightBarButton, _faceBookTimer, _faceBookAlert)
};

REGISTER_COMPONENT(SocialFollowButton);
RIGHT_BAR_BUTTON(SocialFollow, SocialFollowButton);

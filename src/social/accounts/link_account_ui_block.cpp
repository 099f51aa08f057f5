/*
 * Shows the LinkState of one platform and turns clicks into calls on its LinkAccountBase. Setup
 * binds the block to the state and failure events; from then on the buttons only start work, and
 * the display follows when ShowState receives the new state. Changing to another account leads
 * from CompareAccounts through AskToLoad to Load. Setup has to come before any click, since the
 * handlers rely on _linkPlatform.
 */
#include "social/accounts/link_account_ui_block.h"

#include "app/services.h"
#include "app/session.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/profiles/link_account_found_window.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LinkAccountUIBlock);

void LinkAccountUIBlock::Wire(Wiring& w) {
  w.Click(_loginButton, &LinkAccountUIBlock::Login);
  w.Click(_logoutButton, &LinkAccountUIBlock::Logout);
  w.Click(_linkButton, &LinkAccountUIBlock::Link);
  w.Click(_loadAccountButton, &LinkAccountUIBlock::CompareAccounts);
  w.Click(_removeAccountButton, &LinkAccountUIBlock::AskToRemove);
  w.StartsHidden(_linked, _empty, _processing, _logoutButton, _removeAccountButton);
}

void LinkAccountUIBlock::Setup(LinkAccountBase& link) {
  // A second call would bind the same events again.
  if (_linkPlatform) return;
  _linkPlatform = &link;
  SetActive(IsSupported());
  _title->SetText(_platformName.GetLocalized());
  link.OnStateChangeEvent.Bind(this, &LinkAccountUIBlock::ShowState);
  link.OnLinkFailEvent.Bind(this, &LinkAccountUIBlock::ShowFailure);
  // The event is raised only on a change, so the present state has to be fetched once.
  ShowState(link.State());
}

void LinkAccountUIBlock::OnEnabled() {
  // The block can be enabled before Setup has given it a platform.
  if (_linkPlatform) ShowState(_linkPlatform->State());
}

void LinkAccountUIBlock::ShowState(LinkState state) {
  const bool works = state == LinkState::Authenticating || state == LinkState::Linking;
  _processing->SetActive(works);
  _login->SetActive(state == LinkState::LoginNeeded);
  _linked->SetActive(state == LinkState::Linked);
  _empty->SetActive(state == LinkState::Empty);
  _logoutButton->SetActive(state == LinkState::Linked || state == LinkState::Empty);
  // Hidden for every state first; ShowLinkedUser shows it again only for the player's own account.
  _removeAccountButton->SetActive(false);
  if (state == LinkState::Linked && _linkPlatform->LinkedUser()) ShowLinkedUser();
}

void LinkAccountUIBlock::ShowLinkedUser() {
  const User::Profile& user = *_linkPlatform->LinkedUser();
  _userName->SetText(user.Nickname());
  _userLevel->SetText(LocalizationKey("accounts.level").GetLocalized(user.Level()));
  if (const Def<RankData> rank = user.Rank()) {
    _rankBadge->SetSprite(rank->Sprite());
    _rankName->SetText(rank->Title());
  }
  // The player's own account can be removed and is marked as safe, while another one can only be
  // loaded. Public ids are compared because a card found through the settings comes without the
  // private id.
  const bool isOwn = user.PublicId() == App::UserProfile().PublicId();
  _loadAccountButton->SetActive(!isOwn);
  _isSafe->SetActive(isOwn);
  _removeAccountButton->SetActive(isOwn);
}

void LinkAccountUIBlock::ShowFailure(LinkFail failure) {
  // Automatic linking can fail while the player is elsewhere, so a hidden block stays silent.
  // InvalidInfos, which covers the remaining server codes, gets no popup either.
  if (!ActiveInHierarchy() || failure == LinkFail::InvalidInfos) return;
  const bool isTaken = failure == LinkFail::SocialAlreadyLinked;
  PopUp::Build()
      .WithOk(LocalizationKey("accounts.notLinked"),
              LocalizationKey(isTaken ? "accounts.socialTaken" : "accounts.gameTaken")
                  .GetLocalized(_platformName.GetLocalized()))
      .Show();
}

void LinkAccountUIBlock::Login() {
  ui::Sounds().PlaySideBarButtons();
  _linkPlatform->ShowNativeLogin();
}

void LinkAccountUIBlock::Logout() {
  ui::Sounds().PlaySideBarButtons();
  _linkPlatform->Logout();
}

void LinkAccountUIBlock::Link() {
  ui::Sounds().PlaySideBarButtons();
  _linkPlatform->LinkUser();
}

void LinkAccountUIBlock::Load() {
  ui::Sounds().PlaySideBarButtons();
  _linkPlatform->LoadLinkedUser();
}

// The player sees which account is which before he changes to the other one.
void LinkAccountUIBlock::CompareAccounts() {
  if (!_linkPlatform->LinkedUser()) return;
  ui::Sounds().PlayPopUpOpen();
  const auto window = ui::Get<LinkAccountFoundWindow>();
  // The window may outlive this block, so its answer goes through a Ref that is tested first.
  window->Setup(_linkPlatform->LinkedUser()->PublicId(), [block = Ref(this)] {
    if (block) block->AskToLoad();
  });
  App::ScreenManager()->AppendWindow(window);
}

// Warns the player if the current account is not linked, because he could then never return to it.
void LinkAccountUIBlock::AskToLoad() {
  if (!_linkPlatform->LinkedUser()) return;
  if (App::UserProfile().AccountSynced()) return Load();
  ui::Sounds().PlayPopUpOpen();
  PopUp::Build()
      .WithNoYes(LocalizationKey("accounts.loadTitle"),
                 LocalizationKey("accounts.overrideQuestion")
                     .GetLocalized(_linkPlatform->LinkedUser()->Nickname()),
                 [this] { Load(); })
      .Destructive()
      .Show();
}

// The server is asked only after a yes. The block changes later, when the routine behind Remove
// sets LoginNeeded.
void LinkAccountUIBlock::AskToRemove() {
  ui::Sounds().PlayPopUpOpen();
  PopUp::Build()
      .WithNoYes(
          LocalizationKey("accounts.removeTitle"),
          LocalizationKey("accounts.removeQuestion").GetLocalized(_platformName.GetLocalized()),
          [this] {
            ui::Sounds().PlaySideBarButtons();
            _linkPlatform->Remove();
          })
      .Destructive()
      .Show();
}

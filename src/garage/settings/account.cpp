// The part of the settings that is about the player's account, and the windows that it opens.
#include "app/links.h"
#include "app/requests/accounts.h"
#include "app/requests/purchases.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shell/server_region.h"
#include "battle/hosting/region_ping.h"
#include "core/device/build_info.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "garage/settings/options_window.h"
#include "garage/settings/player_stored_data_window.h"
#include "garage/settings/select_windows.h"
#include "garage/toasts/game_events_controller.h"
#include "platform/support/customer_support.h"
#include "profile/local_profile.h"
#include "social/accounts/link_account_ui_block.h"
#include "social/mail/mail_entries.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

namespace {

// Nothing opens once the settings are closing or covered, so a second tap opens nothing twice.
void OpenOver(OptionsWindow& settings, const AnyRef& window) {
  // The test comes before the append, because an appended window covers the settings, and a second
  // call then finds them no longer on top. The dropped window is simply not shown.
  if (App::ScreenManager()->IsOnTop(&settings)) App::ScreenManager()->AppendWindow(window);
}

}  // namespace

// Wire calls this as its last step, so the account's buttons are connected together with the
// toggles of the other pages.
void OptionsWindow::WireAccount(Wiring& w) {
  w.Click(_languageButton, &OptionsWindow::OpenChangeLanguagePopup);
  w.Click(_serverButton, &OptionsWindow::OpenChangeRegionPopup);
  w.Click(_copyButton, &OptionsWindow::CopyID);
  w.Click(_restoreButton, &OptionsWindow::RestorePurchases);
  w.Click(_supportButton, &OptionsWindow::ShowCustomerSupport);
  w.Click(_storedDataButton, &OptionsWindow::GetPlayerStoredData);
  w.Click(_archiveButton, &OptionsWindow::OpenArchiveRelatedPopup);
  w.Click(_facebookButton, &OptionsWindow::OpenFacebookPlatform);
  w.Click(_discordButton, &OptionsWindow::OpenDiscordPlatform);
  w.Click(_youtubeButton, &OptionsWindow::OpenYoutubePlatform);
  // ShowRegion later shows the label alone, and only when there is a region to name.
  w.StartsHidden(_serverButton, _serverLabel);
}

// Runs each time the window is shown and again whenever a sync with the server finishes, so it
// sets every element outright and can be repeated at any time.
void OptionsWindow::ShowAccount() {
  using ZRV::Core::BuildInfo;
  using ZRV::Modules::CustomerSupportModule::CustomerSupportData;
  _idText->SetText(App::ShownId());
  // Without an id there is nothing to copy, so the button goes away until a later sync brings one.
  _copyButton->SetActive(!App::ShownId().empty());
  // Version 1.2 with build 34 reads "v1.2(34)".
  _versionLabel->SetText(fmt::format("v{}({})", BuildInfo::AppVersion(), BuildInfo::BuildNumber()));
  _supportButton->SetActive(!CustomerSupportData::Data().apiKey.empty());
  _archiveButton->SetActive(App::IsMailboxAvailable());
  _pagesGroup->SetActive(App::HasLinks());
  ShowLinkedAccounts();
}

// The page of the accounts is there for devices with a network to sign in to.
void OptionsWindow::ShowLinkedAccounts() {
  _facebookAccount->Setup(App::Get<FacebookLinkAccount>());
  _googlePlayAccount->Setup(App::Get<GooglePlayLinkAccount>());
  _appleAccount->Setup(App::Get<AppleLinkAccount>());
  // One supported network is enough to keep the tab. The blocks are asked only after Setup has
  // given each its account.
  _tabs->FindTab("Accounts")
      ->SetActive(_facebookAccount->IsSupported() || _googlePlayAccount->IsSupported() ||
                  _appleAccount->IsSupported());
}

// The region's button stays hidden: the measurement chooses.
void OptionsWindow::ShowRegion() {
  // The pointer is null as long as no region is known. The label is then hidden and the region is
  // not read. The window runs this again on each update of the region.
  const App::RegionPtr& region = App::ServerRegion();
  _serverLabel->SetActive(region != nullptr);
  if (region)
    _serverLabel->SetText(_serverKey.GetLocalized() + ": " +
                          App::CommonLocalizedTexts().RegionName(region->Region));
}

void OptionsWindow::OpenChangeLanguagePopup() {
  // The list is filled before it is opened, because its Show goes through the rows to mark the
  // language in use. Later calls find the rows already made.
  const auto list = ui::Get<LanguageSelectWindow>();
  list->FillLanguages(_languages);
  OpenOver(*this, list);
}

void OptionsWindow::OpenChangeRegionPopup() {
  const auto list = ui::Get<RegionSelectWindow>();
  // The rows are made anew at each opening, so they show the regions and times known at that
  // moment.
  list->FillRegions(App::AvailableRegions());
  OpenOver(*this, list);
}

void OptionsWindow::OpenArchiveRelatedPopup() { OpenOver(*this, App::ArchiveRelatedPopup()); }

void OptionsWindow::RestorePurchases() {
  ui::Sounds().PlaySideBarButtons();
  App::RestorePurchases();
}

void OptionsWindow::ShowCustomerSupport() {
  ui::Sounds().PlaySideBarButtons();
  ZRV::Modules::CustomerSupport::Show("OptionsWindow");
}

void OptionsWindow::CopyID() {
  // This is the same id that the label shows, not the private one that the stored data blanks out.
  Service<Input>().SetClipboard(App::ShownId());
  App::GameEventsController().UnlockTankSlot(_copySuccessKey.GetLocalized());
}

void OptionsWindow::OpenFacebookPlatform() { App::OpenLink("facebook"); }
void OptionsWindow::OpenDiscordPlatform() { App::OpenLink("discord"); }
void OptionsWindow::OpenYoutubePlatform() { App::OpenLink("youtube"); }

void OptionsWindow::GetPlayerStoredData() {
  ui::Sounds().PlaySideBarButtons();
  // The handle keeps a second request from starting while one is under way; such a tap only plays
  // the sound. Once the routine has ended, by success or failure, the next tap asks the server
  // again.
  if (!_storedDataRequest.IsRunning()) _storedDataRequest = Start(GetPlayerStoredDataInternal());
}

// Fetches the data, blanks out the private id and only then fills and opens the window. A failure
// ends in the log, and the player sees no window.
Routine OptionsWindow::GetPlayerStoredDataInternal() {
  const auto request = App::GetPlayerStoredData();
  co_await request;
  // The exception is tested first, so the result of a failed request is never read. An answer that
  // is null counts as a failure too.
  if (request->Exception() || request->Result().IsNull()) {
    Log::Error("[GetPlayerStoredDataInternal] faulted response");
    co_return;
  }
  // The private id is the proof at login, so it stays off the screen whatever the server sends.
  const auto window = ui::Get<PlayerStoredDataWindow>();
  // The replacement works on the finished text, so it finds the id under whatever field name it
  // stands.
  window->Setup(
      Replace(request->Result().ToPrettyString(), App::UserProfile().Id().ToString(), "***"));
  // The player may have closed or covered the settings while the request ran. OpenOver checks that
  // now, after the wait, and then drops the window.
  OpenOver(*this, window);
}

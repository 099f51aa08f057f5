#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/localization/localization_key.h"
#include "ui/tabs/tab_controller.h"
#include "ui/window.h"

class LinkAccountUIBlock;

// The player's settings. Every change takes effect at once. See docs/settings.md.
class OptionsWindow final : public GameScreen::Window {
 public:
  struct Language {
    std::string locale, language;  // A code such as "en", and the language's own name.

    // The name, made ready for drawing.
    std::string Shown() const;
    bool operator==(const Language&) const = default;
    FIELDS(locale, language)
  };

  static constexpr std::string_view LocalizationLanguageString = "LocalizationLanguageString";

  void Show() override;
  void Basicsettings() { _tabs->ActivateTab("Basic"); }
  void OperationMode() { _tabs->ActivateTab("Controls"); }

  void SetAudioToggle(bool value);
  void SetMusicToggle(bool value);
  void SetVibrationToggle(bool value);
  void SetChatMention(bool value);
  void SetVipPublic(bool value);
  void SetMode(int mode);

  // The level is stored five seconds later, or when the window closes.
  void SetQualityTo(int quality);
  void SaveQuality();
  void RestoreQuality() { SetQualityTo(_originalLevel); }

  // None if the language in use is not one of those offered.
  const std::optional<Language>& CurrentLanguage() const { return _currentLanguage; }
  // Loads the garage anew.
  void SetLanguageTo(const Language& language);

  // The account and the links (account.cpp).
  void OpenChangeLanguagePopup();
  void OpenChangeRegionPopup();
  void RestorePurchases();
  void ShowCustomerSupport();
  void GetPlayerStoredData();
  void CopyID();
  void OpenFacebookPlatform();
  void OpenDiscordPlatform();
  void OpenYoutubePlatform();
  void OpenArchiveRelatedPopup();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnStart() override { _tabs->RegisterCallbacks(); }
  void OnDisabled() override;
  void OnQuit() override { SavePendingQuality(); }

  void ShowSwitches();
  void ShowMode(int mode);
  void ShowQuality();
  void SavePendingQuality();
  void ShowLanguage();

  void WireAccount(Wiring& w);
  void ShowAccount();
  void ShowLinkedAccounts();
  void ShowRegion();
  Routine GetPlayerStoredDataInternal();

  std::optional<Language> _currentLanguage;
  int _selectedLevel = 0, _originalLevel = 0;
  RoutineHandle _storedDataRequest;

  Ref<TabController> _tabs;
  Ref<SceneObject> _basicsettings, _operation, _accounts, _qualityGroup, _pagesGroup;
  Ref<Toggle> _audioToggle, _musicToggle, _vibrationToggle, _mentionToggle, _vipPublicToggle;
  std::vector<Ref<Toggle>> _tankControllerModeToggles;
  std::vector<Ref<Button>> _qualityButtons;
  Ref<Button> _languageButton, _serverButton, _copyButton, _restoreButton, _supportButton,
      _storedDataButton, _archiveButton, _facebookButton, _discordButton, _youtubeButton;
  Ref<LinkAccountUIBlock> _facebookAccount, _googlePlayAccount, _appleAccount;
  Ref<Text> _versionLabel, _language, _serverLabel, _idText;
  std::vector<Language> _languages;
  LocalizationKey _languageKey = "settings.language", _serverKey = "settings.server",
                  _copySuccessKey = "settings.copied";
  Color _selectColor{0.9607843f, 0.7490196f, 0.25490198f, 1}, _noselectColor = Color::White();
  FIELDS_AND(GameScreen::Window, _tabs, _basicsettings, _operation, _accounts, _qualityGroup,
             _pagesGroup, _audioToggle, _musicToggle, _vibrationToggle, _mentionToggle,
             _vipPublicToggle, _tankControllerModeToggles, _qualityButtons, _languageButton,
             _serverButton, _copyButton, _restoreButton, _supportButton, _storedDataButton,
             _archiveButton, _facebookButton, _discordButton, _youtubeButton, _facebookAccount,
             _googlePlayAccount, _appleAccount, _versionLabel, _language, _serverLabel, _idText,
             _languages, _languageKey, _serverKey, _copySuccessKey, _selectColor, _noselectColor)
};

// Marks the place at which a phone asks for the right to show notifications. It does nothing.
class NotificationPermissionController final : public Component {};

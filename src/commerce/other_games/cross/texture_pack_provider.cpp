/*
 * Loads the three pictures of a campaign and announces them together. `UpdateCachedTexture`
 * decides whether the campaign needs them and works out their addresses, and the routine `Update`
 * then reads the stored files or fetches new ones over several frames. A settings record beside
 * each file tells which address the picture was wanted from, and that record decides whether the
 * file can be used again.
 */
#include "commerce/other_games/cross/texture_pack_provider.h"

#include <future>

#include "app/links.h"
#include "engine/fields/mapping.h"
#include "engine/graphics/screen.h"
#include "engine/net/web_request.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_manager.h"

namespace ZRV::Modules {

namespace {

constexpr std::string_view kDefaultFolder = "default";

struct StoredPicture {
  const char *file, *key;
};
// The order must match that of `paths` in `UpdateCachedTexture` and of the fields of
// `TexturePack`, since one index serves all of them.
constexpr StoredPicture kStored[] = {{"popup-base.png", "texture-metadata-popup-base"},
                                     {"popup-button.png", "texture-metadata-popup-button"},
                                     {"mini-button.png", "texture-metadata-mini-button"}};

struct SavedTextureMetadata {
  std::string RequestUrl;
  int Width = 0, Height = 0;
  FIELDS(RequestUrl, Width, Height)
};

std::filesystem::path FileOf(const StoredPicture& picture) {
  return Service<Folders>().data / "cross-ads" / picture.file;
}

// Whether the picture from this address is stored. If it is from another address, it is out of date
// and its record is deleted.
bool IsStored(const StoredPicture& picture, const std::string& address) {
  // A setting that is absent or cannot be parsed ends like a changed address: the record goes and
  // the picture is fetched anew.
  Settings& settings = Service<Settings>();
  const auto json = Json::Parse(settings.GetString(picture.key));
  const auto stored = json ? FromJson<SavedTextureMetadata>(*json) : Failure("{}", json.error());
  if (stored && stored->RequestUrl == address) return true;
  settings.DeleteKey(picture.key);
  return false;
}

// Bytes that are no picture give an empty asset, which callers treat as a missing picture. That
// covers the empty string left by a failed read.
Asset<Texture> Decoded(const std::string& bytes) {
  auto texture = Texture::Decode(bytes, "picture.png");
  return texture ? Asset<Texture>(*texture) : Asset<Texture>();
}

template <class T>
bool IsReady(const std::future<T>& work) {
  return work.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}  // namespace

std::string TexturePackProvider::BuildUrl(std::string_view languageFolder,
                                          std::string_view filePath) {
  // A square screen counts as portrait. The orientation is part of the address, so a picture
  // stored for the other orientation does not match and is fetched again.
  const bool wide = Service<Screen>().Width() > Service<Screen>().Height();
  // Without this, a path such as "/a.png" would put two slashes after the language folder.
  if (filePath.starts_with('/')) filePath.remove_prefix(1);
  return App::PageAddress(fmt::format("cross-ads/v1/{}/{}/{}", wide ? "landscape" : "portrait",
                                      languageFolder, filePath));
}

std::string_view TexturePackProvider::LanguageFolder() {
  // The content host's names, by the codes of the languages.
  static constexpr std::pair<std::string_view, std::string_view> kFolders[] = {
      {"en", "en"}, {"ar", "ar"}, {"zh-CN", "ch-simp"}, {"zh-TW", "ch-trad"}, {"zh", "ch-soft"},
      {"fr", "fr"}, {"de", "ge"}, {"it", "it"},         {"ja", "jp"},         {"ko", "kr"},
      {"pt", "pt"}, {"ru", "ru"}, {"es", "es"},         {"tr", "tr"}};
  // The first prefix that fits wins, so "zh" must stay behind the longer Chinese codes. "zh-TW"
  // gives "ch-trad", while "zh-HK" passes both longer codes and gives "ch-soft".
  for (const auto& [language, folder] : kFolders) {
    if (LocalizationManager::CurrentLanguage().starts_with(language)) return folder;
  }
  return kDefaultFolder;
}

void TexturePackProvider::UpdateCachedTexture(const CrossAdvertisementConfig& config) {
  // Stopped before the checks below, so that a campaign which is no longer wanted also ends the
  // load of the one before it.
  _update.Stop();
  const std::string paths[] = {config.PopupBaseImagePath, config.PopupButtonImagePath,
                               config.MiniButtonImagePath};
  if (!config.IsEnabled || std::ranges::any_of(paths, &std::string::empty) ||
      AdvertisementPeriodBlockage::IsOnBlockPeriod(config.CampaignName) ||
      SettingsStateCache::WasGameInstalledOnce(config.GameName))
    return;
  const std::string_view folder =
      config.ForceDefaultLocalization ? kDefaultFolder : languageFolder();
  // With the default folder chosen, both lists are equal, and `Update` then skips the second
  // request.
  Addresses addresses, otherwise;
  for (int i = 0; i < kPictures; ++i) {
    addresses[i] = BuildUrl(folder, paths[i]);
    otherwise[i] = BuildUrl(kDefaultFolder, paths[i]);
  }
  _update = Start(Update(std::move(addresses), std::move(otherwise)));
}

// The first loop tries the device and gives up at the first picture that is missing or unreadable.
// The second then fetches all three: if only the picture at index 1 is out of date, index 0 is
// fetched again too.
Routine TexturePackProvider::Update(Addresses addresses, Addresses otherwise) {
  std::array<Asset<Texture>, kPictures> pictures;
  bool whole = true;
  for (int i = 0; i < kPictures && whole; ++i) {
    whole = IsStored(kStored[i], addresses[i]);
    if (!whole) break;
    // The path is worked out before the thread starts, so the thread does not touch the services.
    // The shared future is needed because `get` on a plain one cannot be called through a const
    // variable.
    const auto bytes = std::async(std::launch::async, [file = FileOf(kStored[i])] {
                         return ReadFile(file).value_or("");
                       }).share();
    while (bytes.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
      co_await NextFrame{};
    pictures[i] = Decoded(bytes.get());
    whole = static_cast<bool>(pictures[i]);
  }

  for (int i = 0; i < kPictures && !whole; ++i) {
    auto request = WebRequest::Fetch({.url = addresses[i]});
    while (!request->IsDone()) co_await NextFrame{};
    if (!request->Succeeded() && otherwise[i] != addresses[i]) {
      request = WebRequest::Fetch({.url = otherwise[i]});
      while (!request->IsDone()) co_await NextFrame{};
    }
    pictures[i] = request->Succeeded() ? Decoded(request->Response().body) : Asset<Texture>();
    // Ends without an event and leaves the previous pack in place. Pictures already written keep
    // their records and can be used by a later call.
    if (!pictures[i]) co_return;
    const auto written = std::async(std::launch::async,
                                    [file = FileOf(kStored[i]), bytes = request->Response().body] {
                                      return WriteFile(file, bytes).has_value();
                                    });
    while (!IsReady(written)) co_await NextFrame{};
    // The address is stored after the picture itself, so that it never belongs to another picture.
    const auto texture = pictures[i].Get();
    // Holds the address that was wanted even if the picture came from `otherwise`. `IsStored`
    // compares with that address, so the substitute is found next time without a request.
    const SavedTextureMetadata metadata{addresses[i], texture->Width(), texture->Height()};
    Service<Settings>().SetString(kStored[i].key, WriteJson(metadata).ToString());
  }
  // Reached only with three decoded pictures. The pack is replaced before the event, so `Pack`
  // already agrees with what the handlers receive.
  _texturePack = {pictures[0], pictures[1], pictures[2]};
  TexturePackChanged.Raise(_texturePack);
}

}  // namespace ZRV::Modules

/*
 * Serves ads without a real network: the game draws a panel itself and reports on it through the
 * order's `signal`. `Install` makes `LocalAds` the world's networks, `Find` hands out the service
 * for "test", and the service makes one ad for each order that isn't a banner.
 */
#include "commerce/ads/local/local_ads.h"

#include "app/overlays.h"
#include "commerce/ads/local/sample_ad.h"
#include "core/app/main_thread_dispatcher.h"
#include "engine/world/world.h"
#include "ui/build.h"

namespace ZRV::Modules {
namespace {

class LocalAd final : public NetworkAd, public Tracked {
 public:
  explicit LocalAd(AdOrder order) : _order(std::move(order)) {}
  ~LocalAd() override {
    if (_panel) _panel->Object().Destroy();
  }

  void Load() override {
    // The action runs later through the dispatcher, and the ad may be gone by then, so it holds a
    // `Ref` and checks it first.
    MainThreadDispatcher::Dispatch([self = Ref<LocalAd>(this)] {
      if (!self) return;
      self->_ready = true;
      self->_order.signal(AdSignal::Loaded, {});
    });
  }
  bool IsReady() const override { return _ready && !_panel; }
  void Show() override {
    _ready = false;
    _panel = &ui::Build<SampleAd>(&App::OverlayCanvas());
    _panel->Setup(_order.type == AdType::Video);
    _panel->Closed.Bind(this, [this](bool earned) {
      // Cleared first, because the panel destroys itself after this event and the destructor must
      // not do it again.
      _panel = nullptr;
      if (earned) _order.signal(AdSignal::Earned, {});
      _order.signal(AdSignal::Closed, {});
    });
    _order.signal(AdSignal::Opened, {});
  }

 private:
  AdOrder _order;
  Ref<SampleAd> _panel;
  bool _ready = false;
};

class LocalAdService final : public AdService {
  void Start(const std::string&, std::function<void(const std::string&)> done) override {
    done({});
  }
  std::unique_ptr<NetworkAd> Make(AdOrder order) override {
    if (order.type == AdType::Banner) return nullptr;
    return std::make_unique<LocalAd>(std::move(order));
  }
};

}  // namespace

void LocalAds::Install() { World::Current().Provide<AdNetworks>(std::make_shared<LocalAds>()); }

std::shared_ptr<AdService> LocalAds::Find(std::string_view id) {
  return id == "test" ? std::make_shared<LocalAdService>() : nullptr;
}

}  // namespace ZRV::Modules

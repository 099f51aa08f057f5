// Data that a manager fetches from the server and keeps until a good answer replaces it.
//   App::Feed<ShopPtr> Shop{{
//       .request = [] { return App::GetMetagameHandlerClient().GetPowerupShop(); },
//       .expires = [](const ShopPtr& shop) { return shop->nextRefresh; }}};
// The manager calls `Shop.Refresh()`; windows read `Shop.Data()` and bind to `Shop.Changed`.
#pragma once

#include "app/menus/good_answer.h"
#include "engine/time/clock.h"
#include "engine/time/date_time.h"
#include "engine/world/event.h"

namespace App {

// The part of a feed that does not depend on the type of its data.
class AnyFeed : public Tracked {
 public:
  static constexpr double kLongestPause = 15 * 60;

  // Raised when the data has been replaced.
  Event<> Changed;

  // Asks the server. While a request is under way it sends one more afterwards, however often it is
  // called meanwhile; but one that still waits for its turn serves this call too. The task ends
  // with the request that serves this call, and tells whether the answer was good.
  TaskPtr<bool> Refresh();
  // The same with a request of its own, because this one will ask for something else.
  TaskPtr<bool> RefreshAnew();
  bool IsRefreshing() const { return _running != nullptr; }
  // Call this after data was edited ahead of the server, and the request for it has been sent. An
  // answer that is under way knows nothing of the edit, so it is dropped, and a new one fetched.
  void DropOldAnswer();
  // Whether the data has run out, and newer data has not come yet.
  bool HasExpired() const;

 protected:
  AnyFeed(double firstPause, bool retries) : _firstPause(firstPause), _retries(retries) {}
  AnyFeed(const AnyFeed&) = delete;

  // Sends the request, and has `Ended` called when it is over.
  virtual void Send() = 0;
  void Ended(bool good);

  DateTime _expiry;  // Unset while the data does not expire.
  bool _dropsAnswer = false;

 private:
  using Outcome = std::shared_ptr<Framework::ActionTask<bool>>;

  void Run();
  bool IsOverdue() const;
  void WatchClock();

  const double _firstPause;
  const bool _retries;
  Outcome _running, _next;
  std::shared_ptr<const bool> _awaitsTurn;  // Its turn, if a connect fetches it.
  bool _failed = false, _watching = false;
  double _pause = 0;
  RealTime _lastEnd;
};

template <class T>
class Feed final : public AnyFeed {
 public:
  struct Options {
    std::function<TaskPtr<T>()> request;
    // Optional. It tells a refusal that is not a fault, false or null (see good_answer.h).
    std::function<bool(const T&)> accepts;
    // Optional. The server time at which an answer runs out; an unset date means never. The feed
    // then refreshes by itself, but only while the player is in the menus and connected.
    std::function<DateTime(const T&)> expires;
    // Whether it also asks again by itself after a bad answer.
    bool retries = false;
    // It asks a second after the data's end. If the answer is bad, or its date is in the past too,
    // it waits this many seconds before it asks again. The pause doubles up to `kLongestPause`.
    double firstPause = 5;
  };

  explicit Feed(Options options)
      : AnyFeed(options.firstPause, options.retries), _options(std::move(options)) {}

  // T's default value until the first good answer. A manager may edit it to book a claim.
  T& Data() { return _data; }
  const T& Data() const { return _data; }
  bool HasData() const { return _hasData; }
  // Whether the first answer is on its way. Until then nothing is known, and not even that there is
  // nothing.
  bool AwaitsFirst() const { return !_hasData && IsRefreshing(); }

 private:
  void Send() override {
    const TaskPtr<T> request = _options.request();
    if (!request) return Ended(false);
    request->OnFinished(this, [this](const Framework::Task<T>& ended) {
      if (std::exchange(_dropsAnswer, false)) return Ended(true);
      bool good = false;
      Guarded("Reading a feed's answer", [&] {
        if (!IsGoodAnswer(ended, _options.accepts)) return;
        if (_options.expires) _expiry = _options.expires(ended.Result());
        _data = ended.Result();
        good = _hasData = true;
      });
      Ended(good);
    });
  }

  const Options _options;
  T _data{};
  bool _hasData = false;
};

}  // namespace App

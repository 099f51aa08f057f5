#pragma once

#include "metagame/session/network_task.h"

// Gives a result to an exchange, which has none. That way the exchange's coroutine is compiled
// once, not once for each of some hundred result types.
template <class T>
class RequestTask final : public NetworkTask<Framework::Task<T>> {
 public:
  // The exchange writes it. It becomes the result when the exchange ends without a fault.
  T value{};

  // Ends as `exchange` does, which keeps this task alive until then.
  void Follow(const TaskPtr<>& exchange) {
    _exchange = exchange;
    exchange->OnFinished(
        [self = this->Shared()](Framework::Task<>& ended) { self->Conclude(ended.Exception()); });
  }

 private:
  void Conclude(const Fault& fault) {
    if (std::exchange(_ending, true)) return;
    if (fault) return this->Throw(fault);
    this->SetResult(std::move(value));
    Finish(true);
  }

  // If this task is cancelled, the exchange gives up its turn before the task's listeners are
  // called.
  void Finish(bool ranToCompletion) override {
    const auto self = this->Shared();
    const TaskPtr<> exchange = _exchange.lock();
    if (!std::exchange(_ending, true) && exchange) exchange->Cancel();
    Framework::Task<T>::Finish(ranToCompletion);
  }

  std::weak_ptr<Framework::Task<>> _exchange;
  bool _ending = false;
};

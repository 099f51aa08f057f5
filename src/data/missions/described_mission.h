#pragma once

#include "data/identified_definition.h"
#include "platform/localization/localization_key.h"

// What a row of a mission window shows.
struct IProgressiveBar {
  virtual ~IProgressiveBar() = default;
  // 1 when complete.
  virtual float Progress() const = 0;
  // What the bar showed last.
  virtual float LastProgress() const = 0;
  virtual void SetLastProgress(float progress) = 0;
  virtual bool CanCollect() const = 0;
  virtual bool Collected() const = 0;
  virtual bool ShowProgressBar() const = 0;
};

// The part of it that all mission items keep in the same way.
class MissionProgress : public IProgressiveBar {
 public:
  float Progress() const override { return _progress; }
  void SetProgress(float progress) { _progress = progress; }
  float LastProgress() const override { return _lastProgress; }
  void SetLastProgress(float progress) override { _lastProgress = progress; }

 private:
  float _progress = 0, _lastProgress = 0;
};

// What missions of every kind share.
class DescribedMission : public IdentifiedDefinition, public IDescripted, public IOverridable {
 public:
  std::string Description() const override { return _description.GetLocalized(); }
  virtual std::string DescriptionWithParams(const FormatArguments& parameters) const {
    return _description.GetLocalized(parameters);
  }

 private:
  LocalizationKey _description;
  FIELDS_AND(IdentifiedDefinition, _description)
};

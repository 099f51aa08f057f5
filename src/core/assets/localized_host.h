/*
 * Picks a host by country code: the first entry whose code matches, whatever its case, wins, and
 * the default host serves the rest, so with a single entry for "DE", "de" gets that entry's host
 * and "fr" the default.
 */
#pragma once

#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/base/strings.h"
#include "engine/fields/fields.h"

// A host that depends on the device's country.
class LocalizedHost {
 public:
  struct CountryHost {
    std::string countryCode, host;
    FIELDS(countryCode, host)
  };

  LocalizedHost() = default;
  explicit LocalizedHost(std::string defaultHost, std::vector<CountryHost> countryHosts = {})
      : _defaultHost(std::move(defaultHost)), _countryHosts(std::move(countryHosts)) {}

  const std::string& GetDefault() const { return _defaultHost; }
  // The reference points into this object, so it must not outlive it.
  const std::string& GetHost(std::string_view countryCode) const {
    for (const CountryHost& entry : _countryHosts) {
      if (EqualsIgnoringCase(entry.countryCode, countryCode)) return entry.host;
    }
    return _defaultHost;
  }

 private:
  std::string _defaultHost;
  std::vector<CountryHost> _countryHosts;
  FIELDS(_defaultHost, _countryHosts)
};

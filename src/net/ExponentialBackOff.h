#pragma once

#include <algorithm>

namespace game {

// How long to wait before each further try: longer every time.
class ExponentialBackOff {
public:
    ExponentialBackOff() = default;
    ExponentialBackOff(int initialInterval, int maxInterval, float multiplier)
        : _maxInterval(maxInterval), _multiplier(multiplier), _currentInterval(initialInterval) {}

    int Next() {
        const int interval = _currentInterval;
        _currentInterval = int(std::min<double>(_maxInterval, float(_currentInterval) * _multiplier));
        return interval;
    }

private:
    int _maxInterval = 3600000; // all in the caller's unit; here milliseconds
    float _multiplier = 4;
    int _currentInterval = 500;
};

} // namespace game

#pragma once

namespace game {

// What the service locator calls on every service: Awake and then Start while it boots, Destroy at the end.
// Each service has an interface of its own that extends this one and under which it is registered.
class IService {
public:
    virtual ~IService() = default;
    virtual void Awake() {}
    virtual void Start() {}
    virtual void Destroy() {}
};

} // namespace game

#pragma once

#include "presentation/effects/FXPool.h"

namespace game {

// How a flying effect steers: lengths in units of the world, angles in degrees, all by the second.
struct Component_VFX_AdvOptions {
    float Acceleration = 40, AngleAcceleration = 60, MaxVel = 60;
    float MinDist = 1; // nearer is there
    float TimeAngleAccelMulti = 50;
    float DestroyDelay = 0; // for what it leaves behind
    FIELDS(Component_VFX_AdvOptions, Acceleration, AngleAcceleration, MaxVel, MinDist, TimeAngleAccelMulti,
           DestroyDelay)
};

// Flies to its target. It steers ever harder, so that it always gets there; without a target it is there.
class Component_VFX : public FXPoolObject {
    COMPONENT(Component_VFX, FXPoolObject)
public:
    engine::Vec2 _initialVelVariance{7, 7};
    Component_VFX_AdvOptions _advOptions;
    FIELDS_WITH_BASE(Component_VFX, FXPoolObject, _initialVelVariance, _advOptions)

protected:
    float DestroyDelay() const override { return _advOptions.DestroyDelay; }
    void OnInit(const FXConfig* config, FXTarget target) override;
    void OnUpdate() override;

    virtual void Launch(const FXConfig* config); // off it goes, straight
    void LaunchAt(float degrees);                // 0 is to the right, 90 up
    float DegreesToTarget() const;
    void StartFollowing() { m_isFollowing = true; }

private:
    engine::Vec3 TargetPosition() const;

    FXTarget m_target;
    engine::Vec2 m_velocity;
    bool m_isFollowing = false;
    float m_elapsed = 0, m_nearest = 0;
    double m_timeout = 0;
};

// Sets off beside the straight way.
class Component_CurvedVFX : public Component_VFX {
    COMPONENT(Component_CurvedVFX, Component_VFX)
public:
    engine::Vec2 _initialAngleVariance;
    FIELDS_WITH_BASE(Component_CurvedVFX, Component_VFX, _initialAngleVariance)

protected:
    void Launch(const FXConfig* config) override;
};

// Sets off to the side on which it lies of its target.
class Component_SideVFX : public Component_VFX {
    COMPONENT(Component_SideVFX, Component_VFX)
public:
    engine::Vec2 _leftInitialAngle, _rightInitialAngle;
    FIELDS_WITH_BASE(Component_SideVFX, Component_VFX, _leftInitialAngle, _rightInitialAngle)

protected:
    void Launch(const FXConfig* config) override;
};

// First rises like a text, then flies.
class Component_Floaty_VFX : public Component_SideVFX {
    COMPONENT(Component_Floaty_VFX, Component_SideVFX)
protected:
    void Launch(const FXConfig* config) override;
    void OnCleanup() override;
};

} // namespace game

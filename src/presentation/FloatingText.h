#pragma once

#include "data/currencies/CurrencyID.h"
#include "presentation/effects/FXPool.h"

#include <optional>
#include <string>

namespace engine {
class TextRenderer;
}

namespace game {

class DrawnObject;

ENUM(InfoTextColorID, int, Blue = 0, Green, Red)

// Short texts that pop up over the board, rise and go.
class FloatingText : public FXPoolObject {
    COMPONENT(FloatingText, FXPoolObject)
public:
    struct Motion {
        float rise = 0.5f;           // in two seconds
        float drift = 0;             // to one side,
        bool driftsEitherWay = true; // at most so far
        float tilt = 0;              // at most so many degrees
        float growTo = 1;            // scale
        float lifetime = 2;
        engine::Object* follows = nullptr;  // goes where it goes
        const DrawnObject* about = nullptr; // doesn't hide it
    };
    // Its bottom sits on the position. Null, and a report, without such a template.
    static FloatingText* Create(const std::string& text, const std::string& prefab, engine::Vec3 position,
                                const Motion& motion);
    // The same over a piece of the interface: lengths are its units.
    static FloatingText* CreateOverUGUI(const std::string& text, const std::string& prefab,
                                        engine::Object* widget, const Motion& motion);

    static engine::Vec3 PlaceOver(const DrawnObject& object); // above what shows of it
    // Text of the board shrinks with it, but not until nobody can read it: by that it must grow to keep a
    // size of the interface. No line gets too long for the screen.
    static float GrowthToBeRead(const engine::TextRenderer& text, float leastSize, float growTo = 1);

    // Texts that come find a place beside these words of somebody else, until they go or have no place.
    static void LeaveFree(engine::Object& words, std::optional<engine::Rect> place);
    static bool IsFree(const engine::Rect& place, const engine::Object& words); // of all others

    // Moves the words of one that is on the screen to where all of them can be read, and tells that place.
    static engine::Rect KeepInView(engine::Object& words, engine::Vec2 speaker);

    // How long a chain of merges was.
    static void CreateChainText(const std::string& term, int chainCount, engine::Vec3 position);
    static void CreateCelebrationText(engine::Vec3 position);
    static void CreateInfoText(const std::string& text, InfoTextColorID color, const DrawnObject& showOver);
    // Several have reason to say it: one does, and for so many seconds no other.
    static void CreateInfoTextOnceIn(double seconds, const std::string& text, InfoTextColorID color,
                                     const DrawnObject& showOver);
    static void CreateObjectMatchedPointsText(int points, const DrawnObject& showOver);
    static void CreateDeathHealedPointsText(int points, engine::Vec3 position);
    static void CreateBonusPointsText(const std::string& text, int points, engine::Vec3 position);
    static void CreateGainText(int amount, engine::Vec3 position, const std::string& prefab);
    static void CreateCurrencyFloatingText(const std::string& text, CurrencyID currency,
                                           engine::Vec3 position, int itemLevelForScale);
    static FloatingText* CreateEventCurrencyAtLocation(engine::Vec3 position, int amount, float lifetime);

    static void MuteFor(double seconds); // the points of merges

    // At the end of its life, which gets so much longer.
    void FlyTo(FXTarget target, float seconds);
    void DontDestroyOnDeath() { m_isKept = true; } // until somebody lets it expire

    void AfterTick() override;

protected:
    float DestroyDelay() const override;
    void OnUpdate() override;
    void OnExpired() override;

private:
    static FloatingText* CreateWith(const std::string& text, engine::Object* object,
                                    const std::string& prefab);
    void Begin(const Motion& motion);
    void FlyOn();

    float m_secondsLeft = 0, m_flightSeconds = 0;
    FXTarget m_target;
    engine::Ref<engine::Object> m_speaker; // with whom it goes
    bool m_isKept = false;
};

} // namespace game

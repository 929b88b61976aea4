#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>

namespace engine {
class Label;
}

namespace game {

class StateLine;

// What the loading screen says while the game starts: its name, what is being done, a little story, and what
// went wrong. It goes with the cover over the first place.
class GameLoader : public engine::Component {
    COMPONENT(GameLoader, engine::Component)
public:
    ENUM_IN_CLASS(GameLoaderState, int, Uninitialized = 0, Services, CheckingForUpdates, DownloadingUpdates,
                  Loading, Done)

    static GameLoader* Instance(); // null once the first place is open
    static void Create();          // on the cover, which is there already
    static void SetGameLoaderState(GameLoaderState state);
    static void MakeRoom(bool forDialog);                // all of it steps aside
    static void ShowWhoPlays(const std::string& userId); // and which version: support asks for both

    // Says what won't open and why, until the player wants to try again.
    void ShowFailure(const std::string& what, const std::string& why);
    bool IsFailing() const { return m_isFailing; }

    void TryAgain();
    void Exit();
    METHODS(GameLoader, TryAgain, Exit)

    engine::Ref<engine::Label> m_loadingFlavorText, m_reason, userIdLabel, appVersionLabel;
    engine::Ref<engine::Object> m_trouble, m_tryAgain, m_exit;
    engine::Ref<StateLine> m_state;
    FIELDS(GameLoader, m_loadingFlavorText, m_reason, userIdLabel, appVersionLabel, m_trouble, m_tryAgain,
           m_exit, m_state)

    void SetUpOnCreate() override;
    void Tick() override;
    void OnDestroyed() override;

private:
    void Leave();
    void ShowStory();
    void WatchTheBar();
    void ShowTrouble(const char* icon, const std::string& text, const std::string& reason);

    GameLoaderState _state = GameLoaderState::Uninitialized;
    float m_loadingTextTimer = 0; // seconds to the next step of the story
    int m_loadingTextState = 0;
    std::string _loadingText, _dotDotDot;
    double m_movedAt = 0; // when the bar last moved, in real seconds
    float m_lastProgress = 0;
    bool m_isFailing = false, m_isAsking = false;
};

} // namespace game
